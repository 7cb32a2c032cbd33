namespace SrpEngine;

/// <summary>A planar reflection of the opaque renderers with the reflection layer, the sky and, unless it is cheap, transparent ones.</summary>
public class Reflection : MirrorPass
{
    protected override void DrawOpaque(PipelineContext context) =>
        new FeatureDraw(shaderTagIdList, FeatureDraw.AllLayers, (uint)RenderingLayerMask.Reflection) { SkipsObjectData = isPerformance }.Opaque(context);

    protected override void DrawTransparent(PipelineContext context)
    {
        if (!isPerformance)
            base.DrawTransparent(context);
    }
}
