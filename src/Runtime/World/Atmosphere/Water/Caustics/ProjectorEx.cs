namespace SrpEngine;

/// <summary>Draws the opaque renderers in a projector's box again with its material, which does its own projecting.</summary>
public sealed class ProjectorEx : IFeature
{
    private readonly Projector projector;
    private readonly List<int> shaderTagIdList = [ShaderTagIds.Forward, ShaderTagIds.DefaultUnlit];
    private Matrix4 box;

    /// <summary>Takes a projector over, so that cameras no longer draw it themselves.</summary>
    public ProjectorEx(Projector projector)
    {
        this.projector = projector;
        projector.DrawsItself = false;
        UpdateFrustum();
    }

    /// <summary>Takes the projector's present size. The box is orthographic even if the projector isn't.</summary>
    public void UpdateFrustum()
    {
        var (halfWidth, halfHeight) = (projector.OrthographicSize * projector.AspectRatio, projector.OrthographicSize);
        box = Matrix4.Orthographic(-halfWidth, halfWidth, -halfHeight, halfHeight, projector.Near, projector.Far);
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (projector != null && projector.Material != null)
            RenderInCullingResults(pipelineContext, pipelineContext.context.Cull(GetCullingParameters(pipelineContext)));
    }

    private CullingParameters GetCullingParameters(PipelineContext context)
    {
        var parameters = context.camera.GetCullingParameters();
        parameters.Options = CullingOptions.None;
        parameters.IsOrthographic = projector.Orthographic;
        parameters.SetPlanes(box * projector.WorldToProjector);
        return parameters;
    }

    private void RenderInCullingResults(PipelineContext context, CullingResults results)
    {
        var draw = new FeatureDraw(shaderTagIdList, ~projector.IgnoreLayers, FeatureDraw.AllLayers)
        {
            Results = results,
            SkipsObjectData = true,
            OverrideMaterial = projector.Material,
        };
        draw.Opaque(context);
    }
}
