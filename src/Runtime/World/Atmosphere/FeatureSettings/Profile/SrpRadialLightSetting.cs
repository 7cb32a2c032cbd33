namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch for the sun shafts.</summary>
public sealed class SrpRadialLightSetting : SrpFeaturesComponent;
