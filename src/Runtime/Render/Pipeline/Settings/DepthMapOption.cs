namespace SrpEngine;

/// <summary>How a camera's depth texture is produced.</summary>
public enum DepthMapOption
{
    /// <summary>As the camera's steps and features ask for it.</summary>
    Auto = 0,

    /// <summary>Drawn before the opaque objects.</summary>
    PerDraw = 1,

    /// <summary>Copied after the opaque objects.</summary>
    DelayBlit = 2,
}
