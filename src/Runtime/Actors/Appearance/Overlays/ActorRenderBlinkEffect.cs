/// <summary>Flashes a coloured rim light on a model, as when it is hit.</summary>
public sealed class ActorRenderBlinkEffect(List<ActorRender.RenderItem> renderList) : IActorRenderEffect
{
    private const int RimType = (int)QZPostEffectHelper.PostEffectType.Rim;
    private const float RiseSeconds = 0.02f;
    private const float HoldSeconds = 0.03f;
    private const float FallSeconds = 0.25f;
    private const float StartIntensity = 0.4f;
    private const float PeakIntensity = 10f;
    private const float FresnelPower = 4f;

    private readonly BlinkTimer timer = new();

    public ActoRenderEffectType GetEffectType() => ActoRenderEffectType.BlinkEffect;

    /// <summary>Starts a blink, unless one is running.</summary>
    public void PlayEffect(Color color)
    {
        if (timer.IsRunning)
            return;
        timer.Start(RiseSeconds, HoldSeconds, FallSeconds);
        foreach (var material in new ActorMaterials(renderList))
        {
            OptimizeShaderKeywordAsset.EnableKeyword(material, RimType, isSingle: true);
            material.SetFloat(ShaderProperty.RimIntensity, StartIntensity);
            material.SetFloat(ShaderProperty.RimFresnel, FresnelPower);
            material.SetColor(ShaderProperty.RimColor, color);
        }
    }

    public void UpdateEffect()
    {
        if (!timer.IsRunning)
            return;
        var level = timer.Advance();
        if (!timer.IsRunning)
        {
            End();
            return;
        }

        foreach (var material in new ActorMaterials(renderList))
            material.SetFloat(ShaderProperty.RimIntensity, level * PeakIntensity);
    }

    public void StopEffect()
    {
        if (timer.IsRunning)
            End();
    }

    private void End()
    {
        timer.Stop();
        new ActorMaterials(renderList).DisablePostEffect(RimType);
    }
}
