namespace SrpEngine;

/// <summary>Volume settings of a smear towards the edges that suggests speed; the centre stays sharp.</summary>
public sealed class MotionBlur : VolumeComponent
{
    /// <summary>The length of the smear.</summary>
    public ClampedFloatParameter blurSpread = new(0f, 0f, 1f);

    /// <summary>How close to the centre it begins.</summary>
    public ClampedFloatParameter waveStrength = new(0f, 0f, 10f);

    public bool IsActive() => waveStrength.Value > 0f;
}
