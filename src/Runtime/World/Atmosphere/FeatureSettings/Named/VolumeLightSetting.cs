using SrpEngine;

/// <summary>The quality settings of the game's sun disc and volumetric fog.</summary>
public class VolumeLightSetting : BaseFeatureSetting
{
    public RtDimensionSize rtSize = RtDimensionSize.Percent50;
}
