namespace SrpEngine;

/// <summary>Draws the camera's image again through a material that bends it by "_DistortMask".</summary>
public sealed class SceneDistort(Material? material = null) : IFeature
{
    private static readonly int MaskId = Shader.Id("_DistortMask");

    private readonly ShaderCheck check = new("scene distortion");
    private RenderTexture? rt;

    public void SetRT(RenderTexture? mask) => rt = mask;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (!check.Passes(material))
            return;
        material.SetTexture(MaskId, rt);
        RenderPipelineUtil.BlitToNextIntermediate(pipelineContext, CommandBuffer.Get("Distort Post Effect"), material, pass: 0);
    }
}
