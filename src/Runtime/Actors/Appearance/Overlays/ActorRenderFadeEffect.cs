/// <summary>Makes a model alpha-blended and ramps its alpha; at the end it is opaque again.</summary>
public sealed class ActorRenderFadeEffect : IActorRenderEffect, IMaterialWriter
{
    private const float SourceAlpha = 5f;
    private const float OneMinusSourceAlpha = 10f;
    private const float CullBack = 2f;
    private const int TransparentQueue = 3000;

    private static readonly string[] Keywords = ["ENABLE_MAIN_TEX_USE_CHANNEL_RGB", "ENABLE_ALPHA_BLEND"];

    private readonly LookMaterials look;
    private readonly FadeTimer timer = new();
    private bool isPlaying;
    private float alpha = 1f;

    internal ActorRenderFadeEffect(LookMaterials look) => this.look = look;

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.FadeEffect;

    public void PlayEffect(bool isFadeIn, float fadeTime, Action? callback)
    {
        if (!isPlaying)
            alpha = 1f;
        isPlaying = true;
        // The first update may come only after this frame has been drawn, in which the model would flash up.
        if (isFadeIn)
            alpha = 0f;
        look.Show(this);
        timer.Start(isFadeIn, fadeTime, callback);
    }

    public void UpdateEffect()
    {
        if (!isPlaying)
            return;
        alpha = timer.Alpha;
        look.ForEach(alpha, SetAlpha);
        if (timer.Advance())
            StopEffect();
    }

    public void StopEffect()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        timer.Cancel();
        look.Hide(this);
    }

    int IMaterialWriter.PostEffect => 0;

    void IMaterialWriter.Write(Material material)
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
