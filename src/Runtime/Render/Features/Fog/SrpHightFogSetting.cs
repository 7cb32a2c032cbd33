using SrpEngine;

/// <summary>The feature profile's entry for the full-screen height fog.</summary>
public sealed class SrpHightFogSetting : SrpFeaturesComponent
{
    public SrpHightFogSetting() => typeFeatureFullName = typeof(SrpHightFog).FullName;
}
