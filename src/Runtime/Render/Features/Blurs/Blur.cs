namespace SrpEngine;

/// <summary>A separable Gaussian blur of the camera's image, in place or into a target of its owner's.</summary>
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
        var size = RenderTextures.GetColorRtDescriptor(pipelineContext, RtDimensionSize.Full, needAlpha: false);
        var blur = new SeparableBlur(pipelineContext, blurFactor, size.Width, size.Height);
        var small = Shrink.Record(cmd, source, ref size, PostMaths.SpreadInTexels(blurFactor, size.Height));
        cmd.AcquireTarget(rtHandle.id, size);
        blur.Record(cmd, small, rtHandle.Identifier(), overrideDestRt.IsNone ? source : overrideDestRt);
        cmd.ReleaseTarget(rtHandle.id);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }
}
