/*
 * Draws three ornaments into new bitmaps that the caller owns. Foil and RepairMedal colour their
 * own canvas with gradients, while RosetteQuarter goes through Panels.Paint, which keeps the alpha
 * and makes the rest white. Medal and rosette are drawn in hundredths of their size and grow with
 * it; the foil's scales keep a radius of 25 pixels.
 */
using SkiaSharp;

namespace Generator;

/// <summary>Golden ornaments.</summary>
public static class Gilding
{
    private const float ScaleRadius = 25f;
    private const int RingsPerScale = 4;

    /// <summary>The cover of a scratch card: overlapping wave scales under a metallic sheen.</summary>
    public static SKBitmap Foil(int width, int height)
    {
        var bitmap = new SKBitmap(width, height);
        using var canvas = new SKCanvas(bitmap);
        SKColor[] bands = [0xffb9802e, 0xfff3d488, 0xffc8923a, 0xffeac471, 0xffa86f26];
        using var metal = SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(width, height), bands, SKShaderTileMode.Clamp);
        using var fill = new SKPaint { Shader = metal, IsAntialias = true };
        using var engraving = new SKPaint { Color = 0x607a4510, IsStroke = true, StrokeWidth = 1.4f, IsAntialias = true };
        canvas.DrawPaint(fill);
        // Rows are 12.5 pixels apart and continue below the edge until their circles no longer
        // reach the image. At a height of 200 the last row is 17, centred at 212.5.
        for (var row = 0; (row - 2) * ScaleRadius / 2f < height; row++)
        {
            for (var x = row % 2 * ScaleRadius; x < width + ScaleRadius; x += 2f * ScaleRadius)
            {
                var center = new SKPoint(x, row * ScaleRadius / 2f);
                // The fill hides the engraving of the rows above, which makes circles look like
                // overlapping scales, so rows must run from top to bottom. The gradient is fixed
                // to the canvas, so the sheen runs on unbroken across the scales.
                canvas.DrawCircle(center, ScaleRadius, fill);
                for (var ring = 1; ring <= RingsPerScale; ring++)
                    canvas.DrawCircle(center, ScaleRadius * ring / RingsPerScale, engraving);
            }
        }
        return bitmap;
    }

    /// <summary>The repair button: a spanner on a medal.</summary>
    public static SKBitmap RepairMedal(int size)
    {
        var bitmap = new SKBitmap(size, size);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(size / 2f, size / 2f);
        canvas.Scale(size / 100f);
        using var metal = SKShader.CreateLinearGradient(new SKPoint(-30f, -45f), new SKPoint(30f, 45f), [0xffffe6a8, 0xffc8862e], SKShaderTileMode.Clamp);
        using var gold = new SKPaint { Shader = metal, IsAntialias = true };
        using var enamel = new SKPaint { Color = 0xff9a3a1c, IsAntialias = true };
        using var spanner = SKPath.ParseSvgPathData("M-6 -31 A15 15 0 0 0 -5.5 -3 V26 A5.5 5.5 0 0 0 5.5 26 V-3 A15 15 0 0 0 6 -31 V-18 L0 -14 L-6 -18 Z");
        canvas.DrawCircle(0f, 0f, 48f, gold);
        canvas.DrawCircle(0f, 0f, 43f, enamel);
        canvas.RotateDegrees(45f);
        canvas.DrawPath(spanner, gold);
        return bitmap;
    }

    /// <summary>The upper left quarter of a white rosette, for mirroring.</summary>
    public static SKBitmap RosetteQuarter(int size) => Panels.Paint(size, canvas =>
    {
        const int petals = 8;
        // The rosette's centre sits in the lower right corner, so the other three quarters fall
        // outside the image. Petals on the two axes are cut in half, and mirroring completes them.
        canvas.Translate(size, size);
        canvas.Scale(size / 100f);
        using var pen = Panels.White();
        using var petal = SKPath.ParseSvgPathData("M0 -18 C-34 -44 -20 -74 0 -94 C20 -74 34 -44 0 -18 M0 -36 V-70");
        // The disc must be drawn before the pen switches to strokes, or it would become a ring.
        canvas.DrawCircle(0f, 0f, 10f, pen);
        (pen.IsStroke, pen.StrokeWidth, pen.StrokeCap) = (true, 4.5f, SKStrokeCap.Round);
        for (var i = 0; i < petals; i++)
        {
            canvas.DrawPath(petal, pen);
            canvas.RotateDegrees(360f / petals);
        }
    });
}
