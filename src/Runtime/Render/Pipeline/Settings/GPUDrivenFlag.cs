namespace SrpEngine;

/// <summary>The resources prepared for GPU-driven rendering.</summary>
[Flags]
public enum GPUDrivenFlag
{
    None = 0,

    /// <summary>The depth map is one that compute shaders can write.</summary>
    GenDepthMap = 1,
    Revrse = 2,
}
