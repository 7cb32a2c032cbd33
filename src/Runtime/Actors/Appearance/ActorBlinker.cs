using Brennik;

/// <summary>Flashes the rim light of every <see cref="BrennikRenderer"/> of a model, through keywords and property blocks.</summary>
[ScriptType]
public sealed class ActorBlinker : Behaviour
{
    private const float PeakIntensity = 3.5f;

    private readonly BlinkTimer timer = new();
    private readonly List<BrennikRenderer> renderers = [];

    /// <summary>The prefab's rise time in seconds, which scripts pass to <see cref="Blink"/>.</summary>
    [Saved("fadeIn"), ScriptMember]
    public float FadeIn { get; private set; } = 0.01f;

    [Saved("fadeHold"), ScriptMember]
    public float FadeHold { get; private set; } = 0.05f;

    [Saved("fadeOut"), ScriptMember]
    public float FadeOut { get; private set; } = 0.25f;

    /// <summary>Starts a blink, or restarts the one that is running.</summary>
    [ScriptMember]
    public void Blink(float fadeIn, float fadeHold, float fadeOut)
    {
        timer.Start(fadeIn, fadeHold, fadeOut);
        ReleaseRenderers();
        GameObject.GetComponentsInChildren(renderers);
        foreach (var renderer in renderers)
            renderer.SetKeyword(ShaderKeywordExtensions.Rim);
    }

    protected override void OnFrame()
    {
        if (!timer.IsRunning)
            return;
        var intensity = timer.Advance() * PeakIntensity;
        foreach (var renderer in renderers)
            renderer.PropertyBlock.SetFloat(ShaderProperty.RimIntensity, intensity);
        if (!timer.IsRunning)
            ReleaseRenderers();
    }

    protected override void OnFreed()
    {
        timer.Stop();
        ReleaseRenderers();
    }

    private void ReleaseRenderers()
    {
        foreach (var renderer in renderers)
            renderer.UnsetKeyword(ShaderKeywordExtensions.Rim);
        renderers.Clear();
    }
}
