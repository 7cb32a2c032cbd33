namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch for the sun disc.</summary>
public sealed class SunSetting : SrpFeaturesComponent;
