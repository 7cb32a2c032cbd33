namespace SrpEngine;

/// <summary>What the bits of a renderer's rendering-layer mask stand for. A pass draws renderers that share a bit with it.</summary>
[Flags]
public enum RenderingLayerMask : uint
{
    None = 0,
    Default = 1,

    /// <summary>Seen in reflections.</summary>
    Reflection = 2,
    ShadowCaster = 4,

    /// <summary>Far or small: drawn with cheaper passes, if those are on.</summary>
    DefaultMidLod = 8,

    /// <summary>Drawn by the distortion pass.</summary>
    Distort = 16,

    /// <summary>Only at the quality level <see cref="SRPQualityLevel.Perfect"/>.</summary>
    DefaultLimitInPQ = 32,

    /// <summary>Down to <see cref="SRPQualityLevel.Good"/>.</summary>
    DefaultLimitInGQ = 64,

    /// <summary>Down to <see cref="SRPQualityLevel.Normal"/>.</summary>
    DefaultLimitInNQ = 128,
    PVSEditorInVisible = 256,
}
