namespace QZPostProcessing;

/// <summary>Settings of rings that ripple outwards from the centre of the image.</summary>
[ScriptType("QZPostProcessing.QZWave", HasNew = true)]
[QZPostProcess(typeof(QZWaveRenderer), QZPostProcessEvent.AfterStack, "QZ/Wave")]
public sealed class QZWave : QZPostProcessEffectSettings
{
    /// <summary>The wave shows only between 0.01 and 0.9.</summary>
    [ScriptMember] public QZFloatParameter waveStrength = new();

    /// <summary>How closely the rings follow each other, from 1 to 100.</summary>
    [ScriptMember] public QZFloatParameter totalFactor = new() { value = 20f };

    /// <summary>The distance from the centre, in image heights, at which they have lost half their strength.</summary>
    [ScriptMember] public QZFloatParameter waveWith = new() { value = 0.25f };

    public override bool IsEnabledAndSupported(QZPostProcessRenderContext? context) => enabled.value && waveStrength.value is > 0.01f and < 0.9f;
}
