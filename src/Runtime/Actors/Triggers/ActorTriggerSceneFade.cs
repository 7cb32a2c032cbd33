using Brennik;

/// <summary>Tints the scenery and the vertical fog, holds, and fades back. While one fade runs, those of all actors are ignored.</summary>
[Saved]
public sealed class ActorTriggerSceneFade : ActorTriggerBase
{
    private static readonly int MainColorId = Shader.Id("_MainColor");
    private static readonly int TintColorId = Shader.Id("_TintColor");

    private static bool isFading;

    /// <summary>The scenery, and this fade's colour over each renderer's own properties.</summary>
    private readonly List<(BrennikRenderer Renderer, PropertyOverride Color)> scenery = [];
    private readonly PropertyBlock colorBlock = new();

    private Phase phase;
    private float phaseTime;
    private Color fadeColor;
    private VerticalFog? verticalFog;
    private readonly Override<VerticalFog, Color> fogColor = new(VerticalFog.ColorState);

    private enum Phase { Idle, FadeIn, Hold, FadeOut }

    [Saved("color")] public Color Color { get; init; } = new(0f, 0f, 0f, 0.5f);

    /// <summary>Seconds of game time, like the two other phases.</summary>
    [Saved("fadeIn")] public float FadeIn { get; init; } = 0.5f;

    [Saved("hold")] public float Hold { get; init; } = 1.5f;

    [Saved("fadeOut")] public float FadeOut { get; init; } = 0.5f;

    public override void Reset()
    {
        if (phase == Phase.Idle)
            return;
        Enter(Phase.Idle);
        isFading = false;
        DisableColor();
    }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        if (isFading || !IsUpdated)
            return;
        isFading = true;
        Enter(Phase.FadeIn);
        EnableColor();
    }

    protected override void UpdateTrigger()
    {
        if (phase == Phase.Idle)
            return;
        phaseTime += Time.DeltaTime;
        if (phase == Phase.FadeIn)
        {
            Blend(Color.White, Color, Color, FadeIn);
            if (phaseTime >= FadeIn)
                Enter(Phase.Hold);
        }
        else if (phase == Phase.FadeOut)
        {
            Blend(fadeColor, Color.White, fogGoal: null, FadeOut);
            if (phaseTime >= FadeOut)
                Reset();
        }
        else if (phaseTime >= Hold)
        {
            Enter(Phase.FadeOut);
        }
    }

    private void SetColor(Color color)
    {
        colorBlock.SetColor(MainColorId, color);
        colorBlock.SetColor(TintColorId, color);
        foreach (var (renderer, layer) in scenery)
        {
            if (renderer != null && renderer.EngineRenderer is { } target)
                layer.Set(target, colorBlock);
        }
    }

    private void Enter(Phase next)
    {
        phase = next;
        phaseTime = 0f;
    }

    /// <summary>The fog moves from its current colour by a growing fraction, which eases it towards its goal or back to its own colour.</summary>
    private void Blend(Color from, Color to, Color? fogGoal, float seconds)
    {
        var fraction = seconds > 0f ? Maths.Clamp01(phaseTime / seconds) : 1f;
        fadeColor = Color.Lerp(from, to, fraction);
        SetColor(fadeColor);
        if (verticalFog != null)
            fogColor.Set(verticalFog, Color.Lerp(verticalFog.Color, fogGoal ?? VerticalFog.ColorState.OwnValue(verticalFog), fraction));
    }

    private void EnableColor()
    {
        verticalFog = null;
        if (Camera.Main == null)
            return;
        verticalFog = Camera.Main.GetComponent<VerticalFog>();
        SceneRenderers.ForEach(scenery, static (renderer, list) =>
        {
            renderer.SetKeyword(ShaderKeywordExtensions.MainColor);
            renderer.SetKeyword(ShaderKeywordExtensions.TintColor);
            list.Add((renderer, new PropertyOverride()));
        });
    }

    private void DisableColor()
    {
        fogColor.Clear();
        foreach (var (renderer, layer) in scenery)
        {
            layer.Clear();
            renderer.UnsetKeyword(ShaderKeywordExtensions.MainColor);
            renderer.UnsetKeyword(ShaderKeywordExtensions.TintColor);
        }
        scenery.Clear();
    }
}
