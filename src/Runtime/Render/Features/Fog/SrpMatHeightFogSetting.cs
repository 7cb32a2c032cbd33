using SrpEngine;

/// <summary>The feature profile's entry for the height fog that materials compute.</summary>
public sealed class SrpMatHeightFogSetting : SrpFeaturesComponent
{
    public SrpMatHeightFogSetting() => typeFeatureFullName = typeof(SrpMatHeightFog).FullName;
}
