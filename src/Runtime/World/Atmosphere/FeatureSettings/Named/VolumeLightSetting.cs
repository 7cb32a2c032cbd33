using SrpEngine;

/// <summary>The quality settings of the game's sun disc and volumetric fog.</summary>
[Saved]
public class VolumeLightSetting : BaseFeatureSetting
{
    public RtDimensionSize rtSize = RtDimensionSize.Percent50;
}
