using System.Numerics;
using SrpEngine.SrpFeatures;

/// <summary>The day cycle of the game's sun body, which it keeps at a fixed distance from the world's origin and doesn't scale.</summary>
public sealed class QZDayNightCycleProfile : SrpDayNightCycleProfile
{
    private const float Distance = 10_000f; // metres

    protected override SrpSunObject? CurrentSun => SrpEngine.VolumLightSys.Instance.sunObject;

    public override void SetSkySphereScalesAndPositions(Camera camera, Vector3 sunOffsetControl)
    {
        if (CurrentSun != null)
            CurrentSun.Transform.Position = -Distance * CurrentSun.Transform.Forward;
    }
}
