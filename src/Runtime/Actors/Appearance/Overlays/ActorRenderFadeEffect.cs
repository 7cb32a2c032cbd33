using Brennik;

/// <summary>Makes a model's materials alpha-blended and ramps their alpha; at the end it gets its shared materials back.</summary>
public sealed class ActorRenderFadeEffect(List<ActorRender.RenderItem> renderList) : IActorRenderEffect
{
    private const float SourceAlpha = 5f;
    private const float OneMinusSourceAlpha = 10f;
    private const float CullBack = 2f;
    private const int TransparentQueue = 3000;

    private static readonly string[] Keywords = ["ENABLE_MAIN_TEX_USE_CHANNEL_RGB", "ENABLE_ALPHA_BLEND"];

    private readonly FadeTimer timer = new();
    private bool isPlaying;

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.FadeEffect;

    public void PlayEffect(bool isFadeIn, float fadeTime, Action? callback)
    {
        isPlaying = true;
        // The first update may come only after this frame has been drawn, in which the model would flash up.
        if (isFadeIn)
            ApplyAlpha(0f);
        timer.Start(isFadeIn, fadeTime, callback);
    }

    public void UpdateEffect()
    {
        if (!isPlaying)
            return;
        ApplyAlpha(timer.Alpha);
        if (timer.Advance())
            StopEffect();
    }

    public void StopEffect()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        timer.Cancel();
        foreach (var item in renderList)
            MaterialMgr.Instance.ResumeSharedMaterials(item.renderer);
    }

    private void ApplyAlpha(float alpha)
    {
        foreach (var material in new ActorMaterials(renderList))
        {
            material.SetFloat(ShaderProperty.SrcBlend, SourceAlpha);
            material.SetFloat(ShaderProperty.DstBlend, OneMinusSourceAlpha);
            material.SetFloat(ShaderProperty.ZWrite, 1f);
            material.SetFloat(ShaderProperty.CullMode, CullBack);
            material.EnabledKeywords = Keywords;

            // In an opaque queue its depth would keep the ground and the sky behind it from being drawn.
            material.RenderQueue = Math.Max(material.RenderQueue, TransparentQueue);
            var colorId = material.HasProperty(ShaderProperty.MainColor) ? ShaderProperty.MainColor : ShaderProperty.Color;
            material.SetVector(colorId, material.GetVector(colorId) with { W = alpha });
        }
    }
}
