using System.Numerics;

namespace Engine;

// Preferred-size queries.
public sealed partial class TextGenerator
{
    private Measurement widest;
    private Measurement tallest;

    private readonly record struct Measurement(string? Text, TextSettings Settings, Vector2 Size);

    /// <summary>The width of the widest line without any wrapping, in units.</summary>
    public float PreferredWidth(string text, in TextSettings settings) =>
        Measure(ref widest, text, settings with { HorizontalOverflow = HorizontalOverflow.Overflow, Size = Vector2.Zero }).X;

    /// <summary>The height of all lines, wrapped at the width of the rectangle if the settings say so, in units.</summary>
    public float PreferredHeight(string text, in TextSettings settings) =>
        Measure(ref tallest, text, settings with { Size = settings.Size with { Y = 0f } }).Y;

    /// <summary>Finds where the lines of a text end and how wide they are, for text that goes on in a line that has something in it already.</summary>
    /// <param name="text">The text.</param>
    /// <param name="settings">How it is laid out; the size doesn't count.</param>
    /// <param name="firstWidth">The room in the first line, in units. The line stays empty if not even a word fits.</param>
    /// <param name="width">The room in all others.</param>
    /// <param name="lines">Receives the index behind each line and its width in units.</param>
    public static void FindLines(string text, in TextSettings settings, float firstWidth, float width, List<(int End, float Width)> lines)
    {
        lines.Clear();
        if (settings.Font == null)
            return;
        var layout = new TextLayout();
        layout.SetText(text, settings);
        layout.FindLines(firstWidth, width, lines);
    }

    /// <summary>Finds where line feeds have to go so that wrapping splits none of the given ranges; each range gets one at most.</summary>
    /// <param name="text">The text without those line feeds.</param>
    /// <param name="settings">How it is laid out.</param>
    /// <param name="ranges">Ascending ranges of characters that don't overlap.</param>
    /// <param name="starts">Receives the starts of the ranges that need a line feed.</param>
    public static void FindSplitRanges(string text, in TextSettings settings, List<(int Start, int End)> ranges, List<int> starts)
    {
        if (settings.Font == null || settings.HorizontalOverflow != HorizontalOverflow.Wrap)
            return;
        var layout = new TextLayout();
        layout.SetText(text, settings);
        layout.FindSplitRanges(settings.Size.X, ranges, starts);
    }

    private Vector2 Measure(ref Measurement last, string text, in TextSettings settings)
    {
        if (settings.Font == null)
            return Vector2.Zero;
        if (text == last.Text && settings == last.Settings)
            return last.Size;
        layout.SetText(text, settings);
        layout.Break(settings.HorizontalOverflow == HorizontalOverflow.Wrap ? settings.Size.X : float.PositiveInfinity, settings.LineSpacing);
        var width = 0f;
        foreach (var line in layout.Lines)
            width = MathF.Max(width, line.Width);
        last = new Measurement(text, settings, new Vector2(width, layout.HeightOf(layout.Lines.Length)));
        return last.Size;
    }
}
