namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch for the weather.</summary>
public sealed class SrpWeatherSetting : SrpFeaturesComponent;
