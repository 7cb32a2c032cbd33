/*
 * Produces the camera's depth texture in one of two ways and remembers the choice in drawMode.
 * CalcDepthDrawMode must run for a camera before PreDrawDepthMap and CopyDepthMap, since each
 * returns at once unless the mode is its own. The pre-draw starts from Execute, while copying has
 * its own entry points that need an intermediate depth target to read from. DrawTransparentDepth
 * works after the opaque copy and fills a second texture, so the first stays free of transparents.
 */
using SrpEngine.Cluster;

namespace SrpEngine;

/// <summary>
/// The step that gives shaders the camera's depth as "_CameraDepthTexture": drawn before the opaque objects, or copied after
/// them.
/// </summary>
public sealed partial class DepthMap : IExecute
{
    private const int PreDrawBits = 16;

    private static readonly RenderTargetHandle rtHandle = new("_CameraDepthTexture");
    private static readonly RenderTargetHandle rtHandle2 = new("_CameraDepthTexture2");

    /// <summary>
    /// Only passes with this tag are drawn, so a renderer whose shader has no such pass leaves no
    /// depth here.
    /// </summary>
    private static readonly List<int> shaderTagIdList = [ShaderTagIds.DepthOnly];

    private DrawMode drawMode = DrawMode.DelayBlit;

    private enum DrawMode { None = 0, PreDraw = 1, DelayBlit = 2 }

    /// <summary>
    /// Intermediate is requested along with DepthMap because the copy reads the intermediate depth
    /// target and is skipped without one. The camera's mode is compared for equality, so a
    /// combination of Depth with another flag doesn't match.
    /// </summary>
    public AttributeFlag GetAttributeFlag(PipelineContext context) =>
        !context.isUIcamera && (context.depthMapOption == DepthMapOption.DelayBlit || context.camera.DepthTextureMode == DepthTextureMode.Depth)
            ? AttributeFlag.DepthMap | AttributeFlag.Intermediate
            : AttributeFlag.None;

    /// <summary>Chooses how the camera's depth texture is produced.</summary>
    public void CalcDepthDrawMode(PipelineContext context)
    {
        var needs = context.curCameraAtrributeFlag;
        // The arms are tried in order: an explicit option beats the features' needs, and the
        // pre-draw beats the copy. A camera with both ExpensivePreDepthMap and DepthMap set
        // therefore gets PreDraw.
        drawMode = context.depthMapOption switch
        {
            DepthMapOption.PerDraw => DrawMode.PreDraw,
            DepthMapOption.DelayBlit => DrawMode.DelayBlit,
            _ when (needs & AttributeFlag.ExpensivePreDepthMap) != 0 => DrawMode.PreDraw,
            _ when (needs & AttributeFlag.DepthMap) != 0 => DrawMode.DelayBlit,
            _ => DrawMode.None,
        };
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        // The GPU depth texture is static and outlives a camera's rendering, so it is given back
        // when the pipeline is disposed.
        if (processStep == ProcessStep.CamerRender)
            PreDrawDepthMap(pipelineContext);
        else if (processStep == ProcessStep.PipelineDispose)
            ReleaseGPUDepthMap();
    }

    /// <summary>Draws the opaque objects' depth, if this camera's depth texture is pre-drawn.</summary>
    /// <returns>Whether it did.</returns>
    public bool PreDrawDepthMap(PipelineContext context)
    {
        if (drawMode != DrawMode.PreDraw || !context.isMainCamera)
            return false;
        // Without this, GetDepthmapIdentifier could still return an older compute copy instead of
        // the target drawn below.
        ReleaseGPUDepthMap();
        var commands = CommandBuffer.Get("PerDrawDepthmap");
        Take(context, commands, rtHandle, PreDrawBits);
        // Runs before the push, because the target has to be acquired before it can be bound.
        context.Run(commands);
        RenderTarget.Instance.PushColorRt(context, rtHandle.Identifier(), RenderBufferAction.ColorOnlyStoreClearAll);
        // The full mask excludes no layer beyond what culling has already removed; the transparent
        // pass applies the camera's mask instead.
        DrawDepth(context, RenderQueueRange.Opaque, uint.MaxValue, SortFlags.CommonOpaque);
        // Clusters add their depth to the same target, so this has to stay between the push and
        // the pop.
        Clusters.Instance.PreDrawDepthMap(context);
        RenderTarget.Instance.Pop(context);
        return true;
    }

