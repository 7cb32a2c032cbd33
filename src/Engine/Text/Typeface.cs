using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Engine;

/// <summary>The glyphs of a font file, rasterized on the pixel grid: outlines to coverage, emoji in their colours.</summary>
internal sealed class Typeface
{
    /// <summary>The line-height cap in ems; multi-script fonts have metrics that would space lines too widely.</summary>
    private const float MaxLineHeight = 1.18f;

    private const float ItalicSlant = -0.22f;

    private const char EmojiSelector = '\ufe0f';

    /// <summary>What a cluster can have; the rest of a pile of accents is left out.</summary>
    private const int MaxShapedCharacters = 24;

    /// <summary>Emoji fonts draw beyond the em square; at this fraction of the font size an emoji is about as large as a Chinese character.</summary>
    private const float EmojiScale = 0.88f;

    private const int MinGlyphLength = 3; // pixels

    internal const string BuiltInFile = "NotoSansCJKsc-subset.otf";

    private static readonly uint[] ColorTables = [TagOf("CBDT"), TagOf("COLR"), TagOf("sbix"), TagOf("SVG ")];

    private readonly SKTypeface face;
    private readonly SKFont unsized;
    private readonly float unitsPerEm;
    private readonly Dictionary<(int, FontStyle), SKFont> sizes = [];
    private readonly SKPaint paint = new() { Color = SKColors.Black, IsAntialias = true };
    private readonly bool isColored;
    private SKShaper? shaper;
    private SKBitmap scratch = new();

    public Typeface(SKTypeface face)
    {
        this.face = face;
        // Type 1 fonts have no tables, and GetTableTags throws for them.
        isColored = face.TryGetTableTags(out var tables) && tables.AsSpan().ContainsAny(ColorTables);
        unsized = new SKFont(face, 1f) { LinearMetrics = true };
        unitsPerEm = face.UnitsPerEm > 0 ? face.UnitsPerEm : 1000f;
        unsized.GetFontMetrics(out var metrics);
        var shrink = MathF.Min(1f, MaxLineHeight / MathF.Max(metrics.Descent - metrics.Ascent, 0.01f));
        Ascent = -metrics.Ascent * shrink;
        Descent = metrics.Descent * shrink;
    }

    public readonly ref struct GlyphBitmap
    {
        /// <inheritdoc cref="Glyph(float, int, int, int, int, System.Numerics.Vector2, System.Numerics.Vector2)" path="/param[@name='Advance']"/>
        public float Advance { get; init; }

        public int Left { get; init; }

        public int Top { get; init; }

        public int Width { get; init; }

        public int Height { get; init; }

        /// <inheritdoc cref="Glyph.InkHeight"/>
        public int InkHeight { get; init; }

        public int Stride { get; init; }

        /// <summary>Whether texels are four bytes of red, green, blue and alpha instead of one of coverage.</summary>
        public bool IsColored { get; init; }

        /// <summary>From the top row down; valid until the next glyph is rasterized.</summary>
        public ReadOnlySpan<byte> Texels { get; init; }
    }

    /// <summary>Latin and Chinese.</summary>
    public static Typeface BuiltIn => field ??= ReadResource(BuiltInFile);

    public string Name => face.FamilyName;

    /// <summary>From the top of a line to its baseline, in ems.</summary>
    public float Ascent { get; }

    /// <summary>From the baseline to the bottom of the line, in ems.</summary>
    public float Descent { get; }

    public static Typeface Read(ReadOnlySpan<byte> file) =>
        new(SKTypeface.FromData(SKData.CreateCopy(file)) ?? throw new InvalidDataException("The data is not a font file."));

    public static unsafe Typeface ReadResource(string name)
    {
        using var resource = (UnmanagedMemoryStream)typeof(Typeface).Assembly.GetManifestResourceStream(name)!;
        // The bytes of a resource stay mapped as long as the program runs, so they needn't be copied.
        return new Typeface(SKTypeface.FromData(SKData.Create((nint)resource.PositionPointer, (int)resource.Length)));
    }

    public bool Has(int character) => unsized.GetGlyph(character) != 0;

    /// <summary>Whether it can show all of a character or grapheme cluster.</summary>
    public bool Has(ReadOnlySpan<char> text)
    {
        Rune.DecodeFromUtf16(text, out var first, out var length);
        if (length == text.Length)
            return Has(first.Value);
        // Chinese fonts have the wide forms alone.
        if (text[^1] == Font.NarrowSelector && Has('国'))
        {
            FindGlyphs(text[..1], unsized, out _, out var advance);
            if (advance == 1f)
                return false;
        }
        return (isColored || !text.Contains(EmojiSelector)) && !Shape(text, unsized).Codepoints.Contains(0u);
    }

