namespace SrpEngine;

/// <summary>Draws the visible renderers of some layers again: the opaque ones, the sky, then the transparent ones.</summary>
public class RenderObjects : IFeature
{
    public uint cullingMask;

    protected readonly List<int> shaderTagIdList = [ShaderTagIds.Forward, ShaderTagIds.DefaultUnlit];

    public virtual void Execute(PassEvent passEvent, PipelineContext pipelineContext) => Render(pipelineContext);

    public virtual void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }

    public virtual AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

    protected virtual void Render(PipelineContext context)
    {
        DrawOpaque(context);
        DrawSkybox(context);
        DrawTransparent(context);
    }

    protected virtual void DrawSkybox(PipelineContext context) => DrawPass.DrawSkybox(context);

    protected virtual void DrawOpaque(PipelineContext context) => new FeatureDraw(shaderTagIdList, cullingMask, DrawPass.DefaultLayers).Opaque(context);

    protected virtual void DrawTransparent(PipelineContext context) => new FeatureDraw(shaderTagIdList, cullingMask, DrawPass.DefaultLayers).Transparent(context);
}
