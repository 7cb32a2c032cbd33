using SrpEngine.SrpFeatures;

/// <summary>A fog profile with light shafts that follows the game's sun body.</summary>
public sealed class QZFullScreenFogProfile : SrpFullScreenFogProfile
{
    protected override SrpSunObject? CurrentSun => SrpEngine.VolumLightSys.Instance.sunObject;
}
