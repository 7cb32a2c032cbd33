namespace SrpEngine;

/// <summary>Chooses the destination of the features that copy or blur the camera's image.</summary>
internal static class FeatureTargets
{
    /// <summary>Features that write to the same default target need to run only once in a pass event.</summary>
    public static AttributeFlag AttributesFor(TargetId overrideTarget) =>
        overrideTarget.IsNone ? AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent : AttributeFlag.Intermediate;

    /// <summary>The owner's target, or else a named one that is acquired until the camera ends.</summary>
    public static TargetId Destination(
        CommandBuffer cmd, PipelineContext context, TargetId overrideTarget, RenderTargetHandle named, RtDimensionSize size, ColorRtForamt format)
    {
        if (!overrideTarget.IsNone)
            return RenderTarget.WrapperTarget(cmd, overrideTarget, RenderBufferAction.ColorOnlyStore);
        var descriptor = RenderTextures.GetColorRtDescriptor(context, size, needAlpha: false);
        cmd.AcquireTarget(named.id, descriptor with { Format = RenderTextures.GetRenderTextureFormat(format, isNeedAlpha: false) });
        return named.Identifier();
    }
}
