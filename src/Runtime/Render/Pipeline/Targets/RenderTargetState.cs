namespace SrpEngine;

/// <summary>An entry of the render target stack: the attachments and their load and store actions.</summary>
internal sealed class RenderTargetState
{
    public TargetId colorRT;

    /// <summary>Unset if the colour target has its own depth buffer, or no depth is needed.</summary>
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
