namespace SrpEngine.SrpFeatures;

/// <summary>The feature profile's switch and target size for the volumetric fog.</summary>
public sealed class VolumeLightSetting : SrpFeaturesComponent
{
    public RtDimensionSizeParameter rtSize = new(RtDimensionSize.Percent50);
}
