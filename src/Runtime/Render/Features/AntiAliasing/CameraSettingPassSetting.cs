using SrpEngine;

/// <summary>The feature profile's entry that allows the jitter of temporal anti-aliasing.</summary>
[SrpFeaturesComponentMenu("Camera Setting Pass", typeof(CameraSettingPass))]
public sealed class CameraSettingPassSetting : SrpFeaturesComponent
{
    public CameraSettingPassSetting() => typeFeatureFullName = typeof(CameraSettingPass).FullName;
}
