namespace Generator;

/// <summary>What painters of surfaces do all the time.</summary>
public static class Paint
{
    public static Color Hex(uint rgb) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f);

    public static Color Blend(this Color from, Color to, float fraction) => Color.Lerp(from, to, fraction);

    /// <summary>Brighter above 1, darker below; alpha stays.</summary>
    public static Color Lit(this Color color, float light) => new(color.R * light, color.G * light, color.B * light, color.A);

    /// <summary>0 up to one value, 1 from the other on, smooth between them; the first may be the larger one.</summary>
    public static float Ramp(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0f, 1f);
        return t * t * (3f - 2f * t);
    }
}