    /// <summary>Copies the depth that the camera has drawn so far, if its depth texture is a copy.</summary>
    public void CopyDepthMap(PipelineContext context)
    {
        if (drawMode != DrawMode.DelayBlit || RenderTarget.Instance.GetIntermediateDepthRT() is not { } source)
            return;
        if (IsGpuDriven(context))
            CopyDepthMapInGPU(context, source);
        else
            CopyDepthMapInCPU(context, source);
    }

    /// <summary>Adds the transparent objects' depth and copies it once more, if a feature needs that.</summary>
    public void DrawTransparentDepth(PipelineContext context)
    {
        if ((context.curCameraAtrributeFlag & AttributeFlag.IncludeTransparentDepthMap) == 0
            || RenderTarget.Instance.GetIntermediateDepthRT() is not { } source)
            return;
        // Binds no target itself: the draw lands in whatever is bound, and the copy then reads the
        // intermediate depth, so that one has to be bound on entry.
        DrawDepth(context, RenderQueueRange.Transparent, context.camera.CullingMask, SortFlags.CommonTransparent);
        Copy(context, "CopyDetphMap2 (Include Transparent)", source, rtHandle2, PreDrawBits);
        // The blit has switched targets, so the camera's own are bound again for the draws that
        // follow.
        RenderTarget.Instance.RevertRenderTarget(context);
    }

    private void CopyDepthMapInCPU(PipelineContext context, RenderTexture source)
    {
        ReleaseGPUDepthMap();
        Copy(context, "CopyDetphMap", source, rtHandle, (int)context.quality.copyDepthBit);
        // DrawTransparentDepth later draws onto this depth and copies it, so its contents must
        // then be stored; otherwise loading them for testing is enough.
        var isNeededAgain = (context.curCameraAtrributeFlag & AttributeFlag.IncludeTransparentDepthMap) != 0;
        RenderTarget.Instance.RevertRenderTarget(context, RenderBufferAction.ColorLoadStore,
            isNeededAgain ? RenderBufferAction.DepthLoadStore : RenderBufferAction.DepthOnlyLoad);
    }

    private static void DrawDepth(PipelineContext context, RenderQueueRange queues, uint layerMask, SortFlags sorting)
    {
        // Both layers are needed: renderers moved to DefaultMidLod for the cheaper pass would
        // otherwise be missing from the depth.
        const uint layers = (uint)(RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod);
        var settings = RenderPipelineUtil.CreateDrawingSettings(context, shaderTagIdList, sorting);
        settings.ObjectData = ObjectData.None;
        context.context.DrawRenderers(context.cullingResults, settings, RenderPipelineUtil.CreateFilteringSettings(context, queues, layerMask, layers));
    }

    private static void Copy(PipelineContext context, string name, RenderTexture source, RenderTargetHandle target, int bits)
    {
        var commands = CommandBuffer.Get(name);
        // Acquired in the same command buffer ahead of the blit, so the target exists when the
        // blit writes to it.
        Take(context, commands, target, bits);
        commands.Blit((TargetId)source, target.Identifier(), context.TryGetSharedMaterial(context.resources.builtinShaders.copyDepth!));
        context.Run(commands);
    }

    /// <summary>
    /// Point filtering keeps depths apart; blending neighbours across an edge would give a depth at
    /// which nothing lies.
    /// </summary>
    private static void Take(PipelineContext context, CommandBuffer commands, RenderTargetHandle target, int bits) =>
        commands.AcquireTarget(target.id, RenderTextures.GetDepthRtDescriptor(context, bits), FilterMode.Point);
}
