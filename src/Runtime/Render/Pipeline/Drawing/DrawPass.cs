/*
 * Draws one camera during the CamerRender step and registers itself to blit the result to the back
 * buffer. Execute refreshes the shader tag lists, draws the opaque part according to the camera's
 * tag, and then runs DrawTransparents for all kinds. Nearly all renderer draws end in the private
 * Draw method, which adds the camera's culling mask and rendering layers. The tag lists are the
 * state kept between cameras; depthMap is handed in and gets its copies at fixed points between
 * the draws.
 */
using SrpEngine.Cluster;
using SrpEngine.Culling;
using SrpEngine.Modules;
using SrpEngine.Terrain;

namespace SrpEngine;

/// <summary>The step that draws what a camera sees: the world, objects shown inside the UI, or the UI itself.</summary>
public sealed partial class DrawPass(DepthMap depthMap) : IExecute, IBlit
{
    /// <summary>
    /// Both layers, for draws that do not treat mid-LOD renderers separately.
    /// </summary>
    internal const uint DefaultLayers = (uint)(RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod);

    private readonly ShaderTagItem depthOnlyTagItem = new(ShaderTagIds.DepthOnly);
    private readonly ShaderTagItem depthOnlyMidTagItem = new(ShaderTagIds.DepthOnly_Mid);
    private readonly ShaderTagItem shaderTagTagItem = new(ShaderTagIds.Forward, ShaderTagIds.DefaultUnlit);
    private readonly ShaderTagItem shaderMidTagTagItem = new(ShaderTagIds.Forward_Mid);

    // The version of the extra tags that the lists above were built from.
    private int extraShaderTagSession = -1;

