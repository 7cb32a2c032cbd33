/// <summary>Flashes a coloured rim light on a model, as when it is hit.</summary>
public sealed class ActorRenderBlinkEffect : IActorRenderEffect, IMaterialEffect
{
    private const int RimType = (int)QZPostEffectHelper.PostEffectType.Rim;
    private const float RiseSeconds = 0.02f;
    private const float HoldSeconds = 0.03f;
    private const float FallSeconds = 0.25f;
    private const float StartIntensity = 0.4f;
    private const float PeakIntensity = 10f;
    private const float FresnelPower = 4f;

    private readonly MaterialEffects effects;
    private readonly BlinkTimer timer = new();
    private Color color;
    private float intensity;

    internal ActorRenderBlinkEffect(MaterialEffects effects) => this.effects = effects;

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.BlinkEffect;

    /// <summary>Starts a blink, unless one is running.</summary>
    public void PlayEffect(Color color)
    {
        if (timer.IsRunning)
            return;
        timer.Start(RiseSeconds, HoldSeconds, FallSeconds);
        (this.color, intensity) = (color, StartIntensity);
        // Show calls Write straight away, so the colour and the intensity have to be set before
        // it.
        effects.Show(this);
    }

    public void UpdateEffect()
    {
        if (!timer.IsRunning)
            return;
        // Advance clears IsRunning in the frame that uses up the fall; the level it returns then
        // is dropped, because End takes the rim light off.
        var level = timer.Advance();
        if (!timer.IsRunning)
        {
            End();
            return;
        }

        // The field keeps the value for Write, which needs it when a variant is remade during the
        // blink. With 0.125 s of the 0.25 s fall left, the level is 0.5 and the intensity 5.
        intensity = level * PeakIntensity;
        effects.ForEach(intensity, static (material, value) => material.SetFloat(ShaderProperty.RimIntensity, value));
    }

    public void StopEffect()
    {
        if (timer.IsRunning)
            End();
    }

    int IMaterialEffect.PostEffect => RimType;

    void IMaterialEffect.Write(Material material)
    {
        OptimizeShaderKeywordAsset.SwitchOn(material, RimType, isSingle: true);
        material.SetFloat(ShaderProperty.RimIntensity, intensity);
        material.SetFloat(ShaderProperty.RimFresnel, FresnelPower);
        material.SetColor(ShaderProperty.RimColor, color);
    }

    private void End()
    {
        // StopEffect gets here with the timer still running, and PlayEffect would refuse every
        // later blink if it stayed so.
        timer.Stop();
        effects.Hide(this);
    }
}
