namespace SrpEngine.Feature;

/// <summary>The feature profile's entry for the screen-space planar reflection.</summary>
public sealed class SSPRSetting : SrpFeaturesComponent
{
    public RtDownSampleParameter rtSize = new(RTDowmSample.DownSample_4);

    public SSPRSetting() => typeFeatureFullName = typeof(SSPRFeature).FullName;
}
