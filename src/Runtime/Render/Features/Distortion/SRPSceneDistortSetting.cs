namespace SrpEngine.Feature;

/// <summary>The feature profile's entry for scene distortion; <see cref="DistortMask"/> needs a second one.</summary>
public sealed class SRPSceneDistortSetting : SrpFeaturesComponent
{
    public RtDimensionSizeParameter rtSize = new(RtDimensionSize.Full);

    public SRPSceneDistortSetting() => typeFeatureFullName = typeof(SceneDistort).FullName;
}
