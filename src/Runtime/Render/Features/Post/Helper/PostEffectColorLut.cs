namespace SrpEngine;

/// <summary>Reaches the running pipeline's colour lookup pass.</summary>
public sealed class PostEffectColorLut(Camera? owner) : IPostEffect(owner)
{
    public ColorLutPost? ColorLut =>
        camera != null ? (GraphicsSettings.CurrentPipeline as QelRenderPipeline)?.PostProcessing?.colorLutPost : null;

    public void ApplySetting() => ColorLut?.ApplySetting();
}
