namespace SrpEngine;

/// <summary>Volume settings of rings that ripple outwards from the centre of the image.</summary>
public sealed class Distortion : VolumeComponent
{
    public DistortionModeParameter mode = new(DistortionMode.Off);
    public FloatParameter waveStrength = new(1f);

    /// <summary>How closely the rings follow each other.</summary>
    public FloatParameter totalFactor = new(20f);

    /// <summary>The distance from the centre, in image heights, at which they have lost half their strength.</summary>
    public FloatParameter waveWith = new(20f);

    public bool IsActive() => mode.Value != DistortionMode.Off && waveStrength.Value > 0f;
}
