namespace SrpEngine;

/// <summary>Size of a texture in percent of the camera's picture.</summary>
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
    /// <summary>That share of a size, cut to whole pixels.</summary>
    public static (int Width, int Height) Of(this RtDimensionSize size, int width, int height)
    {
        var share = (int)size * 0.01f;
        return ((int)(share * width), (int)(share * height));
    }
}
