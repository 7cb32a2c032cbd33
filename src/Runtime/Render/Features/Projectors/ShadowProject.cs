/*
 * Works in two draws from one culling: the casters go into a temporary texture with the
 * projector's matrices, then the base class draws the receivers with the projector's material and
 * the camera's matrices. The texture lives from RenderCasterShadow to the end of Execute.
 * SetProjector supplies the layers, caster material and texture size that the first draw uses.
 */
namespace SrpEngine;

/// <summary>A projected shadow: renders the casters as the projector sees them into "_ProjectionShadowTexture", then projects that.</summary>
public class ShadowProject : Projection
{
    private readonly RenderTargetHandle rtHandle = new("_ProjectionShadowTexture");
    private uint castShadowLayerMask;
    private Material? overrideMaterial;
    private RtDimensionSize rtDimensionSize = RtDimensionSize.Full;

    /// <summary>Takes a projector over. Its own layer never casts.</summary>
    public void SetProjector(Projector projector, uint castShadowLayerMask, Material? overrideMaterial, RtDimensionSize rtDimensionSize)
    {
        SetProjector(projector);
        // With a mask of 0b1010 and the projector on layer 3, 0b1000 is taken out and 0b0010
        // remains.
        this.castShadowLayerMask = castShadowLayerMask & ~(1u << projector.GameObject.Layer);
        this.overrideMaterial = overrideMaterial;
        this.rtDimensionSize = rtDimensionSize;
    }

    public void SetRtDimensionSize(RtDimensionSize size) => rtDimensionSize = size;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (projector == null || projector.Material == null)
            return;
        var parameters = GetCullingParameters(pipelineContext);
        // The mask joins receivers and casters, so a caster layer that the projector ignores is
        // still found. Each draw then narrows the results to its own layers.
        parameters.CullingMask = ~projector.IgnoreLayers | castShadowLayerMask;
        var results = pipelineContext.context.Cull(parameters);
        RenderCasterShadow(pipelineContext, results);
        RenderInCullingResults(pipelineContext, results);

        var cmd = CommandBuffer.Get();
        // Released only after the projection has been drawn, since that draw comes after the
        // casters and needs their texture.
        cmd.ReleaseTarget(rtHandle.id);
        pipelineContext.Run(cmd);
    }

    private void RenderCasterShadow(PipelineContext context, CullingResults results)
    {
        var cmd = CommandBuffer.Get();
        // From here until the matrices are set back below, draws see the scene from the projector.
        cmd.SetViewAndProjection(projector!.WorldToProjector, projector.Projection);
        cmd.AcquireTarget(rtHandle.id, RenderTextures.GetColorRtDescriptor(context, rtDimensionSize, needAlpha: false) with { Format = RenderTextureFormat.R8 });
        context.Run(cmd);

        RenderTarget.Instance.PushColorRt(context, rtHandle.Identifier(), RenderBufferAction.ColorOnlyStoreClearColor, RenderBufferAction.DepthMemoryless);
        Draw(context, results, castShadowLayerMask, overrideMaterial);
        RenderTarget.Instance.Pop(context);

        cmd = CommandBuffer.Get();
        // Without this, the receivers would be drawn from the projector's view and miss their
        // places in the camera's image.
        cmd.SetViewAndProjection(context.camera.WorldToCamera, context.camera.Projection);
        context.Run(cmd);
    }
}
