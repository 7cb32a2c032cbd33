using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Parses rectangles from strings.</summary>
public static partial class RectExtensions
{
    public static Rect Parse(string text) => TryParse(text, out var rect) ? rect : throw ValueText.ConversionError(nameof(Rect), text);

    public static bool TryParse(string text, out Rect rect)
    {
        Span<float> v = stackalloc float[4];
        var isRect = ValueText.TryParseGroups(Pattern(), text, v);
        rect = isRect ? new Rect(v[0], v[1], v[2], v[3]) : default;
        return isRect;
    }

    [GeneratedRegex(@"^\(x:(.*), y:(.*), width:(.*), height:(.*)\)$")]
    private static partial Regex Pattern();
}
