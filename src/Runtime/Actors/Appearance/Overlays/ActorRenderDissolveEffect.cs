/*
 * Dissolves a model by raising a progress value from 0 to 1 and writing it to the material
 * variants that the shared MaterialEffects keeps. SetTexture has to come first, as PlayEffect does
 * nothing without a texture. PlayEffect then registers the effect, and MaterialEffects calls back
 * Write for the full set of values. After that UpdateEffect, meant to run once a frame, sends only
 * the progress.
 */
using System.Numerics;

/// <summary>Eats a model away along a texture in about a second, slowly at first.</summary>
public sealed class ActorRenderDissolveEffect : IActorRenderEffect, IMaterialEffect
{
    private const int DissolveType = 8;
    private const int GrayDissolveType = 512;
    private const float StepsPerSecond = 60f;
    private const string TextureName = "_PostEffectTex";

    private readonly MaterialEffects effects;
    private bool isPlaying;

    /// <summary>0 to 1, where nothing is left.</summary>
    private float progress;
    private Texture? dissolveTexture;
    private int effectType = DissolveType;

    internal ActorRenderDissolveEffect(MaterialEffects effects) => this.effects = effects;

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.DissolveEffect;

    public void SetTexture(Texture? texture)
    {
        StopEffect();
        dissolveTexture = texture;
    }

    public void PlayEffect(bool isGray)
    {
        if (isPlaying || dissolveTexture == null)
            return;
        isPlaying = true;
        effectType = isGray ? GrayDissolveType : DissolveType;
        progress = 0f;
        effects.Show(this);
    }

    public void UpdateEffect()
    {
        // At 1 the updates cease but isPlaying stays set, so the model remains dissolved and
        // PlayEffect is ignored until StopEffect.
        if (!isPlaying || progress >= 1f)
            return;
        progress = Advance(progress, Time.DeltaTime);
        effects.ForEach(progress, static (material, value) => material.SetVector(ShaderProperty.PostEffectParam, new Vector4(value, 0f, 0f, 0f)));
    }

    public void StopEffect()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        effects.Hide(this);
    }

    int IMaterialEffect.PostEffect => effectType;

    void IMaterialEffect.Write(Material material)
    {
        OptimizeShaderKeywordAsset.SwitchOn(material, effectType, isSingle: true);
        material.SetVector(ShaderProperty.PostEffectParam, new Vector4(progress, 0f, 0f, 0f));
        material.SetTexture(TextureName, dissolveTexture);
        material.SetTextureScale(TextureName, Vector2.One);
    }

    private static float Advance(float progress, float seconds)
    {
        // Counts in steps of 1/60 s, the last one partial, so that the pace hardly depends on the
        // frame rate: 0.025 s from 0 is 1.5 steps, which gives 0.01 + 0.005 = 0.015.
        for (var steps = seconds * StepsPerSecond; steps > 0f && progress < 1f; steps--)
            progress += StepAt(progress) * Math.Min(steps, 1f);
        return Math.Min(progress, 1f);
    }

    private static float StepAt(float progress) => progress switch
    {
        <= 0.2f => 0.01f,
        <= 0.4f => 0.015f,
        <= 0.6f => 0.02f,
        <= 0.8f => 0.04f,
        _ => 0.02f,
    };
}
