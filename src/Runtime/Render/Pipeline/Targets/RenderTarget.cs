namespace SrpEngine;

/// <summary>
/// Manages the render target stack. Cameras whose colour is needed as a texture draw into one of two intermediate colour textures,
/// which full-screen effects use in turn; one final blit brings the last of them to the camera's own target.
/// </summary>
public sealed partial class RenderTarget : IExecute
{
    private readonly ObjectPool<RenderTargetState> pool = new(static state => state.Clear());
    private readonly Stack<RenderTargetState> stateStack = new();

    // The targets of the last full bind.
    private readonly RenderTargetState activeState = new();
    private IBlit? finalBlit;

    // That of the last camera, where a pending final blit goes.
    private CameraTarget cameraTarget;

    // The intermediate target holds a frame that hasn't been blitted to the camera's target yet.
    private bool isFinalBlitPending;

    public RenderTarget() => Instance = this;

    [OutlivesRestart] public static RenderTarget Instance { get; private set; } = null!;

    /// <summary>The current viewport within the camera's target, in pixels.</summary>
    public Rect Area => cameraTarget.Area;

    /// <summary>Between cameras: the target that holds what has been drawn in this frame. Also valid without the pipeline.</summary>
    public static TargetId FrameSoFar => Instance is { isFinalBlitPending: true } ? Instance.GetIntermediateColorRT() : TargetId.Camera;

