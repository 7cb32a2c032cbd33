/*
 * Draws two opaque bitmaps with Skia, where y runs down, and wears both in Aged before handing
 * them to the caller. Bands lays a ground and two border lines for each patterned band, then has
 * Fret or Clouds draw one motif per square of 128 pixels. Plaque writes its text down a framed
 * board. Later shapes cover earlier ones, and Aged works on the finished pixels, so the order of
 * the steps matters.
 */
using SkiaSharp;

namespace Generator;

/// <summary>What painters and gilders add to a building.</summary>
public static class Ornament
{
    /// <summary>
    /// These carry alpha in the top byte, as SKColor expects, unlike the plain RGB numbers that
    /// Paint.Hex takes.
    /// </summary>
    private const uint Gold = 0xFFC99A3F, PaleGold = 0xFFE9C875, Lacquer = 0xFF7E1F16, Teal = 0xFF1F4F55, Blue = 0xFF22386B;

    /// <summary>
    /// Four bands that repeat to the right, from the top: fret on blue for beams, clouds on teal, fret on lacquer, plain gold.
    /// </summary>
    public static SKBitmap Bands()
    {
        const int size = 512, band = size / 4;
        var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(bitmap);
        (uint Ground, Action<SKCanvas, float> Draw)[] bands = [(Blue, Fret), (Teal, Clouds), (Lacquer, Fret)];
        // The gold shows wherever nothing is drawn later: at the rims of the three patterned bands
        // and over the whole fourth one.
        canvas.Clear(new SKColor(Gold));
        for (var i = 0; i < bands.Length; i++)
        {
            using var ground = new SKPaint { Color = new SKColor(bands[i].Ground) };
            canvas.DrawRect(0f, i * band + 12f, size, band - 24f, ground);
            using var line = new SKPaint { Color = new SKColor(PaleGold) };
            canvas.DrawRect(0f, i * band + 5f, size, 4f, line);
            canvas.DrawRect(0f, (i + 1) * band - 9f, size, 4f, line);
            canvas.Save();
            // Motifs use heights within their own band. Restore undoes the shift, since the
            // rectangles of the next band are placed from the top of the bitmap.
            canvas.Translate(0f, i * band);
            // Four motifs of 128 pixels fill the 512 exactly, so the pattern also joins up where
            // the texture repeats.
            for (var x = 0; x < size; x += band) bands[i].Draw(canvas, x);
            canvas.Restore();
        }

        return Aged(bitmap);
    }

    /// <summary>The upright name board over the gate.</summary>
    public static SKBitmap Plaque(string text)
    {
        const int width = 256, height = 512;
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(new SKColor(Gold));
        using var ground = new SKPaint { Color = new SKColor(0xFF14203A) };
        canvas.DrawRect(22f, 22f, width - 44f, height - 44f, ground);
        using var line = new SKPaint { Color = new SKColor(PaleGold), IsStroke = true, StrokeWidth = 3f };
        canvas.DrawRect(30f, 30f, width - 60f, height - 60f, line);
        using var typeface = SKTypeface.FromFamilyName("Noto Serif CJK TC", SKFontStyle.Bold);
        using var font = new SKFont(typeface, 178f) { Edging = SKFontEdging.Antialias };
        using var ink = new SKPaint { Color = new SKColor(0xFFF2D58A), IsAntialias = true };
        // Draws one UTF-16 unit at a time, with baselines at 222 and 428. A third would lie at
        // 634, below the board's 512 pixels; empty text leaves the board blank.
        for (var i = 0; i < text.Length; i++)
            canvas.DrawText(text.Substring(i, 1), width / 2f, 222f + i * 206f, SKTextAlign.Center, font, ink);
        return Aged(bitmap);
    }

    /// <summary>
    /// Strokes one key that winds inwards from the bottom line.
    /// </summary>
    private static void Fret(SKCanvas canvas, float left)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(left + 0f, 94f);
        foreach (var (x, y) in new[] { (100, 94), (100, 34), (34, 34), (34, 74), (78, 74), (78, 54), (56, 54) })
            path.LineTo(left + x, y);
        // Carries the bottom line on from the key's corner to the square's right edge, at the
        // height of 94 where the next motif starts.
        path.MoveTo(left + 100f, 94f);
        path.LineTo(left + 128f, 94f);
        using var stroke = new SKPaint { Color = new SKColor(Gold), IsAntialias = true, IsStroke = true, StrokeWidth = 9f, StrokeJoin = SKStrokeJoin.Miter };
        using var shape = path.Detach();
        canvas.DrawPath(shape, stroke);
    }

    /// <summary>
    /// Skia measures these angles clockwise from the right, so the first arc starts at its lowest
    /// point, (40, 92), where the base line begins too. That line ends at 112, which leaves a gap
    /// before the next cloud.
    /// </summary>
    private static void Clouds(SKCanvas canvas, float left)
    {
        using var thick = new SKPaint { Color = new SKColor(Gold), IsAntialias = true, IsStroke = true, StrokeWidth = 7f, StrokeCap = SKStrokeCap.Round };
        using var thin = new SKPaint { Color = new SKColor(0xFF6FA39A), IsAntialias = true, IsStroke = true, StrokeWidth = 5f, StrokeCap = SKStrokeCap.Round };
        canvas.DrawArc(new SKRect(left + 14f, 40f, left + 66f, 92f), 90f, 280f, false, thick);
        canvas.DrawArc(new SKRect(left + 28f, 54f, left + 54f, 80f), 60f, 250f, false, thin);
        canvas.DrawArc(new SKRect(left + 62f, 34f, left + 110f, 82f), 150f, 250f, false, thick);
        canvas.DrawArc(new SKRect(left + 74f, 46f, left + 98f, 70f), 120f, 250f, false, thin);
        canvas.DrawLine(left + 40f, 92f, left + 112f, 92f, thick);
    }

    /// <summary>Rubs paint and gilding off in fine blotches.</summary>
    private static SKBitmap Aged(SKBitmap bitmap)
    {
        for (var y = 0; y < bitmap.Height; y++)
            for (var x = 0; x < bitmap.Width; x++)
            {
                var at = new Vector2((float)x / bitmap.Width, (float)y / bitmap.Height);
                // The noise repeats at the edges, so aged bands still tile.
                var light = Math.Clamp(0.92f + 0.22f * Noise.Fractal(at, 8, 5, 111), 0.4f, 1.1f);
                var pixel = bitmap.GetPixel(x, y);
                bitmap.SetPixel(x, y, new SKColor(Dim(pixel.Red), Dim(pixel.Green), Dim(pixel.Blue)));

                // Light can reach 1.1, and 240 × 1.1 = 264 would not fit a byte without the cap.
                byte Dim(byte channel) => (byte)Math.Min(255f, channel * light);
            }

        return bitmap;
    }
}
