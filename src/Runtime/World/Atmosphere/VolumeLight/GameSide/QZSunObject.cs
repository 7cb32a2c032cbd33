/// <summary>The game's sun body, for a <see cref="QZDayNightCycleProfile"/> and a <see cref="VolumeLightStartup"/>.</summary>
public sealed class QZSunObject : SrpEngine.SrpFeatures.SrpSunObject
{
    // It becomes the current sun only when its start-up component is enabled, so the first update waits for the first frame.
    protected override void OnCreate() => meshFilter = GetComponent<MeshFilter>();
}
