namespace SrpEngine;

/// <summary>What is made ready for work on the device itself.</summary>
[Flags]
public enum GPUDrivenFlag
{
    None = 0,

    /// <summary>The depth map is one that compute shaders can write.</summary>
    GenDepthMap = 1,
    Revrse = 2,
}
