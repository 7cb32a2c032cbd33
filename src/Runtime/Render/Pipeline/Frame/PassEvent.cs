namespace SrpEngine;

/// <summary>The points in a camera's drawing at which render features run.</summary>
public enum PassEvent
{
    /// <summary>No render target is bound yet.</summary>
    BeforeEarlyDrawPass = 0,
    AfterRenderingOpaques = 1,
    BeforeRenderingTransparents = 2,
    AfterRenderingTransparents = 3,
    BeforeRenderingPostProcessing = 4,
    AfterRenderingPostProcessing = 5,
}
