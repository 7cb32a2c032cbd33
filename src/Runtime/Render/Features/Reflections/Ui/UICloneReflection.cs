namespace SrpEngine;

/// <summary>The mirror pass of a reflective surface that the UI camera draws.</summary>
public sealed class UICloneReflection : MirrorPass
{
    private readonly ReflectionDrawTag _drawTag;
    private RenderingLayerMask _renderMask;

    public UICloneReflection(uint cullMask, ReflectionDrawTag drawTag, RenderingLayerMask renderMask) =>
        (cullingMask, _drawTag, _renderMask) = (cullMask, drawTag, renderMask);

    private FeatureDraw Draw => new(shaderTagIdList, cullingMask, (uint)_renderMask) { SkipsObjectData = isPerformance };

    public void SetRenderingLayerMask(RenderingLayerMask mask) => _renderMask = mask;

    public void SetLayerMask(uint mask) => cullingMask = mask;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (pipelineContext.isUIcamera)
            base.Execute(passEvent, pipelineContext);
    }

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
