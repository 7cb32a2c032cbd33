namespace Engine;

/// <summary>A shelf-packed atlas of glyph bitmaps, which grows when it is full.</summary>
internal sealed class GlyphAtlas
{
    private const int InitialSize = 1024;
    private const int MaxSize = 4096;

    /// <summary>Padding in texels, so that bilinear filtering doesn't bleed between glyphs.</summary>
    private const int Gap = 1;

    private readonly List<Shelf> shelves = [];
    private byte[] texels = new byte[InitialSize * InitialSize];
    private Texture2D? texture;
    private int usedHeight = Gap;
    private int changedFrom = int.MaxValue;
    private int changedTo;

    private struct Shelf
    {
        public int Y, Height, Used;
    }

    public int Size { get; private set; } = InitialSize;

    /// <summary>The texture with all glyphs packed so far.</summary>
    public Texture2D Texture
    {
        get
        {
            if (texture == null || texture.Width != Size)
                RecreateTexture();
            if (changedFrom < changedTo)
                texture!.Upload(0, changedFrom, Size, changedTo - changedFrom, texels.AsSpan(changedFrom * Size, (changedTo - changedFrom) * Size));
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

    /// <summary>Copies in a bitmap whose rows run from top to bottom.</summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> bitmap, int stride)
    {
        for (var row = 0; row < height; row++)
            bitmap.Slice(row * stride, width).CopyTo(texels.AsSpan((y + height - 1 - row) * Size + x));
        changedFrom = Math.Min(changedFrom, y);
        changedTo = Math.Max(changedTo, y + height);
    }

    /// <summary>Doubles the size and keeps all texel positions; false at the maximum size.</summary>
    public bool Grow()
    {
        if (Size >= MaxSize)
            return false;
        var larger = new byte[Size * Size * 4];
        for (var row = 0; row < Size; row++)
            texels.AsSpan(row * Size, Size).CopyTo(larger.AsSpan(row * Size * 2));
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

    private void RecreateTexture()
    {
        // Destruction is deferred, so that batches that still use the old texture can draw this frame.
        EngineObject.Destroy(texture);
        texture = new Texture2D(Size, Size, TextureFormat.Alpha8, linear: true)
        {
            Name = "Glyphs",
            HideFlags = HideFlags.DontUnload,
            WrapMode = TextureWrapMode.Clamp,
        };
        texture.Apply(keepReadable: false);
        changedFrom = 0;
        changedTo = Size;
    }
}
