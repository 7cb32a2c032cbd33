namespace SrpEngine;

/// <summary>A feature asset that runs one pass of a material over the camera's image.</summary>
public sealed class ScriptableRenderFeature : BaseScriptableRender
{
    public RenderType renderType;
    public Material? material;
    public string passName = "Forward";
    public string cmdName = "ScriptableRenderFeature";

    /// <summary>The global texture that holds a generated image until the camera ends.</summary>
    public string renderTextureName = "ScriptableRenderFeatureRT";

    public RtDimensionSize rtDimensionSize = RtDimensionSize.Full;

    /// <summary>Only stored: a generated image has the camera's format.</summary>
    public ColorRtForamt colorRtForamt = ColorRtForamt.RGB565;

    private RenderTargetHandle rtHandle;
    private int passIndex;

    public override AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => attributeFlag | AttributeFlag.Intermediate;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (material == null)
            return;
        TryUpdateData(material);

        if (renderType == RenderType.ProcessIRT)
        {
            RenderPipelineUtil.BlitToNextIntermediate(pipelineContext, CommandBuffer.Get(cmdName), material, passIndex);
        }
        else if (renderType == RenderType.GenerateRT)
        {
            var cmd = CommandBuffer.Get(cmdName);
            cmd.AcquireTarget(rtHandle.id, RenderTextures.GetColorRtDescriptor(pipelineContext, rtDimensionSize, needAlpha: false));
            cmd.Blit(RenderTarget.Instance.GetActiveColorRT(), rtHandle.Identifier(), material, passIndex);
            RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
        }
    }

    private void TryUpdateData(Material drawn)
    {
        if (!isDirty)
            return;
        rtHandle.Init(renderTextureName);
        passIndex = drawn.FindPass(passName);
        isDirty = false;
    }
}
