namespace SrpEngine;

/// <summary>A wide blur of the camera's image: Gaussian passes down and up a pyramid of half-size levels.</summary>
public sealed class QZBlur(string tag) : IFeature
{
    private const int MaxLevels = 10;

    private readonly Level[] m_Pyramid =
        [.. Enumerable.Range(0, MaxLevels).Select(i => new Level(Shader.Id(tag + "_BlurMipV" + i), Shader.Id(tag + "_BlurMipH" + i)))];

    /// <summary>Takes the result if no destination is set, until the camera ends.</summary>
    private readonly RenderTargetHandle rtHandle = new(tag + "_GrabCache");

    private readonly string commandName = tag + "BlurNewFeature";
    private float gaussianMaxRadius;
    private int count;
    private TargetId overrideDestRt;

    /// <param name="radius">The distance between samples, in 1/512 of the image's height.</param>
    /// <param name="iteration">The number of levels, at most 10; 0 makes a plain copy.</param>
    public void SetValueAll(float radius, int iteration)
    {
        gaussianMaxRadius = radius;
        count = Math.Clamp(iteration, 0, MaxLevels);
    }

    public void SetOverrideDestRt(TargetId target) => overrideDestRt = target;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        const RtDimensionSize size = RtDimensionSize.Percent50;
        var cmd = CommandBuffer.Get(commandName);
        var last = RenderTarget.Instance.GetActiveColorRT();
        var destination = FeatureTargets.Destination(cmd, pipelineContext, overrideDestRt, rtHandle, size, ColorRtForamt.Default);
        var format = RenderTextures.GetRenderTextureFormat(ColorRtForamt.Default, isNeedAlpha: false);
        RenderTextures.GetRenderTextureSize(size, out var width, out var height);
        var blur = new SeparableBlur(pipelineContext, gaussianMaxRadius, width, height);
        for (var level = 0; level < count; level++)
        {
            var descriptor = new RenderTextureDescriptor(Math.Max(width >> level, 1), Math.Max(height >> level, 1), format);
            cmd.AcquireTarget(m_Pyramid[level].Ver, descriptor);
            cmd.AcquireTarget(m_Pyramid[level].Hor, descriptor);
            last = m_Pyramid[level].Blur(cmd, blur, last);
        }
        for (var level = count - 2; level >= 0; level--)
            last = m_Pyramid[level].Blur(cmd, blur, last);
        cmd.Blit(last, destination);
        foreach (var level in m_Pyramid.AsSpan(0, count))
        {
            cmd.ReleaseTarget(level.Ver);
            cmd.ReleaseTarget(level.Hor);
        }
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }

    /// <summary>The ids of the targets of a level's vertical and horizontal pass.</summary>
    private readonly record struct Level(int Ver, int Hor)
    {
        public TargetId Blur(CommandBuffer cmd, in SeparableBlur blur, TargetId source)
        {
            blur.Record(cmd, source, TargetId.Named(Ver), TargetId.Named(Hor));
            return TargetId.Named(Hor);
        }
    }
}
