namespace SrpEngine;

/// <summary>Copies the camera's image into "_GrabTexture", which lasts until the camera ends, or into a target of its owner's.</summary>
public sealed class Grab : IFeature
{
    private readonly RenderTargetHandle rtHandle = new("_GrabTexture");
    private TargetId overrideDestRt;
    private RtDimensionSize rtDimensionSize = RtDimensionSize.Full;
    private ColorRtForamt colorRtForamt;

    public void SetOverrideDestRt(TargetId target) => overrideDestRt = target;

    public void SetRtDimensionSize(RtDimensionSize size) => rtDimensionSize = size;

    public void SetColorRtFormat(ColorRtForamt format) => colorRtForamt = format;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => FeatureTargets.AttributesFor(overrideDestRt);

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var cmd = CommandBuffer.Get("GrabFeature");
        var destination = FeatureTargets.Destination(cmd, pipelineContext, overrideDestRt, rtHandle, rtDimensionSize, colorRtForamt);
        cmd.Blit(RenderTarget.Instance.GetActiveColorRT(), destination);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }
}
