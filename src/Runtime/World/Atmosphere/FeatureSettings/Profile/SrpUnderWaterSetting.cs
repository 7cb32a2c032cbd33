namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch for the underwater pass.</summary>
public sealed class SrpUnderWaterSetting : SrpFeaturesComponent;
