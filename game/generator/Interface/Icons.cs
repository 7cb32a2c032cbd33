/*
 * Turns SVG path strings into white line icons on transparent bitmaps of 64 by 64 pixels.
 * InterfaceFiles walks through All, uses each key as a file name and passes the strokes, not the
 * name, to Draw. A new entry therefore becomes a new image without further code.
 */
using SkiaSharp;

namespace Generator;

/// <summary>The icons on the buttons, drawn with a round pen on a square of 24 units.</summary>
public static class Icons
{
    private const int Size = 64;
    private const float Units = 24f;

    /// <summary>Each icon by its name, as the path of the pen.</summary>
    public static IReadOnlyDictionary<string, string> All { get; } = new Dictionary<string, string>
    {
        ["festival"] = "M12 2 V5 M9 5 H15 M9 16 H15 M9 5 C3.5 7.5 3.5 13.5 9 16 M15 5 C20.5 7.5 20.5 13.5 15 16 M6 8.7 H18 M6 12.3 H18 M12 16 V21.5",
        ["tour"] = "M3.5 6.5 L9 4.5 L15 6.5 L20.5 4.5 V17.5 L15 19.5 L9 17.5 L3.5 19.5 Z M9 4.5 V17.5 M15 6.5 V19.5",
        ["screenshot"] = "M4 8 H7.5 L9.2 5.5 H14.8 L16.5 8 H20 V18.5 H4 Z M12 16 A3.2 3.2 0 1 0 12 9.6 A3.2 3.2 0 1 0 12 16",
        ["drawing"] = "M4 7 H13 M17 7 H20 M15 5 V9 M4 12 H7 M11 12 H20 M9 10 V14 M4 17 H14 M18 17 H20 M16 15 V19",
        ["device"] = "M7.5 3.5 H16.5 C17.3 3.5 18 4.2 18 5 V19 C18 19.8 17.3 20.5 16.5 20.5 H7.5 C6.7 20.5 6 19.8 6 19 V5 C6 4.2 6.7 3.5 7.5 3.5 Z M10.5 17.5 H13.5",
        ["console"] = "M4 5 H20 V19 H4 Z M7.5 9.5 L10.5 12 L7.5 14.5 M12.5 15 H16.5",
        ["language"] = "M3.5 6 H12.5 M8 4 V6 M11 6 C10 10 7.5 12.5 4 14 M5.5 8.5 C7 11 9 12.8 11.5 13.8 M12 20 L16 10.5 L20 20 M13.4 17 H18.6",
        ["restart"] = "M18.8 9 A7.5 7.5 0 1 0 19.5 12.5 M19.3 4.5 V9.2 H14.6",
        ["close"] = "M7 7 L17 17 M17 7 L7 17",
        ["chat"] = "M4 5.5 H20 V16 H11 L7 19.5 V16 H4 Z M8 9.5 H16 M8 12.5 H13",
    };

    /// <summary>
    /// Panels.Paint keeps just the alpha of what is drawn here and sets the colour to white. The
    /// caller owns the returned bitmap.
    /// </summary>
    public static SKBitmap Draw(string strokes) => Panels.Paint(Size, canvas =>
    {
        // Scaling by 64 / 24 lets the path and the pen share the 24-unit square, so the 1.5-unit
        // pen comes out 4 pixels wide.
        canvas.Scale(Size / Units);
        using var path = SKPath.ParseSvgPathData(strokes);
        using var pen = Panels.White();
        pen.IsStroke = true;
        pen.StrokeWidth = 1.5f;
        pen.StrokeCap = SKStrokeCap.Round;
        pen.StrokeJoin = SKStrokeJoin.Round;
        canvas.DrawPath(path, pen);
    });
}
