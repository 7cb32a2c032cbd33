using System.Numerics;

namespace Brennik;

/// <summary>Parses 3D vectors from strings.</summary>
public static class Vector3Extensions
{
    public static Vector3 Parse(string text) => TryParse(text, out var v) ? v : throw ValueText.ConversionError(nameof(Vector3), text);

    /// <returns>False if the text isn't 3 parts in parentheses.</returns>
    /// <exception cref="FormatException">A part isn't a number.</exception>
    public static bool TryParse(string text, out Vector3 v)
    {
        Span<float> parts = stackalloc float[3];
        var isVector = ValueText.TryParseParts(text, parts);
        v = isVector ? new Vector3(parts) : default;
        return isVector;
    }
}
