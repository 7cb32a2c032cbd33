namespace Engine;

/// <summary>The pixel formats of render textures; the numbers are fixed, since settings store them.</summary>
[ScriptType("Engine.RenderTextureFormat")]
public enum RenderTextureFormat
{
    /// <summary>8-bit RGBA, sRGB-encoded unless asked for linear.</summary>
    ARGB32 = 0,

    /// <summary>Depth only, sampled as a value from 0 to 1.</summary>
    Depth = 1,
    ARGBHalf = 2,

    /// <summary>Depth only, sampled with a hardware comparison.</summary>
    Shadowmap = 3,
    RGB565 = 4,

    /// <summary>The default LDR format: the same as <see cref="ARGB32"/>.</summary>
    Default = 7,

    /// <summary>The default HDR format: the same as <see cref="ARGBHalf"/>.</summary>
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
