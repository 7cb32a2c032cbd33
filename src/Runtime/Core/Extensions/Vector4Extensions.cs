using System.Numerics;

namespace Brennik;

/// <summary>Parses 4D vectors from strings.</summary>
public static class Vector4Extensions
{
    public static Vector4 Parse(string text) => TryParse(text, out var v) ? v : throw ValueText.ConversionError(nameof(Vector4), text);

    /// <returns>False if the text isn't 4 parts in parentheses.</returns>
    /// <exception cref="FormatException">A part isn't a number.</exception>
    public static bool TryParse(string text, out Vector4 v)
    {
        Span<float> parts = stackalloc float[4];
        var isVector = ValueText.TryParseParts(text, parts);
        v = isVector ? new Vector4(parts) : default;
        return isVector;
    }
}
