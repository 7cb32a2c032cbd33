/*
 * Turns targets and their actions into command buffers and runs them. Both Bind and BindColor
 * first optimize the colour action, then pick the buffer's name, and leave the recording to
 * WrapperTarget. Only Bind notes the targets in activeState; BindColor leaves the last full bind
 * there.
 */
namespace SrpEngine;

// Binding targets on the GPU. It takes no hints about loading and storing: see SystemInfos.
public sealed partial class RenderTarget
{
    /// <summary>Records the binding and clearing of a target, without the stack taking note of it.</summary>
    public static TargetId WrapperTarget(CommandBuffer cmd, TargetId colorRT, RenderBufferAction colorAction) =>
        WrapperTarget(cmd, colorRT, colorAction, TargetId.None, RenderBufferAction.DepthLoadStore);

    /// <inheritdoc cref="WrapperTarget(CommandBuffer, TargetId, RenderBufferAction)"/>
    public static TargetId WrapperTarget(CommandBuffer cmd, TargetId colorRT, RenderBufferAction colorAction, TargetId depthRT, RenderBufferAction depthAction)
    {
        // The target must be set before the clear, which acts on whatever is bound at that point.
        cmd.SetTarget(colorRT, depthRT);
        // The colour action's flags decide for both attachments: depth is cleared if they include
        // ClearFlag.Depth.
        Clear(cmd, colorAction.GetClearFlag(), colorAction.GetClearColor());
        return colorRT;
    }

    private static void Clear(CommandBuffer commands, ClearFlag clearFlag, Color clearColor)
    {
        // With no flag set, no clear command is recorded and the old content stays.
        if (clearFlag != ClearFlag.None)
            commands.Clear((clearFlag & ClearFlag.Depth) != 0, (clearFlag & ClearFlag.Color) != 0, clearColor);
    }

    private void Bind(PipelineContext context, RenderTargetState state) =>
        Bind(context, state.colorRT, state.depthRT, state.colorAction, state.depthAction);

    private void Bind(PipelineContext context, TargetId color, TargetId depth, RenderBufferAction colorAction, RenderBufferAction depthAction)
    {
        (activeState.colorRT, activeState.depthRT) = (color, depth);
        // The actions are copies, so the stack entry keeps what was pushed. This has to precede
        // GetCmdName, which builds the name from the final action types.
        colorAction.OptimizeAction(context);
        depthAction.OptimizeAction(context);
        var commands = CommandBuffer.Get(RenderBufferAction.GetCmdName(colorAction, depthAction));
        WrapperTarget(commands, color, colorAction, depth, depthAction);
        context.Run(commands);
    }

    private static void BindColor(PipelineContext context, TargetId color, RenderBufferAction colorAction, RenderBufferAction? depthAction = null)
    {
        colorAction.OptimizeAction(context);
        depthAction?.OptimizeAction(context);
        var commands = CommandBuffer.Get(depthAction is { } depth
            ? RenderBufferAction.GetCmdName(colorAction, depth)
            : RenderBufferAction.GetCmdName(colorAction));
        // Passes no depth target; a depth action given to this method only has a say in the
        // command buffer's name.
        WrapperTarget(commands, color, colorAction);
        context.Run(commands);
    }
}
