using SrpEngine;

/// <summary>The feature profile's entry for blurred UI images.</summary>
public sealed class SrpUIBlurSetting : SrpFeaturesComponent
{
    public SrpUIBlurSetting() => typeFeatureFullName = typeof(SrpUIBlur).FullName;
}
