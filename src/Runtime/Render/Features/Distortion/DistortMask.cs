namespace SrpEngine;

/// <summary>Draws the transparent renderers with the distortion layer into a mask, hidden by the camera's depth.</summary>
public sealed class DistortMask : IFeature
{
    private readonly List<int> shaderTagIdList = [ShaderTagIds.BaseOnly];
    private RenderTexture? rt;

    public void SetRT(RenderTexture? mask) => rt = mask;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var depth = RenderTarget.Instance.GetIntermediateDepthRT();
        if (rt == null || depth == null)
            return;
        var scaledDepth = depth.Width == rt.Width && depth.Height == rt.Height ? null : ScaleDepth(pipelineContext, depth, rt);
        RenderTarget.Instance.PushColorAndDepthRt(
            pipelineContext, rt, scaledDepth.OrNull() ?? depth, RenderBufferAction.ColorOnlyStoreClearColor, RenderBufferAction.DepthOnlyLoad);
        new FeatureDraw(shaderTagIdList, FeatureDraw.AllLayers, (uint)RenderingLayerMask.Distort) { SkipsObjectData = true }.Transparent(pipelineContext);
        RenderTarget.Instance.Pop(pipelineContext);
        RenderTextures.ReleaseTemporary(scaledDepth);
    }

    private static RenderTexture ScaleDepth(PipelineContext context, RenderTexture depth, RenderTexture mask)
    {
        var scaled = RenderTexture.GetTemporary(RenderTextures.GetDepthRtDescriptor(context, mask.Width, mask.Height, depth.DepthBits));
        var cmd = CommandBuffer.Get("DistortMask");
        cmd.Blit(depth, scaled, context.TryGetSharedMaterial(context.resources.builtinShaders.copyDepth!));
        context.Run(cmd);
        return scaled;
    }
}
