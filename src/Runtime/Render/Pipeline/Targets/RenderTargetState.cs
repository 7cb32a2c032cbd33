namespace SrpEngine;

/// <summary>What is drawn into, and how it is bound.</summary>
internal sealed class RenderTargetState
{
    public TargetId colorRT;

    /// <summary>None if the colour target has a depth buffer of its own, or none at all.</summary>
    public TargetId depthRT;
    public RenderBufferAction colorAction = RenderBufferAction.ColorLoadStore;
    public RenderBufferAction depthAction = RenderBufferAction.DepthLoadStore;

    public void Clear()
    {
        colorRT = depthRT = TargetId.None;
        colorAction = RenderBufferAction.ColorLoadStore;
        depthAction = RenderBufferAction.DepthLoadStore;
    }

    public bool IsInvalid() => colorRT.IsNone;
}
