using System.Globalization;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Reads the numbers inside the engine's string forms of vectors, bounds and rectangles.</summary>
internal static class ValueText
{
    public static bool TryParseFloat(string text, out float value) =>
        float.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out value);

    public static float ParseFloat(string text) => float.Parse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture);

    /// <summary>Reads "(a, b, …)" with as many numbers as there is room for.</summary>
    /// <returns>False if the text has another shape.</returns>
    /// <exception cref="FormatException">A part isn't a number.</exception>
    public static bool TryParseParts(string text, Span<float> values)
    {
        if (text.Length < 2 || text[0] != '(' || text[^1] != ')')
            return false;
        var parts = text[1..^1].Split(',');
        if (parts.Length != values.Length)
            return false;
        for (var i = 0; i < parts.Length; i++)
            values[i] = ParseFloat(parts[i]);
        return true;
    }

    /// <summary>Reads the groups of a pattern, all of which must be numbers.</summary>
    public static bool TryParseGroups(Regex pattern, string text, Span<float> values)
    {
        var match = pattern.Match(text);
        if (!match.Success)
            return false;
        for (var i = 0; i < values.Length; i++)
        {
            if (!TryParseFloat(match.Groups[i + 1].Value, out values[i]))
                return false;
        }
        return true;
    }

    public static FormatException ConversionError(string kind, string text) => new($"The string {text} can not convert to {kind}.");
}
