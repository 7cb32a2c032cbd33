using System.Numerics;

namespace Brennik;

/// <summary>Parses quaternions from strings.</summary>
public static class QuaternionExtensions
{
    /// <summary>Reads x, y, z and w from a text in parentheses.</summary>
    public static Quaternion Parse(string text)
    {
        var parts = text.Length > 2 ? text[1..^1].Split(',') : [];
        return parts.Length >= 4
            ? new Quaternion(ValueText.ParseFloat(parts[0]), ValueText.ParseFloat(parts[1]), ValueText.ParseFloat(parts[2]), ValueText.ParseFloat(parts[3]))
            : throw ValueText.ConversionError(nameof(Quaternion), text);
    }
}