    /// <summary>
    /// Scaled drawing cannot go straight to the final target. The main camera also needs an
    /// intermediate one if only its transparents are smaller, because the low-resolution path reads
    /// depth from it and blends back into its colour.
    /// </summary>
    public AttributeFlag GetAttributeFlag(PipelineContext context)
    {
        var isScaled = context.isMainCamera
            ? context.quality.mainCameraResolution != RtDimensionSize.Full || IsApplyDiffMainTransparentResolution(context)
            : context.isUIcamera && context.quality.uiCameraResolution != RtDimensionSize.Full;
        return isScaled ? AttributeFlag.Intermediate : AttributeFlag.None;
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender)
            return;
        // Must come before any draw, since all of them take their tags from these lists.
        UpdateExtraShaderTag();
        RenderTarget.Instance.SetFinalBlit(this);
        switch (pipelineContext.cameraTag)
        {
            case CameraTag.UISceneCamera:
                // No terrain, sky, instances or clusters here: only renderers and projectors, with
                // all opaque queues in one call.
                DrawOpaque(pipelineContext, shaderTagTagItem.TagIdList, SortFlags.CommonOpaque);
                DrawProjectors(pipelineContext);
                Features.Instance.Execute(PassEvent.AfterRenderingOpaques, pipelineContext);
                depthMap.CopyDepthMap(pipelineContext);
                break;
            case CameraTag.UICamera:
                // Opaque UI is drawn only on request, and is sorted like transparents.
                if (pipelineContext.optimize.forceRenderUIOpaque)
                    DrawOpaque(pipelineContext, shaderTagTagItem.UITagIdList, SortFlags.CommonTransparent);
                break;
            // Main, scene view, preview and untagged cameras all draw the world.
            default:
                DrawWorld(pipelineContext);
                break;
        }
        DrawTransparents(pipelineContext);
    }

    /// <summary>Whether the final blit changes nothing about an image of the target's size and format. A game can bring its own shader.</summary>
    internal static bool IsFinalBlitCopy(PipelineContext context) =>
        !GraphicsCapabilities.DisplayNeedsConversion && context.resources.builtinShaders.finalBlit!.Name == "SrpEngine/FinalBlit";

    public void BlitToBackBuffer(PipelineContext pipelineContext, TargetId colorRT)
    {
        var commands = CommandBuffer.Get("FinalBlit");
        var material = pipelineContext.TryGetSharedMaterial(pipelineContext.resources.builtinShaders.finalBlit!);
        // The material is shared, so the keyword is set in both directions; otherwise the last
        // camera's choice would remain.
        material.SetKeyword(ShaderKeywordStrings.Unscaled, RenderTarget.Instance.IsUnscaled);
        RenderPipelineUtil.BlitToBackBuffer(pipelineContext, commands, colorRT, material);
        CommandBuffer.Release(commands);
    }

    /// <summary>
    /// The order carries dependencies: the pre-pass precedes the colour passes that test against
    /// it, and the depth copy waits until renderers, instances, clusters and terrain have been
    /// drawn. Features for AfterRenderingOpaques run last, so they come after the copy.
    /// </summary>
    private void DrawWorld(PipelineContext context)
    {
        Terrains.Instance.PreDraw(context);
        PreDrawOpaque(context);
        DrawOpaqueQueues(context);
        // The lambda is static and captures nothing, so the context is passed as an argument; the
        // 0 only fills the unused module parameter.
        context.TryRun(0, static (_, context) => DrawSkybox(context));
        using (Profilings.Sample("GPUInstances", ProfilingLevel.Level2))
            context.TryRun(GPUInstances.Instance, static (module, context) => module.Draw(context));
        using (Profilings.Sample("Clusters", ProfilingLevel.Level2))
            context.TryRun(Clusters.Instance, static (module, context) => module.DrawOpaque(context));
        using (Profilings.Sample("Terrains", ProfilingLevel.Level2))
            context.TryRun(Terrains.Instance, static (module, context) => module.Draw(context));
        DrawProjectors(context);
        depthMap.CopyDepthMap(context);
        MainShadowmap.ResolveScreenSpaceShadow(context);
        Features.Instance.Execute(PassEvent.AfterRenderingOpaques, context);
    }

    private void DrawProjectors(PipelineContext context)
    {
        var settings = RenderPipelineUtil.CreateDrawingSettings(context, shaderTagTagItem.TagIdList, SortFlags.CommonOpaque);
        var filter = RenderPipelineUtil.CreateFilteringSettings(context, RenderQueueRange.Opaque, context.camera.CullingMask, DefaultLayers);
        context.context.DrawProjectors(context.cullingResults, settings, filter);
    }

    private void DrawTransparents(PipelineContext context)
    {
        Features.Instance.Execute(PassEvent.BeforeRenderingTransparents, context);
        // False means nothing has been drawn yet, so the renderers are drawn at the camera's own
        // resolution.
        if (!TryDrawTransparentyInLowfResolution(context))
            DrawTransparentRenderers(context);
        depthMap.DrawTransparentDepth(context);
        // Comes after the transparent depth pass. UseHizCulling tests against this depth in the
        // next frame.
        Cullings.Instance.TryGenerateHizMap(context);
        Features.Instance.Execute(PassEvent.AfterRenderingTransparents, context);
    }

    private void DrawTransparentRenderers(PipelineContext context)
    {
        var tags = context.isUIcamera ? shaderTagTagItem.UITagIdList : shaderTagTagItem.TagIdList;
        Draw(context, RenderQueueRange.Transparent, DefaultLayers, RenderPipelineUtil.CreateDrawingSettings(context, tags, SortFlags.CommonTransparent));
    }

    internal static void DrawSkybox(PipelineContext context)
    {
        var ownSky = Features.Instance.GetOVerrideSkybox();
        var clearsToSky = context.camera.ClearMode == CameraClear.Sky;
        // A feature's sky replaces the engine's, and the main camera draws it even if it does not
        // clear to sky. A main camera that clears to a colour thus shows a feature's sky if there
        // is one, and otherwise no sky.
        if (ownSky is not null && (clearsToSky || context.isMainCamera))
            ownSky.Draw(context);
        else if (clearsToSky)
            context.context.DrawSky(context.camera);
    }

    private static void Draw(PipelineContext context, RenderQueueRange queues, uint renderingLayers, in DrawSettings settings, DepthOverride? depth = null)
    {
        // A renderer must pass all three filters: queue range, the camera's culling mask and
        // rendering layer.
        var filter = RenderPipelineUtil.CreateFilteringSettings(context, queues, context.camera.CullingMask, renderingLayers);
        context.context.DrawRenderers(context.cullingResults, settings, filter, depth);
    }

    private void UpdateExtraShaderTag()
    {
        var extra = ExtraShaderTag.Instance;
        // Rebuilds the lists only when the session number has changed. The stored number starts at
        // -1, so a session of 0 already triggers the first build.
        if (extra.Session == extraShaderTagSession)
            return;
        extraShaderTagSession = extra.Session;
        foreach (var item in (ReadOnlySpan<ShaderTagItem>)[depthOnlyTagItem, depthOnlyMidTagItem, shaderTagTagItem, shaderMidTagTagItem])
            item.UpdateExtraShaderTag(extra.GetExtraShaderTags(), extra.GetExtraUIShaderTags());
    }
}
