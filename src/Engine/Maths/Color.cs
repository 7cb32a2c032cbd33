/*
 * Holds a colour as four floats and does its arithmetic through Vector4, so the operators and Lerp
 * treat alpha like the other channels. The sRGB conversions leave alpha out, and TryParse builds
 * its result from bytes through Color32. Channels aren't clamped here, so values above 1 survive
 * the arithmetic.
 */
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>An RGBA colour of floats, which may exceed 1. Authored colours are sRGB-encoded.</summary>
public struct Color(float r, float g, float b, float a = 1f) : IEquatable<Color>
{
    public float R = r;
    public float G = g;
    public float B = b;
    public float A = a;

    public static readonly Color White = new(1f, 1f, 1f);
    public static readonly Color Black = new(0f, 0f, 0f);
    public static readonly Color Clear = new(0f, 0f, 0f, 0f);

    public readonly Vector4 ToVector() => new(R, G, B, A);

    public static Color From(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>Converts from sRGB to linear; alpha is unchanged.</summary>
    public readonly Color ToLinear() => new(ToLinear(R), ToLinear(G), ToLinear(B), A);

    /// <summary>Converts from linear to sRGB; alpha is unchanged.</summary>
    public readonly Color ToSrgb() => new(ToSrgb(R), ToSrgb(G), ToSrgb(B), A);

    /// <summary>
    /// The curve is a straight line near 0 and a power above it; 0.5 becomes about 0.214. Negative
    /// channels take the line, so Pow never gets a negative base, which would give NaN.
    /// </summary>
    public static float ToLinear(float channel) => channel switch
    {
        <= 0.04045f => channel / 12.92f,
        _ => MathF.Pow((channel + 0.055f) / 1.055f, 2.4f),
    };

    /// <summary>
    /// The inverse of ToLinear; its threshold is the other one divided by 12.92, so both switch at
    /// the same colour.
    /// </summary>
    public static float ToSrgb(float channel) => channel switch
    {
        <= 0.0031308f => channel * 12.92f,
        _ => 1.055f * MathF.Pow(channel, 1f / 2.4f) - 0.055f,
    };

    public static Color Lerp(Color from, Color to, float fraction) => From(from.ToVector() + (to.ToVector() - from.ToVector()) * Maths.Clamp01(fraction));

    public static Color operator *(Color a, Color b) => From(a.ToVector() * b.ToVector());

    /// <summary>
    /// Scales alpha as well: White * 0.5f is half transparent.
    /// </summary>
    public static Color operator *(Color a, float b) => From(a.ToVector() * b);

    public static Color operator +(Color a, Color b) => From(a.ToVector() + b.ToVector());

    /// <summary>Reads "#rgb", "#rrggbb" or "#rrggbbaa".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = default;
        if (text.Length == 0 || text[0] != '#')
            return false;
        text = text[1..];
        // The length no longer counts the '#', and at most eight digits fit a uint. This number
        // style admits neither signs nor spaces.
        if (text.Length is not (3 or 6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        // Multiplying by 17 repeats a hex digit: "#f80" has the digits 15, 8 and 0, which give
        // 255, 136 and 0. In the longer forms each cast to byte keeps only the lowest two digits
        // of the shifted value. Without alpha digits the colour is opaque.
        color = text.Length switch
        {
            3 => new Color32((byte)((bits >> 8) * 17), (byte)((bits >> 4 & 15) * 17), (byte)((bits & 15) * 17), 255).ToColor(),
            6 => new Color32((byte)(bits >> 16), (byte)(bits >> 8), (byte)bits, 255).ToColor(),
            _ => new Color32((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits).ToColor(),
        };
        return true;
    }

    public readonly bool Equals(Color other) => ToVector().Equals(other.ToVector());

    public override readonly bool Equals(object? obj) => obj is Color other && Equals(other);

    public override readonly int GetHashCode() => ToVector().GetHashCode();

    public static bool operator ==(Color a, Color b) => a.Equals(b);

    public static bool operator !=(Color a, Color b) => !a.Equals(b);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"RGBA({R}, {G}, {B}, {A})");
}
