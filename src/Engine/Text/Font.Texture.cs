using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// The glyph cache and its atlas.
public sealed partial class Font
{
    private readonly GlyphAtlas atlas = new();
    private readonly Dictionary<ulong, Entry> glyphs = [];
    private long clearedIn = -1;

    private static readonly List<Font> Rebuilt = [];

    private record struct Entry(Glyph Glyph, int X, int Y, bool IsFound);

    /// <summary>The glyph atlas: an alpha texture with every glyph rasterized so far.</summary>
    public Texture2D Texture => atlas.Texture;

    /// <summary>Incremented when the UVs of previously returned glyphs become invalid.</summary>
    internal int Version { get; private set; }

    /// <summary>Raises the deferred <see cref="TextureRebuilt"/> events, at a point where no text is being laid out.</summary>
    /// <returns>Whether any event was raised.</returns>
    internal static bool RaiseRebuilt()
    {
        if (Rebuilt.Count == 0)
            return false;
        for (var i = 0; i < Rebuilt.Count; i++)
        {
            if (Rebuilt[i] != null)
                Events.Raise(TextureRebuilt, Rebuilt[i]);
        }
        Rebuilt.Clear();
        return true;
    }

    protected override void OnRelease() => atlas.Release();

    private Entry Rasterize(ulong key, int character, int size, FontStyle style)
    {
        var source = typeface.Has(character) || !Typeface.BuiltIn.Has(character) ? typeface : Typeface.BuiltIn;
        var bitmap = source.Rasterize(character, size, style);
        var entry = new Entry(new Glyph(bitmap.Advance, bitmap.Left, bitmap.Top, bitmap.Width, bitmap.Height, default, default), 0, 0, source.Has(character));
        if (bitmap.Width > 0)
        {
            if (Allocate(bitmap.Width, bitmap.Height, out var x, out var y))
            {
                atlas.Write(x, y, bitmap.Width, bitmap.Height, bitmap.Texels, bitmap.Stride);
                entry = WithUvs(entry with { X = x, Y = y });
            }
            else
            {
                entry.Glyph = entry.Glyph with { Width = 0, Height = 0 };
            }
        }
        glyphs[key] = entry;
        return entry;
    }

    private bool Allocate(int width, int height, out int x, out int y)
    {
        while (!atlas.TryPlace(width, height, out x, out y))
        {
            if (atlas.Grow())
            {
                foreach (var key in glyphs.Keys)
                {
                    ref var entry = ref CollectionsMarshal.GetValueRefOrNullRef(glyphs, key);
                    entry = WithUvs(entry);
                }
            }
            else
            {
                // Evict everything; visible texts request their glyphs again. If the atlas overflows twice in one frame, the
                // remaining glyphs stay invisible rather than thrash it.
                if (clearedIn == Time.FrameCount)
                    return false;
                clearedIn = Time.FrameCount;
                glyphs.Clear();
                atlas.Clear();
            }
            Version++;
            if (!Rebuilt.Contains(this))
                Rebuilt.Add(this);
        }
        return true;
    }

    private Entry WithUvs(Entry entry)
    {
        var glyph = entry.Glyph;
        var min = new Vector2(entry.X, entry.Y) / atlas.Size;
        var max = new Vector2(entry.X + glyph.Width, entry.Y + glyph.Height) / atlas.Size;
        return entry with { Glyph = glyph with { UvMin = min, UvMax = max } };
    }
}
