namespace Brennik;

/// <summary>Clamps, blends and measures colours.</summary>
public static class ColorExtensions
{
    /// <summary>Sets the alpha of all colours in place.</summary>
    /// <returns>The same array.</returns>
    public static Color[] SetAlpha(this Color[] colors, float alpha)
    {
        foreach (ref var color in colors.AsSpan())
            color.A = alpha;
        return colors;
    }

    public static Color SetAlpha(this Color color, float alpha) => color with { A = alpha };

    /// <summary>Brings each channel into the range from 0 to 1.</summary>
    public static Color Clamp(this Color color) => new(Clamp(color.R), Clamp(color.G), Clamp(color.B), Clamp(color.A));

    public static float Luminance(this Color color) => 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;

    /// <summary>Mixes the colours but keeps the alpha of the first.</summary>
    public static Color LerpRGB(this Color a, Color b, float t) => Color.Lerp(a, b, Clamp(t)) with { A = a.A };

    private static float Clamp(float channel) => float.IsNaN(channel) ? 0f : Maths.Clamp01(channel);
}
