using System.IO.Hashing;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// The glyph cache and its atlas. A full atlas is emptied, and the visible texts request their glyphs again. If those don't fit, as
// when a chat message is full of huge characters, the largest glyphs are rasterized smaller and magnified.
public sealed partial class Font
{
    /// <summary>An atlas that is full again within this many frames is too small for the glyphs in use.</summary>
    private const int ThrashFrames = 10;

    /// <summary>The frames after which magnified glyphs get another try at their full resolution.</summary>
    private const int RetryFrames = 1800;

    private const int MinRasterLimit = 8;

    /// <summary>Characters that draw nothing need no room in the atlas, only in memory.</summary>
    private const int MaxGlyphs = 30_000;

    private readonly GlyphAtlas atlas = new();
    private readonly Dictionary<ulong, Entry> glyphs = [];
    private long clearedIn = -ThrashFrames;
    private int rasterLimit = MaxSize;

    /// <summary>The largest size that was rasterized since the atlas was emptied.</summary>
    private int largestSize;

    private static readonly List<Font> Rebuilt = [];

    private record struct Entry(Glyph Glyph, int X, int Y, bool IsFound);

    /// <summary>The atlas with every glyph rasterized so far: an alpha texture, until it holds emoji.</summary>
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
                TextureRebuilt.Raise(Rebuilt[i]);
        }
        Rebuilt.Clear();
        return true;
    }

    protected override void OnRelease() => atlas.Release();

    private static ulong KeyOf(ReadOnlySpan<char> text, int size, FontStyle style)
    {
        var id = text.Length switch
        {
            1 => text[0],
            2 => text[0] | (ulong)text[1] << 16,
            _ => XxHash3.HashToUInt64(MemoryMarshal.AsBytes(text)),
        };
        return id << 16 ^ (ulong)(size << 2 | (int)style);
    }

    private Typeface SourceOf(ReadOnlySpan<char> text) => typeface.Has(text) ? typeface : FallbackFonts.Find(text) ?? typeface;

    private ref Entry Rasterize(ulong key, ReadOnlySpan<char> text, int size, FontStyle style)
    {
        if (glyphs.Count == MaxGlyphs)
            EvictAll();
        var source = SourceOf(text);
        var bitmap = source.Rasterize(text, size, style);
        var glyph = new Glyph(bitmap.Advance, bitmap.Left, bitmap.Top, bitmap.Width, bitmap.Height, default, default)
        {
            IsColored = bitmap.IsColored,
            InkHeight = bitmap.InkHeight,
        };
        var entry = new Entry(glyph, 0, 0, source.Has(text));
        if (bitmap.Width > 0)
        {
            if (Allocate(bitmap.Width, bitmap.Height, out var x, out var y))
            {
                if (bitmap.IsColored && atlas.AddColors())
                    InvalidateUvs();
                atlas.Write(x, y, bitmap);
                entry = WithUvs(entry with { X = x, Y = y });
            }
            else
            {
                entry.Glyph = entry.Glyph with { Width = 0, Height = 0 };
            }
        }
        glyphs[key] = entry;
        largestSize = Math.Max(largestSize, Math.Min(size, rasterLimit));
        return ref CollectionsMarshal.GetValueRefOrNullRef(glyphs, key);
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
                InvalidateUvs();
                continue;
            }
            if (Time.FrameCount - clearedIn < ThrashFrames)
            {
                // With nothing left to give, the remaining glyphs stay invisible rather than thrash the atlas.
                if (rasterLimit == MinRasterLimit)
                    return false;
                rasterLimit = Math.Max(largestSize / 2, MinRasterLimit);
            }
            EvictAll();
        }
        return true;
    }

    private void RetryFullResolution(int size)
    {
        if (Math.Min(size, MaxSize) <= rasterLimit || Time.FrameCount - clearedIn < RetryFrames)
            return;
        rasterLimit = MaxSize;
        EvictAll();
    }

    private void EvictAll()
    {
        clearedIn = Time.FrameCount;
        largestSize = 0;
        glyphs.Clear();
        atlas.Clear();
        InvalidateUvs();
    }

    private void InvalidateUvs()
    {
        Version++;
        if (!Rebuilt.Contains(this))
            Rebuilt.Add(this);
    }

    private Entry WithUvs(Entry entry)
    {
        var glyph = entry.Glyph;
        var min = new Vector2(entry.X, entry.Y) / atlas.Size;
        var max = new Vector2(entry.X + glyph.Width, entry.Y + glyph.Height) / atlas.Size;
        return entry with { Glyph = glyph with { UvMin = min, UvMax = max } };
    }
}
