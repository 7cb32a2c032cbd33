/*
 * Draws opaque renderers as an optional depth-only pass followed by two colour passes, one for
 * each queue range. DrawWorld calls PreDrawOpaque before DrawOpaqueQueues, and that order matters:
 * where the pre-pass covered a range, the colour pass tests for the depth it left behind. With
 * useForwardMidLod, the DefaultMidLod layer gets draws of its own with the mid tags. UI and UI
 * scene cameras use the static DrawOpaque overload, without a pre-pass.
 */
namespace SrpEngine;

// Opaque geometry, then alpha-tested geometry, with an optional depth pre-pass and cheaper passes for distant objects.
public sealed partial class DrawPass
{
    private static readonly RenderQueueRange opaqueNoAlpahTestQueue = new(1000, 2449);
    private static readonly RenderQueueRange alphaTestQueue = new(2450, 2500);

    /// <summary>Draws the depth pre-pass, if the settings ask for it.</summary>
    private void PreDrawOpaque(PipelineContext context)
    {
        var optimize = context.optimize;
        if (!optimize.preZSetting.usePreZ)
            return;
        var queues = optimize.preZSetting.onlyAlphaTest ? alphaTestQueue : RenderQueueRange.Opaque;
        // With mid LOD on, this draw leaves DefaultMidLod to the second one; otherwise it takes
        // both layers.
        var layers = optimize.useForwardMidLod ? (uint)RenderingLayerMask.Default : DefaultLayers;
        Draw(context, queues, layers, DepthOnly(context, depthOnlyTagItem));
        if (optimize.useForwardMidLod)
            Draw(context, queues, (uint)RenderingLayerMask.DefaultMidLod, DepthOnly(context, depthOnlyMidTagItem));
    }

    private void DrawOpaqueQueues(PipelineContext context)
    {
        DrawOpaque(context, opaqueNoAlpahTestQueue, GetRenderStateBlock(context, isAlphaTest: false));
        // The depth pre-pass has already applied the alpha test.
        var usePreZ = context.optimize.preZSetting.usePreZ;
        if (usePreZ)
            RenderPipelineUtil.SetKeyword(context, "OffAlphaTest(On)", ShaderKeywordStrings.OffAlphaTest, true);
        DrawOpaque(context, alphaTestQueue, GetRenderStateBlock(context, isAlphaTest: true));
        // The keyword outlasts the draw, so leaving it on would affect alpha-tested materials
        // drawn later.
        if (usePreZ)
            RenderPipelineUtil.SetKeyword(context, "OffAlphaTest(On)", ShaderKeywordStrings.OffAlphaTest, false);
    }

    private void DrawOpaque(PipelineContext context, RenderQueueRange queues, DepthOverride? depth)
    {
        var optimize = context.optimize;
        // forceUseShaderMid wins: one draw with mid tags covers both layers. With useForwardMidLod
        // alone, Default gets the full tags and DefaultMidLod the mid tags. With neither, one draw
        // uses the full tags for both.
        var hasMidPass = optimize.useForwardMidLod && !optimize.forceUseShaderMid;
        var tags = optimize.forceUseShaderMid ? shaderMidTagTagItem : shaderTagTagItem;
        var layers = hasMidPass ? (uint)RenderingLayerMask.Default : DefaultLayers;
        Draw(context, queues, layers, RenderPipelineUtil.CreateDrawingSettings(context, tags.TagIdList, SortFlags.CommonOpaque), depth);
        if (hasMidPass)
        {
            var settings = RenderPipelineUtil.CreateDrawingSettings(context, shaderMidTagTagItem.TagIdList, SortFlags.CommonOpaque);
            Draw(context, queues, (uint)RenderingLayerMask.DefaultMidLod, settings, depth);
        }
    }

    /// <summary>Draws all opaque queues in one call, for UI cameras.</summary>
    private static void DrawOpaque(PipelineContext context, List<int> tags, SortFlags sorting) =>
        Draw(context, RenderQueueRange.Opaque, DefaultLayers, RenderPipelineUtil.CreateDrawingSettings(context, tags, sorting));

    /// <summary>After a depth pre-pass, the colour pass tests for equal depth.</summary>
    private static DepthOverride? GetRenderStateBlock(PipelineContext context, bool isAlphaTest)
    {
        var preZ = context.optimize.preZSetting;
        // With onlyAlphaTest, the pre-pass left out queues 1000 to 2449; testing those for equal
        // depth would reject their pixels, so they get no override.
        return preZ.usePreZ && (isAlphaTest || !preZ.onlyAlphaTest) ? DepthOverride.EqualAfter(ShaderTagIds.DepthOnly) : null;
    }

    private static DrawSettings DepthOnly(PipelineContext context, ShaderTagItem tags)
    {
        var settings = RenderPipelineUtil.CreateDrawingSettings(context, tags.TagIdList, SortFlags.CommonOpaque);
        settings.ObjectData = ObjectData.None;
        settings.IsDepthPrePass = true;
        return settings;
    }
}