    public TargetId GetActiveColorRT() => activeState.colorRT;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.MonitorRenderEnd)
            return;
        // Nothing waits any more, unless the last camera has failed.
        TryFinalBlit(pipelineContext);
        ReleaseIntermediates();
        activeState.Clear();
        finalBlit = null;
        isFinalBlitPending = false;
    }

    /// <summary>Draws the camera into its own target. What earlier cameras have drawn into intermediate textures comes there first.</summary>
    public void PushCamera(PipelineContext context, Camera camera)
    {
        TryFinalBlit(context);
        cameraTarget = CameraTarget.Begin(camera);
        PushBase(context, TargetId.Camera, TargetId.Camera);
    }

    /// <summary>Draws the camera into the intermediate textures, over what earlier cameras have drawn unless it clears.</summary>
    public void PushIntermediate(PipelineContext context)
    {
        // The intermediate target can't be reused for a different viewport.
        var continues = isFinalBlitPending && cameraTarget.IsTargetOf(context.camera) && context.camera.PixelRect == Area;
        if (!continues)
            TryFinalBlit(context);
        cameraTarget = CameraTarget.Begin(context.camera);
        PrepareIntermediates(context, continues && !cameraTarget.ClearsColor, continues && !cameraTarget.ClearsDepth);
        if (!continues)
            cameraTarget.CopyTo(GetIntermediateColorRT()!, GetIntermediateDepthRT()!);
        PushBase(context, GetIntermediateColorRT(), GetIntermediateDepthRT());
        isFinalBlitPending = true;
    }

    /// <summary>Draws into a colour target with its own depth buffer, if it has one.</summary>
    public void PushColorRt(PipelineContext context, TargetId colorRt, RenderBufferAction colorAction)
    {
        Push(colorRt, TargetId.None, colorAction, RenderBufferAction.DepthLoadStore);
        BindColor(context, colorRt, colorAction);
    }

    /// <inheritdoc cref="PushColorRt(PipelineContext, TargetId, RenderBufferAction)"/>
    public void PushColorRt(PipelineContext context, TargetId colorRt, RenderBufferAction colorAction, RenderBufferAction depthAction)
    {
        Push(colorRt, TargetId.None, colorAction, depthAction);
        BindColor(context, colorRt, colorAction, depthAction);
    }

    public void PushColorAndDepthRt(PipelineContext context, TargetId colorRt, TargetId depthRT, RenderBufferAction colorAction, RenderBufferAction depthAction) =>
        Bind(context, Push(colorRt, depthRT, colorAction, depthAction));

    /// <summary>Restores the previous render target.</summary>
    public void Pop(PipelineContext context, bool isReloadDepth = false)
    {
        if (stateStack.TryPop(out var state))
            pool.Release(state);
        RevertRenderTarget(context);
    }

    /// <summary>
    /// Ends a camera's drawing, also what a failed step has left on the stack. The last camera's frame reaches its own target
    /// here, if nothing else has brought it there.
    /// </summary>
    public void PopCamera(PipelineContext context)
    {
        while (stateStack.TryPop(out var state))
            pool.Release(state);
        if (context.cameraRenderIndex == Cameras.activeCameraCount - 1)
            TryFinalBlit(context);
    }

    /// <summary>Binds the present target again, after something else was drawn into.</summary>
    public void RevertRenderTarget(PipelineContext context) =>
        RevertRenderTarget(context, RenderBufferAction.ColorLoadStore, RenderBufferAction.DepthLoadStore);

    public void RevertRenderTarget(PipelineContext context, RenderBufferAction colorAction, RenderBufferAction depthAction)
    {
        // Before a camera's first draw there is nothing to go back to.
        if (stateStack.TryPeek(out var top))
            Bind(context, top.colorRT, top.depthRT, colorAction, depthAction);
    }

    /// <summary>What <see cref="Restore"/> needs to put the targets back after a part of the drawing has failed.</summary>
    internal (int StackDepth, int Image) Save() => (stateStack.Count, intermediateRTIndex);

    internal void Restore(PipelineContext context, (int StackDepth, int Image) saved)
    {
        while (stateStack.Count > saved.StackDepth)
            pool.Release(stateStack.Pop());
        if (!stateStack.TryPeek(out var top))
            return;
        if (saved.Image >= 0 && saved.Image != intermediateRTIndex)
        {
            // It has begun to draw the next image and not finished it.
            if (top.colorRT == GetIntermediateColorRT())
                top.colorRT = intermediateColorRTs[saved.Image];
            intermediateRTIndex = saved.Image;
        }
        Graphics.InvertCulling = false;
        var commands = CommandBuffer.Get("RestoreView");
        commands.SetViewAndProjection(context.camera.WorldToCamera, context.camera.Projection);
        context.Run(commands);
        RevertRenderTarget(context);
    }

    public void CleraRenderTarget(PipelineContext context, ClearFlag clearFlag, Color clearColor)
    {
        var commands = CommandBuffer.Get("ClearRenderTarget");
        Clear(commands, clearFlag, clearColor);
        context.Run(commands);
    }

    /// <summary>Sets the object that performs the final blit.</summary>
    public void SetFinalBlit(IBlit finalBlit) => this.finalBlit = finalBlit;

    /// <summary>Whether the intermediate texture has the size of the viewport, so that the final blit needn't filter.</summary>
    internal bool IsUnscaled => GetIntermediateColorRT() is { } image && image.Width == Area.Width && image.Height == Area.Height;

    /// <summary>Performs the final blit now, if one is pending.</summary>
    public void TryFinalBlit(PipelineContext context)
    {
        if (!isFinalBlitPending || finalBlit is not { } blit || GetIntermediateColorRT() is not { } color)
            return;
        finalBlit = null;
        isFinalBlitPending = false;
        var isCopy = blit is DrawPass && DrawPass.IsFinalBlitCopy(context);
        var isOnScreen = ReferenceEquals(color, screen);
        if (isOnScreen && !isCopy)
            color = LeaveScreen(context, color);
        if (isOnScreen && isCopy)
            cameraTarget.TakeDepth(intermediateDepthRt);
        else
            cameraTarget.Take((blit, context, color), static image => image.blit.BlitToBackBuffer(image.context, image.color), intermediateDepthRt);
        if (cameraTarget.ScreenAs(color.Descriptor) != null)
            screenSlot = isCopy ? intermediateRTIndex : -1;
        // A camera with another target may use the textures next.
        foreach (ref var texture in intermediateColorRTs.AsSpan())
        {
            if (screen != null && ReferenceEquals(texture, screen))
                ReleaseColor(ref texture);
        }
    }

    /// <summary>Between two cameras, brings what they share with the camera that a script renders there to their target.</summary>
    public void PrepareNested(PipelineContext context, Camera camera)
    {
        if (stateStack.Count == 0 && cameraTarget.IsTargetOf(camera))
            TryFinalBlit(context);
    }

    private void PushBase(PipelineContext context, TargetId color, TargetId depth)
    {
        var clearFlag = (cameraTarget.ClearsColor ? ClearFlag.Color : 0) | (cameraTarget.ClearsDepth ? ClearFlag.Depth : 0);
        var background = context.camera.BackgroundColor;
        Bind(context, Push(color, depth,
            new RenderBufferAction(RenderBufferType.Color, RenderBufferActionType.Load_Store, clearFlag, background),
            new RenderBufferAction(RenderBufferType.Depth, RenderBufferActionType.Load_Store, clearFlag, background)));
    }

    private RenderTargetState Push(TargetId color, TargetId depth, RenderBufferAction colorAction, RenderBufferAction depthAction)
    {
        var state = pool.Get();
        state.colorRT = color;
        state.depthRT = depth;
        state.colorAction = colorAction;
        state.depthAction = depthAction;
        stateStack.Push(state);
        return state;
    }
}
