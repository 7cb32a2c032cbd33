using System.Numerics;

namespace SrpEngine;

/// <summary>The formulas from which the post-processing stacks of both camera paths derive their shader values.</summary>
internal static class PostMaths
{
    /// <summary>The height of 35 mm film, in metres.</summary>
    public const float k_FilmHeight = 0.024f;

    /// <summary>The image height, in pixels, for which blur sizes are authored.</summary>
    public const float ReferenceHeight = 1080f;

    /// <summary>The side of a colour lookup cube, and so the height of its strip.</summary>
    public const int LutSize = 32;

    public const int LutWidth = LutSize * LutSize;

    private const float MetresPerMillimetre = 0.001f;
    private const float ShortestFocusGap = 0.0001f;
    private const float LargestBokehRadius = 0.05f;
    private const float SmallestKnee = 0.00001f;

    /// <summary>A blur spread of 1 is one texel of an image of this height.</summary>
    private const float SpreadHeight = 512f;

    /// <summary>What a shader needs to find the colour that a texel of the strip stands for.</summary>
    public static Vector4 LutBakeParams => new(LutSize, 0.5f / LutWidth, 0.5f / LutSize, LutSize / (LutSize - 1f));

    /// <summary>What a shader needs to sample a strip, with a free fourth component.</summary>
    public static Vector4 LutSampleParams(int width, int height, float w) => new(1f / width, 1f / height, height - 1f, w);

    /// <summary>The hue shift in turns, and the saturation and contrast factors.</summary>
    public static Vector4 HueSatCon(float hueDegrees, float saturationPercent, float contrastPercent) =>
        new(hueDegrees / 360f, saturationPercent / 100f + 1f, contrastPercent / 100f + 1f, 0f);

    /// <summary>The soft-knee curve of a bloom threshold that is given in gamma space.</summary>
    public static Vector4 ThresholdCurve(float threshold, float softKnee)
    {
        var linear = Color.ToLinear(threshold);
        var knee = MathF.Max(linear * softKnee, 0f) + SmallestKnee;
        return new Vector4(linear, linear - knee, knee * 2f, 0.25f / knee);
    }

    /// <summary>The scale and offset with which a texture covers the screen without being stretched.</summary>
    public static Vector4 CoverScreen(Texture texture, int screenWidth, int screenHeight)
    {
        var ratio = (float)texture.Width / texture.Height / ((float)screenWidth / screenHeight);
        var scale = ratio > 1f ? new Vector2(1f / ratio, 1f) : new Vector2(1f, ratio);
        return new Vector4(scale.X, scale.Y, (1f - scale.X) * 0.5f, (1f - scale.Y) * 0.5f);
    }

    /// <summary>The thin-lens model: the focus distance, and the circle of confusion at infinity in image heights.</summary>
    public static (float Distance, float Coefficient) Lens(float focusDistance, float focalMillimetres, float aperture, int imageHeight)
    {
        var focalLength = focalMillimetres * MetresPerMillimetre;
        var distance = MathF.Max(focusDistance, focalLength);
        var gap = MathF.Max(distance - focalLength, ShortestFocusGap);
        var divisor = aperture * gap * k_FilmHeight * (imageHeight / ReferenceHeight) * 2f;
        return (distance, focalLength * focalLength / MathF.Max(divisor, 1e-12f));
    }

    /// <summary>The radius of a bokeh kernel from 0 (small) to 3 (very large), in image heights.</summary>
    public static float MaxCoCRadius(int kernelSize, int imageHeight) => MathF.Min((kernelSize * 4f + 6f) / imageHeight, LargestBokehRadius);

    /// <summary>The distance that a blur spread stands for, in texels of an image of this height.</summary>
    public static float SpreadInTexels(float spread, int height) => spread / SpreadHeight * height;

    public static Vector4 VerticalBlurOffsets(float spread) => new(0f, spread / SpreadHeight, 0f, 0f);

    public static Vector4 HorizontalBlurOffsets(float spread, int width, int height) =>
        new(spread / ((float)width / height) / SpreadHeight, 0f, 0f, 0f);
}
