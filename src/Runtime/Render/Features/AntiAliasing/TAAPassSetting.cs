using SrpEngine;
using SrpEngine.Taa;

/// <summary>The feature profile's entry that allows and tunes temporal anti-aliasing.</summary>
[SrpFeaturesComponentMenu("TAA Pass", typeof(TAAPass))]
public sealed class TAAPassSetting : SrpFeaturesComponent
{
    /// <summary>0 high, 1 middle, 2 low: how many neighbours limit the history.</summary>
    public int quality;

    /// <summary>Scales the jitter that the resolve takes out of the image again.</summary>
    public ClampedFloatParameter spread = new(1f, 0f, 20f);

    /// <summary>The weight of the history; about 0.9 suits.</summary>
    public ClampedFloatParameter feedback = new(0f, 0f, 1f);

    /// <summary>The size of the history. Below full size only silhouettes are smoothed.</summary>
    public RtDimensionSizeParameter rtSize = new(RtDimensionSize.Percent50);

    public TAAPassSetting() => typeFeatureFullName = typeof(TAAPass).FullName;

    public bool IsActive() => feedback is { Value: > 0f, IsOverridden: true };
}
