/*
 * Culls the scene with the projector's planes in place of the camera's, then draws what it finds
 * once more with the projector's material. SetProjector has to come first: without a projector, or
 * a material on it, the pass-event Execute does nothing. The culling and drawing steps are
 * protected, so that ShadowProject can draw casters in between and use one set of results for
 * both.
 */
namespace SrpEngine;

/// <summary>Draws the renderers in a projector's frustum again with its material, at a pass event of the owner's choice.</summary>
public class Projection : IFeature
{
    private static readonly int projectionMatrixID = Shader.Id("_ProjectionMatrix");

    protected Projector? projector;

    private readonly List<int> shaderTagIdList = [ShaderTagIds.Forward, ShaderTagIds.DefaultUnlit];
    /// <summary>
    /// While false, the projection matrix is still written to the material but the renderers aren't
    /// drawn.
    /// </summary>
    private bool isDraw = true;
    private bool isTransparent;

    /// <summary>Takes a projector over, so that cameras no longer draw it themselves.</summary>
    public void SetProjector(Projector? projector)
    {
        this.projector = projector;
        projector.OrNull()?.DrawsItself = false;
    }

    public void SetIsDraw(bool isDraw) => this.isDraw = isDraw;

    public void SetIsInTransparent(bool isTransparent) => this.isTransparent = isTransparent;

    public virtual void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (projector != null && projector.Material != null)
            RenderInCullingResults(pipelineContext, pipelineContext.context.Cull(GetCullingParameters(pipelineContext)));
    }

    public virtual void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }

    /// <summary>
    /// The caller has to make sure that there is a projector, as it is used here without a test.
    /// </summary>
    protected CullingParameters GetCullingParameters(PipelineContext context)
    {
        var parameters = context.camera.GetCullingParameters();
        parameters.Options = CullingOptions.None;
        parameters.IsOrthographic = projector!.Orthographic;
        // The combined matrix maps world space to the projector's clip space, so its planes bound
        // the projector's frustum and not the camera's view.
        parameters.SetPlanes(projector.Projection * projector.WorldToProjector);
        return parameters;
    }

    protected void RenderInCullingResults(PipelineContext context, CullingResults results)
    {
        var material = projector!.Material;
        if (material == null)
            return;
        // Written at each execution, so the projection follows a projector that moves.
        material.SetMatrix(projectionMatrixID, projector.WorldToTexture);
        // IgnoreLayers holds the layers to leave out, so its complement is drawn: 0b100 leaves out
        // layer 2 alone.
        if (isDraw)
            Draw(context, results, ~projector.IgnoreLayers, material);
    }

    protected void Draw(PipelineContext context, CullingResults results, uint layers, Material? material)
    {
        var draw = new FeatureDraw(shaderTagIdList, layers, DrawPass.DefaultLayers) { Results = results, SkipsObjectData = true, OverrideMaterial = material };
        if (isTransparent)
            draw.Transparent(context);
        else
            draw.Opaque(context);
    }
}
