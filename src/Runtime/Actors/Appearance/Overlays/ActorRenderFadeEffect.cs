/// <summary>Makes a model alpha-blended and ramps its alpha; at the end it is opaque again.</summary>
public sealed class ActorRenderFadeEffect : IActorRenderEffect, IMaterialEffect
{
    private const float SourceAlpha = 5f;
    private const float OneMinusSourceAlpha = 10f;
    private const float CullBack = 2f;
    private const int TransparentQueue = 3000;

    private static readonly string[] Keywords = ["ENABLE_MAIN_TEX_USE_CHANNEL_RGB", "ENABLE_ALPHA_BLEND"];

    private readonly MaterialEffects effects;
    private readonly FadeTimer timer = new();
    private bool isPlaying;
    private float alpha = 1f;

    internal ActorRenderFadeEffect(MaterialEffects effects) => this.effects = effects;

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.FadeEffect;

    public void PlayEffect(bool isFadeIn, float fadeTime, Action? callback)
    {
        if (!isPlaying)
            alpha = 1f;
        isPlaying = true;
        // The first update may come only after this frame has been drawn, in which the model would flash up.
        if (isFadeIn)
            alpha = 0f;
        effects.Show(this);
        effects.BlockAlpha = alpha;
        timer.Start(isFadeIn, fadeTime, callback);
    }

    public void UpdateEffect()
    {
        if (!isPlaying)
            return;
        alpha = timer.Alpha;
        effects.ForEach(alpha, SetAlpha);
        effects.BlockAlpha = alpha;
        if (timer.Advance())
            StopEffect();
    }

    public void StopEffect()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        timer.Cancel();
        effects.BlockAlpha = null;
        effects.Hide(this);
    }

    int IMaterialEffect.PostEffect => 0;

    void IMaterialEffect.Write(Material material)
    {
        material.SetFloat(ShaderProperty.SrcBlend, SourceAlpha);
        material.SetFloat(ShaderProperty.DstBlend, OneMinusSourceAlpha);
        material.SetFloat(ShaderProperty.ZWrite, 1f);
        material.SetFloat(ShaderProperty.CullMode, CullBack);
        foreach (var keyword in Keywords)
            material.EnableKeyword(keyword);

        // In an opaque queue its depth would keep the ground and the sky behind it from being drawn.
        material.RenderQueue = Math.Max(material.RenderQueue, TransparentQueue);
        SetAlpha(material, alpha);
    }

    private static void SetAlpha(Material material, float alpha)
    {
        var colorId = material.HasProperty(ShaderProperty.MainColor) ? ShaderProperty.MainColor : ShaderProperty.Color;
        material.SetVector(colorId, material.Below.GetVector(colorId) with { W = alpha });
    }
}
