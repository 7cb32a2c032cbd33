using SrpEngine.SrpFeatures;

/// <summary>A fog profile that follows the game's sun body.</summary>
public sealed class QZFogProfile : SrpFogProfile
{
    protected override SrpSunObject? CurrentSun => SrpEngine.VolumLightSys.Instance.sunObject;
}
