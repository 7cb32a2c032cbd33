using System.Numerics;

namespace Engine;

// Preferred-size queries.
public sealed partial class TextGenerator
{
    private string? measuredText;
    private TextSettings measuredSettings;
    private Vector2 measured;

    /// <summary>The width of the widest line without any wrapping, in font pixels.</summary>
    public float PreferredWidth(string text, in TextSettings settings) =>
        Measure(text, settings with { HorizontalOverflow = HorizontalOverflow.Overflow, Extents = Vector2.Zero }).X;

    /// <summary>The height of all lines, wrapped at the width of the extents if the settings say so, in font pixels.</summary>
    public float PreferredHeight(string text, in TextSettings settings) =>
        Measure(text, settings with { Extents = settings.Extents with { Y = 0f } }).Y;

    private Vector2 Measure(string text, in TextSettings settings)
    {
        if (settings.Font == null)
            return Vector2.Zero;
        if (text == measuredText && settings == measuredSettings)
            return measured;
        TextLayout.Measure(text, settings);
        var isWrapped = settings.HorizontalOverflow == HorizontalOverflow.Wrap;
        TextLayout.Break(text, isWrapped ? settings.Extents.X * settings.ScaleFactor : float.PositiveInfinity, settings.LineSpacing);
        var width = 0;
        foreach (var line in TextLayout.Lines)
            width = Math.Max(width, line.Width);
        measured = new Vector2(width, TextLayout.HeightOf(TextLayout.Lines.Length));
        measuredText = text;
        measuredSettings = settings;
        return measured;
    }
}
