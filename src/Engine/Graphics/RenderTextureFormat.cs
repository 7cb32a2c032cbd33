namespace Engine;

/// <summary>What a render texture stores; the numbers are fixed, since settings hold them.</summary>
public enum RenderTextureFormat
{
    /// <summary>8-bit RGBA, sRGB-encoded unless asked for linear.</summary>
    ARGB32 = 0,

    /// <summary>Only depth, read as a number from 0 to 1.</summary>
    Depth = 1,
    ARGBHalf = 2,

    /// <summary>Only depth, read with a comparison: lit if the reference isn't behind it.</summary>
    Shadowmap = 3,
    RGB565 = 4,

    /// <summary>The usual format of pictures: the same as <see cref="ARGB32"/>.</summary>
    Default = 7,

    /// <summary>The usual format of pictures brighter than 1: the same as <see cref="ARGBHalf"/>.</summary>
    DefaultHDR = 9,
    RFloat = 14,
    RHalf = 15,
    R8 = 16,
    ARGBFloat = 11,
    RGFloat = 12,
    RGHalf = 13,
    RGB111110Float = 22,
    R16 = 28,
}
