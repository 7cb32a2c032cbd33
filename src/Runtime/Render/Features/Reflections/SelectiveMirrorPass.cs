namespace SrpEngine;

/// <summary>A mirror pass whose owner chooses the layers, the rendering layers, and which of opaques, sky and transparents it draws.</summary>
public abstract class SelectiveMirrorPass : MirrorPass
{
    private readonly ReflectionDrawTag _drawTag;
    private RenderingLayerMask _renderMask;

    protected SelectiveMirrorPass(uint cullMask, ReflectionDrawTag drawTag, RenderingLayerMask renderMask) =>
        (cullingMask, _drawTag, _renderMask) = (cullMask, drawTag, renderMask);

    private FeatureDraw Draw => new(shaderTagIdList, cullingMask, (uint)_renderMask) { SkipsObjectData = isPerformance };

    public void SetRenderingLayerMask(RenderingLayerMask mask) => _renderMask = mask;

    protected override void Render(PipelineContext context)
    {
        if ((_drawTag & ReflectionDrawTag.Opaque) != 0)
            DrawOpaque(context);
        if ((_drawTag & ReflectionDrawTag.Skybox) != 0)
            DrawSkybox(context);
        if ((_drawTag & ReflectionDrawTag.Transparent) != 0)
            DrawTransparent(context);
    }

    protected override void DrawOpaque(PipelineContext context) =>
        Draw.Draw(context, RenderQueueRange.Opaque, SortFlags.RenderQueue | SortFlags.OptimizeStateChanges);

    protected override void DrawTransparent(PipelineContext context) => Draw.Transparent(context);
}
