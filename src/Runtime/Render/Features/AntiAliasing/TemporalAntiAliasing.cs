namespace SrpEngine;

/// <summary>Lets stored volume profiles that carry anti-aliasing settings load; the pass is tuned by <see cref="TAAPassSetting"/> instead.</summary>
public sealed class TemporalAntiAliasing : VolumeComponent
{
    public int quality;
    public ClampedFloatParameter spread = new(1f, 0f, 1f);
    public ClampedFloatParameter feedback = new(0f, 0f, 1f);

    public bool IsActive() => feedback is { Value: > 0f, IsOverridden: true };
}
