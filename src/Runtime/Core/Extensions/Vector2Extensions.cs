using System.Numerics;

namespace Brennik;

/// <summary>Parses 2D vectors from strings.</summary>
public static class Vector2Extensions
{
    public static Vector2 Parse(string text) => TryParse(text, out var v) ? v : throw ValueText.ConversionError(nameof(Vector2), text);

    /// <returns>False if the text isn't 2 parts in parentheses.</returns>
    /// <exception cref="FormatException">A part isn't a number.</exception>
    public static bool TryParse(string text, out Vector2 v)
    {
        Span<float> parts = stackalloc float[2];
        var isVector = ValueText.TryParseParts(text, parts);
        v = isVector ? new Vector2(parts) : default;
        return isVector;
    }
}
