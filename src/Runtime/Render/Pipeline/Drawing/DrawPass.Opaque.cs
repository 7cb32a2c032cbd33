namespace SrpEngine;

// Opaque things of the world: solid ones, then those with holes. Depth can be drawn first, and small things can have cheaper passes.
public sealed partial class DrawPass
{
    private static readonly RenderQueueRange opaqueNoAlpahTestQueue = new(1000, 2449);
    private static readonly RenderQueueRange alphaTestQueue = new(2450, 2500);

    /// <summary>Draws depth alone, if the settings ask for it.</summary>
    private void PreDrawOpaque(PipelineContext context)
    {
        var optimize = context.optimize;
        if (!optimize.preZSetting.usePreZ)
            return;
        var queues = optimize.preZSetting.onlyAlphaTest ? alphaTestQueue : RenderQueueRange.Opaque;
        var layers = optimize.useForwardMidLod ? (uint)RenderingLayerMask.Default : OrdinaryLayers;
        Draw(context, queues, layers, DepthOnly(context, depthOnlyTagItem));
        if (optimize.useForwardMidLod)
            Draw(context, queues, (uint)RenderingLayerMask.DefaultMidLod, DepthOnly(context, depthOnlyMidTagItem));
    }

    private void DrawOpaqueQueues(PipelineContext context)
    {
        DrawOpaque(context, opaqueNoAlpahTestQueue, GetDepthOverride(context, isAlphaTest: false));
        // The depth drawn first has the holes already.
        var usePreZ = context.optimize.preZSetting.usePreZ;
        if (usePreZ)
            RenderPipelineUtil.SetKeyword(context, "OffAlphaTest(On)", ShaderKeywordStrings.OffAlphaTest, true);
        DrawOpaque(context, alphaTestQueue, GetDepthOverride(context, isAlphaTest: true));
        if (usePreZ)
            RenderPipelineUtil.SetKeyword(context, "OffAlphaTest(On)", ShaderKeywordStrings.OffAlphaTest, false);
    }

    private void DrawOpaque(PipelineContext context, RenderQueueRange queues, DepthOverride? depth)
    {
        var optimize = context.optimize;
        var hasMidPass = optimize.useForwardMidLod && !optimize.forceUseShaderMid;
        var tags = optimize.forceUseShaderMid ? shaderMidTagTagItem : shaderTagTagItem;
        var layers = hasMidPass ? (uint)RenderingLayerMask.Default : OrdinaryLayers;
        Draw(context, queues, layers, RenderPipelineUtil.CreateDrawingSettings(context, tags.TagIdList, SortFlags.CommonOpaque), depth);
        if (hasMidPass)
        {
            var settings = RenderPipelineUtil.CreateDrawingSettings(context, shaderMidTagTagItem.TagIdList, SortFlags.CommonOpaque);
            Draw(context, queues, (uint)RenderingLayerMask.DefaultMidLod, settings, depth);
        }
    }

    /// <summary>Everything opaque at once, for cameras of the UI.</summary>
    private static void DrawOpaque(PipelineContext context, List<int> tags, SortFlags sorting) =>
        Draw(context, RenderQueueRange.Opaque, OrdinaryLayers, RenderPipelineUtil.CreateDrawingSettings(context, tags, sorting));

    /// <summary>Where depth was drawn first, colours go exactly onto it.</summary>
    private static DepthOverride? GetDepthOverride(PipelineContext context, bool isAlphaTest)
    {
        var preZ = context.optimize.preZSetting;
        return preZ.usePreZ && (isAlphaTest || !preZ.onlyAlphaTest) ? DepthOverride.EqualAfter(ShaderTagIds.DepthOnly) : null;
    }

    private static DrawSettings DepthOnly(PipelineContext context, ShaderTagItem tags)
    {
        var settings = RenderPipelineUtil.CreateDrawingSettings(context, tags.TagIdList, SortFlags.CommonOpaque);
        settings.ObjectData = ObjectData.None;
        return settings;
    }
}
