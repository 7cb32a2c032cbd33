namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch for the volume clouds.</summary>
public sealed class SrpVolumeCloudSetting : SrpFeaturesComponent;
