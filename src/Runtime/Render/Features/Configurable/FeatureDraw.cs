namespace SrpEngine;

/// <summary>A render feature's draw of the renderers that have some pass tags, layers and rendering layers.</summary>
internal readonly record struct FeatureDraw(List<int> Tags, uint Layers, uint RenderingLayers)
{
    public const uint AllLayers = uint.MaxValue;

    /// <summary>Leaves out per-object lights, probes and lightmaps.</summary>
    public bool SkipsObjectData { get; init; }

    public Material? OverrideMaterial { get; init; }

    public int OverridePass { get; init; }

    /// <summary>What is drawn from; null is what the camera sees.</summary>
    public CullingResults? Results { get; init; }

    public void Opaque(PipelineContext context) => Draw(context, RenderQueueRange.Opaque, SortFlags.CommonOpaque);

    public void Transparent(PipelineContext context) => Draw(context, RenderQueueRange.Transparent, SortFlags.CommonTransparent);

    public void Draw(PipelineContext context, RenderQueueRange queues, SortFlags sorting)
    {
        var settings = RenderPipelineUtil.CreateDrawingSettings(context, Tags, sorting);
        if (SkipsObjectData)
            settings.ObjectData = ObjectData.None;
        if (OverrideMaterial != null)
            (settings.OverrideMaterial, settings.OverridePass) = (OverrideMaterial, OverridePass);
        var filter = RenderPipelineUtil.CreateFilteringSettings(context, queues, Layers, RenderingLayers);
        context.context.DrawRenderers(Results ?? context.cullingResults, settings, filter);
    }
}
