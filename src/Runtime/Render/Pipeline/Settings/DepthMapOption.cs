namespace SrpEngine;

/// <summary>How cameras come to a texture of their depth.</summary>
public enum DepthMapOption
{
    /// <summary>As the camera's steps and features ask for it.</summary>
    Auto = 0,

    /// <summary>Drawn before the opaque things.</summary>
    PerDraw = 1,

    /// <summary>Copied after the opaque things.</summary>
    DelayBlit = 2,
}
