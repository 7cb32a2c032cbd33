namespace SrpEngine;

/// <summary>The size of a render texture, in percent of the camera's resolution.</summary>
public enum RtDimensionSize
{
    Full = 100,
    Percent90 = 90,
    Percent80 = 80,
    Percent70 = 70,
    Percent60 = 60,
    Percent50 = 50,
    Percent40 = 40,
    Percent30 = 30,
    Percent20 = 20,
    Percent10 = 10,
}

internal static class RtDimensionSizes
{
    /// <summary>That fraction of a size, truncated to whole pixels.</summary>
    public static (int Width, int Height) Of(this RtDimensionSize size, int width, int height)
    {
        var fraction = (int)size * 0.01f;
        return ((int)(fraction * width), (int)(fraction * height));
    }
}