    public GlyphBitmap Rasterize(ReadOnlySpan<char> text, int size, FontStyle style)
    {
        var font = Sized(size, style);
        var glyphs = FindGlyphs(text, font, out var points, out var advance);
        var boxes = new SKRect[glyphs.Length];
        font.GetGlyphWidths(glyphs, [], boxes, paint);
        var box = SKRect.Empty;
        for (var i = 0; i < boxes.Length; i++)
        {
            boxes[i].Offset(points[i]);
            box = box.IsEmpty ? boxes[i] : boxes[i].IsEmpty ? box : SKRect.Union(box, boxes[i]);
        }
        // Nor may what players pile up fill the atlas.
        box.Intersect(new SKRect(-2f * size, -3f * size, 5f * size, 2f * size));

        // Anti-aliasing may reach one pixel further than the outline does.
        var left = (int)MathF.Floor(box.Left) - 1;
        var top = (int)MathF.Floor(box.Top) - 1;
        var width = (int)MathF.Ceiling(box.Right) + 1 - left;
        var height = (int)MathF.Ceiling(box.Bottom) + 1 - top;
        if (box.IsEmpty)
            return new GlyphBitmap { Advance = advance };
        if (scratch.Width < width || scratch.Height < height)
        {
            scratch.Dispose();
            var type = isColored ? SKColorType.Rgba8888 : SKColorType.Alpha8;
            scratch = new SKBitmap(new SKImageInfo(Math.Max(width, 64), Math.Max(height, 64), type, SKAlphaType.Premul));
        }
        scratch.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(scratch))
        using (var builder = new SKTextBlobBuilder())
        {
            builder.AddPositionedRun(glyphs, font, points);
            using var blob = builder.Build();
            canvas.DrawText(blob, -left, -top, paint);
        }
        return isColored ? Colored(advance, left, top, width, height) : Trim(advance, left, top, width, height);
    }

    /// <param name="text">A character or grapheme cluster.</param>
    /// <param name="font">The size and style.</param>
    /// <param name="points">Where the glyphs begin.</param>
    /// <param name="advance">As a fraction of the font size: what the file says, whatever size it was asked for.</param>
    private ushort[] FindGlyphs(ReadOnlySpan<char> text, SKFont font, out SKPoint[] points, out float advance)
    {
        Rune.DecodeFromUtf16(text, out var first, out var length);
        if (length == text.Length)
        {
            ushort[] glyph = [font.GetGlyph(first.Value)];
            Span<float> width = [0f];
            font.GetGlyphWidths(glyph, width, [], paint);
            (points, advance) = ([default], ToEms(width[0]));
            return glyph;
        }
        var shape = Shape(text, font);
        (points, advance) = (shape.Points, ToEms(shape.Width));
        return Array.ConvertAll(shape.Codepoints, static glyph => (ushort)glyph);

        float ToEms(float pixels) => MathF.Round(pixels / font.Size * unitsPerEm) / unitsPerEm * (isColored ? EmojiScale : 1f);
    }

    /// <summary>Places the glyphs of a cluster. The built-in emoji have no skin tones.</summary>
    private SKShaper.Result Shape(ReadOnlySpan<char> cluster, SKFont font) => (shaper ??= new SKShaper(face)).Shape(
        string.Concat(cluster.ToString().EnumerateRunes().Where(static (rune, i) => i == 0 || rune.Value is < 0x1f3fb or > 0x1f3ff).Take(MaxShapedCharacters)), font);

    private unsafe GlyphBitmap Colored(float advance, int left, int top, int width, int height)
    {
        // The atlas is blended by its alpha, so the colours must not be multiplied with it.
        var texels = new byte[width * height * 4];
        fixed (byte* first = texels)
        {
            using var pixels = scratch.PeekPixels();
            pixels.ReadPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)first, width * 4);
        }
        return new GlyphBitmap
        {
            Advance = advance,
            Left = left,
            Top = -top,
            Width = width,
            Height = height,
            InkHeight = height,
            Stride = width * 4,
            IsColored = true,
            Texels = texels,
        };
    }

    private GlyphBitmap Trim(float advance, int left, int top, int width, int height)
    {
        var texels = scratch.GetPixelSpan();
        var stride = scratch.RowBytes;
        int x0 = width, y0 = height, x1 = 0, y1 = 0;
        for (var y = 0; y < height; y++)
        {
            var row = texels.Slice(y * stride, width);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first < 0)
                continue;
            x0 = Math.Min(x0, first);
            x1 = Math.Max(x1, row.LastIndexOfAnyExcept((byte)0) + 1);
            y0 = Math.Min(y0, y);
            y1 = y + 1;
        }
        if (x1 == 0)
            return new GlyphBitmap { Advance = advance };
        var inkHeight = y1 - y0;
        // In text that is scaled down, the thin quad of a dash could fall between the pixels of the screen.
        if (x1 - x0 < MinGlyphLength)
            (x0, x1) = (Math.Max(x0 - 1, 0), Math.Min(x1 + 1, width));
        if (y1 - y0 < MinGlyphLength)
            (y0, y1) = (Math.Max(y0 - 1, 0), Math.Min(y1 + 1, height));
        return new GlyphBitmap
        {
            Advance = advance,
            Left = left + x0,
            Top = -(top + y0),
            Width = x1 - x0,
            Height = y1 - y0,
            InkHeight = inkHeight,
            Stride = stride,
            Texels = texels[(y0 * stride + x0)..],
        };
    }

    private SKFont Sized(int size, FontStyle style)
    {
        if (isColored)
            style = FontStyle.Normal;
        if (!sizes.TryGetValue((size, style), out var font))
        {
            sizes[(size, style)] = font = new SKFont(face, isColored ? size * EmojiScale : size)
            {
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.Slight,
                Subpixel = false,
                LinearMetrics = true,
                Embolden = (style & FontStyle.Bold) != 0,
                SkewX = (style & FontStyle.Italic) != 0 ? ItalicSlant : 0f,
            };
        }
        return font;
    }

    private static uint TagOf(string name) => (uint)(name[0] << 24 | name[1] << 16 | name[2] << 8 | name[3]);
}
