namespace SrpEngine;

/// <summary>A separable Gaussian blur of the camera's image at full size, in place or into a target of its owner's.</summary>
public sealed class Blur : IFeature
{
    /// <summary>The distance between samples, in 1/512 of the target's height.</summary>
    public float blurFactor = 3f;

    private readonly RenderTargetHandle rtHandle = new("_BlurTexture");
    private TargetId overrideDestRt;

    public void SetOverrideDestRt(TargetId target) => overrideDestRt = target;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => FeatureTargets.AttributesFor(overrideDestRt);

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var cmd = CommandBuffer.Get("BlurFeature");
        var source = RenderTarget.Instance.GetActiveColorRT();
        var blur = new SeparableBlur(pipelineContext, blurFactor, Cameras.cameraWidth, Cameras.camerHeight);
        cmd.AcquireTarget(rtHandle.id, RenderTextures.GetColorRtDescriptor(pipelineContext, RtDimensionSize.Full, needAlpha: false));
        blur.Record(cmd, source, rtHandle.Identifier(), overrideDestRt.IsNone ? source : overrideDestRt);
        cmd.ReleaseTarget(rtHandle.id);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }
}
