namespace QZPostProcessing;

/// <summary>Settings of the glow around bright areas.</summary>
[ScriptType("QZPostProcessing.QZBloom", HasNew = true)]
[QZPostProcess(typeof(QZBloomRenderer), "QZ/Bloom")]
public sealed class QZBloom : QZPostProcessEffectSettings
{
    /// <summary>The glow is scaled by 2 ^ (intensity / 10) − 1.</summary>
    [ScriptMember] public QZFloatParameter intensity = new() { value = 1f };

    /// <summary>The brightness, in gamma space, from which pixels glow.</summary>
    [ScriptMember] public QZFloatParameter threshold = new() { value = 1f };

    /// <summary>From a hard threshold at 0 to a gradual one at 1.</summary>
    [ScriptMember] public QZFloatParameter softKnee = new() { value = 0.5f };

    /// <summary>The divisor of the screen size for the first level, usually 2 to 12.</summary>
    [ScriptMember] public QZIntParameter anamorphicRatio = new() { value = 2 };

    /// <summary>The number of levels after the first, at most 7.</summary>
    [ScriptMember] public QZIntParameter diffusion = new() { value = 1 };
    [ScriptMember] public QZTextureParameter dirtTexture = new();
    [ScriptMember] public QZFloatParameter dirtIntensity = new() { value = 1f };

    /// <summary>Halves the size from level to level.</summary>
    [ScriptMember] public QZBoolParameter boolSmaller = new() { value = true };

    public override bool IsEnabledAndSupported(QZPostProcessRenderContext? context) => enabled.value && intensity.value > 0f;
}
