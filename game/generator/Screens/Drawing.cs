/*
 * Collects painting steps for a small illustration and replays them onto a bitmap of any size.
 * Solid, Flat and Line each wrap their brush settings in a layer through Add and return the same
 * drawing, so calls can be chained; later layers cover earlier ones. Sheet scales and moves the
 * canvas for each cell before it replays the layers, and Render is a sheet of one cell.
 */
using SkiaSharp;

namespace Generator;

/// <summary>A coloured illustration on a square of 48 units, built from SVG paths that are painted in order.</summary>
public sealed class Drawing
{
    private const float Units = 48f;
    private const float OutlineWidth = 1.3f;
    private static readonly SKColor Ink = SKColor.Parse("#2a1620");

    private readonly List<Action<SKCanvas>> layers = [];

    public static string Circle(float x, float y, float radius) => Ellipse(x, y, radius, radius);

    /// <summary>
    /// Two half arcs are needed because an SVG arc that ends where it starts draws nothing. The
    /// invariant culture keeps a decimal comma out of the path.
    /// </summary>
    public static string Ellipse(float x, float y, float radiusX, float radiusY) => FormattableString.Invariant(
        $"M{x - radiusX} {y} A{radiusX} {radiusY} 0 1 0 {x + radiusX} {y} A{radiusX} {radiusY} 0 1 0 {x - radiusX} {y} Z");

    /// <summary>Adds an outlined shape, lit from the upper left.</summary>
    public Drawing Solid(string outline, string color) => Add(outline, (canvas, path, paint) =>
    {
        var (bounds, middle) = (path.TightBounds, SKColor.Parse(color));
        // Mix returns opaque colours, so a see-through colour would keep its alpha only in the
        // middle of the gradient; Flat suits those.
        SKColor[] shades = [Mix(middle, SKColors.White, 0.35f), middle, Mix(middle, Ink, 0.35f)];
        using var shader = SKShader.CreateLinearGradient(bounds.Location, new SKPoint(bounds.Right, bounds.Bottom), shades, SKShaderTileMode.Clamp);
        paint.Shader = shader;
        canvas.DrawPath(path, paint);
    }).Line(outline, Ink.ToString(), OutlineWidth);

    /// <summary>Adds a shape of one colour, without an outline.</summary>
    public Drawing Flat(string outline, string color) => Add(outline, (canvas, path, paint) =>
    {
        paint.Color = SKColor.Parse(color);
        canvas.DrawPath(path, paint);
    });

    public Drawing Line(string strokes, string color, float width = 1.4f) => Add(strokes, (canvas, path, paint) =>
    {
        paint.Color = SKColor.Parse(color);
        paint.IsStroke = true;
        paint.StrokeWidth = width;
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        canvas.DrawPath(path, paint);
    });

    /// <summary>Paints drawings into the cells of one image, in rows from the upper left.</summary>
    public static SKBitmap Sheet(IReadOnlyList<Drawing> drawings, int columns, int cellSize)
    {
        // The division rounds up: 12 drawings in 4 columns take 3 rows, 13 take 4. The caller has
        // to dispose of the bitmap.
        var bitmap = new SKBitmap(columns * cellSize, (drawings.Count + columns - 1) / columns * cellSize);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        for (var i = 0; i < drawings.Count; i++)
        {
            var (row, column) = Math.DivRem(i, columns);
            // The matrix is replaced for each cell and does not build up. Nothing clips to the
            // cell, so shapes must stay within the 48 units.
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(cellSize / Units, cellSize / Units, column * cellSize, row * cellSize));
            foreach (var layer in drawings[i].layers)
                layer(canvas);
        }
        return bitmap;
    }

    public SKBitmap Render(int size) => Sheet([this], 1, size);

    private static SKColor Mix(SKColor from, SKColor to, float weight) => new(
        (byte)float.Lerp(from.Red, to.Red, weight), (byte)float.Lerp(from.Green, to.Green, weight), (byte)float.Lerp(from.Blue, to.Blue, weight));

    private Drawing Add(string pathData, Action<SKCanvas, SKPath, SKPaint> draw)
    {
        layers.Add(canvas =>
        {
            using var path = SKPath.ParseSvgPathData(pathData);
            using var paint = new SKPaint { IsAntialias = true };
            // With this rule a contour inside another cuts a hole, whichever way it is drawn.
            path.FillType = SKPathFillType.EvenOdd;
            draw(canvas, path, paint);
        });
        return this;
    }
}
