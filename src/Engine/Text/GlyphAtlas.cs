using System.Buffers.Binary;

namespace Engine;

/// <summary>A shelf-packed atlas of glyph bitmaps, which grows when it is full.</summary>
internal sealed class GlyphAtlas
{
    private const int InitialSize = 1024;
    private const int MaxSize = 4096;

    /// <summary>Padding in texels, so that bilinear filtering doesn't bleed between glyphs.</summary>
    private const int Gap = 1;

    private readonly List<Shelf> shelves = [];
    private int bytesPerTexel = 1;
    private byte[] texels = new byte[InitialSize * InitialSize];
    private Texture2D? texture;
    private int usedHeight = Gap;
    private int changedFrom = int.MaxValue;
    private int changedTo;

    private TextureFormat Format => bytesPerTexel == 1 ? TextureFormat.Alpha8 : TextureFormat.RGBA32;

    private struct Shelf
    {
        public int Y, Height, Used;
    }

    public int Size { get; private set; } = InitialSize;

    private int RowBytes => Size * bytesPerTexel;

    /// <summary>The texture with all glyphs packed so far.</summary>
    public Texture2D Texture
    {
        get
        {
            if (texture == null || texture.Width != Size || texture.Format != Format)
                RecreateTexture();
            if (changedFrom < changedTo)
                texture!.Upload(0, changedFrom, Size, changedTo - changedFrom, texels.AsSpan(changedFrom * RowBytes, (changedTo - changedFrom) * RowBytes));
            changedFrom = int.MaxValue;
            changedTo = 0;
            return texture!;
        }
    }

    /// <summary>Allocates a rectangle; false if it doesn't fit at the current size.</summary>
    public bool TryPlace(int width, int height, out int x, out int y)
    {
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (shelf.Height >= height && shelf.Used + width + Gap <= Size && (best < 0 || shelf.Height < shelves[best].Height))
                best = i;
        }
        // A short glyph on a tall shelf wastes more space than a new shelf does.
        var hasRoom = usedHeight + height + Gap <= Size && width + 2 * Gap <= Size;
        if (best < 0 || (shelves[best].Height > height + height / 4 + 2 && hasRoom))
        {
            if (!hasRoom)
            {
                x = y = 0;
                return false;
            }
            best = shelves.Count;
            shelves.Add(new Shelf { Y = usedHeight, Height = height, Used = Gap });
            usedHeight += height + Gap;
        }
        var chosen = shelves[best];
        (x, y) = (chosen.Used, chosen.Y);
        chosen.Used += width + Gap;
        shelves[best] = chosen;
        return true;
    }

    /// <summary>Makes room for colours, which take four times the memory; false if there is room already.</summary>
    public bool AddColors()
    {
        if (bytesPerTexel == 4)
            return false;
        var coverage = texels;
        bytesPerTexel = 4;
        texels = new byte[coverage.Length * 4];
        for (var i = 0; i < coverage.Length; i++)
            WriteCoverage(i, coverage[i]);
        return true;
    }

    /// <summary>Copies a bitmap in. One with colours needs an atlas with colours.</summary>
    public void Write(int x, int y, in Typeface.GlyphBitmap bitmap)
    {
        for (var row = 0; row < bitmap.Height; row++)
        {
            var target = (y + bitmap.Height - 1 - row) * Size + x;
            var source = bitmap.Texels[(row * bitmap.Stride)..];
            if (bitmap.IsColored || bytesPerTexel == 1)
            {
                source[..(bitmap.Width * bytesPerTexel)].CopyTo(texels.AsSpan(target * bytesPerTexel));
                continue;
            }
            for (var i = 0; i < bitmap.Width; i++)
                WriteCoverage(target + i, source[i]);
        }
        changedFrom = Math.Min(changedFrom, y);
        changedTo = Math.Max(changedTo, y + bitmap.Height);
    }

    /// <summary>Doubles the size and keeps all texel positions; false at the maximum size.</summary>
    public bool Grow()
    {
        if (Size >= MaxSize)
            return false;
        var larger = new byte[texels.Length * 4];
        for (var row = 0; row < Size; row++)
            texels.AsSpan(row * RowBytes, RowBytes).CopyTo(larger.AsSpan(row * RowBytes * 2));
        texels = larger;
        Size *= 2;
        return true;
    }

    public void Clear()
    {
        shelves.Clear();
        usedHeight = Gap;
        Array.Clear(texels);
        changedFrom = 0;
        changedTo = Size;
    }

    public void Release() => EngineObject.DestroyNow(texture);

    // White, so that the text's colour shows.
    private void WriteCoverage(int texel, byte coverage) =>
        BinaryPrimitives.WriteUInt32LittleEndian(texels.AsSpan(texel * 4), 0x00ffffffu | (uint)coverage << 24);

    private void RecreateTexture()
    {
        // Destruction is deferred, so that batches that still use the old texture can draw this frame.
        EngineObject.Destroy(texture);
        texture = new Texture2D(Size, Size, Format, linear: bytesPerTexel == 1)
        {
            Name = "Glyphs",
            HideFlags = HideFlags.DontUnload,
            WrapMode = TextureWrapMode.Clamp,
            HoldsGlyphs = true,
        };
        texture.Apply(keepReadable: false);
        changedFrom = 0;
        changedTo = Size;
    }
}
