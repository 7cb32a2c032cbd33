namespace QZPostProcessing;

/// <summary>Gives the uber pass a neutral lookup table, to tell faults of the lookup from those of the grading.</summary>
public sealed class QZColorGradingDebug : QZPostProcessEffectRendererDebug
{
    private readonly StripLut m_InternalLdrLut = new();

    public override void Render(QZPostProcessRenderContext context)
    {
        context.command.BlitFullscreenTriangle(TargetId.None, m_InternalLdrLut.Texture, StripLut.GetBakerSheet(context), 0);
        m_InternalLdrLut.ApplyToUber(context.uberSheet);
    }

    protected override void OnDestroy() => m_InternalLdrLut.Release();
}
