using SrpEngine;

/// <summary>The feature profile's entry for lens flares.</summary>
public sealed class SRPLensFlareSetting : SrpFeaturesComponent
{
    public SRPLensFlareSetting() => typeFeatureFullName = typeof(SRPLensFlare).FullName;
}
