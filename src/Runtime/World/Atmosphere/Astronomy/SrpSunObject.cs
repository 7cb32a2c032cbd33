using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>The sun's body: a sphere that a day cycle profile turns and places, and that the <see cref="Sun"/> feature draws.</summary>
public class SrpSunObject : SrpCelestialObject
{
    private const float SecondsPerHour = 3600f;

    private Mesh? ownMesh;

    /// <summary>Turns the compass about the vertical axis; at 0, south is +z.</summary>
    public float RotateYDegrees;

    public Material? material;
    public SrpDayNightCycleProfile? dayNightProfile;

    /// <summary>Whether <see cref="hour"/> sets the profile's clock, which then turns the body.</summary>
    public bool Auto = true;

    public float hour = 12f;

    /// <summary>The light that colours the disc; null stands for the one on this object.</summary>
    public Light? light;

    public Color TintColor = Color.White;
    public float TintIntensity = 1f;
    public Vector3 sunOffetControl;

    public MeshFilter? meshFilter { get; set; }

    /// <summary>The profile's time of day, in seconds; 0 without a profile.</summary>
    public float TimeOfDay
    {
        get => dayNightProfile != null ? dayNightProfile.TimeOfDay : 0f;
        set
        {
            dayNightProfile.OrNull()?.TimeOfDay = value;
        }
    }

    public void OnUpdate()
    {
        if (meshFilter == null)
            meshFilter = GameObject.GetOrAddComponent<MeshFilter>();
        if (meshFilter.SharedMesh == null)
            meshFilter.SharedMesh = ownMesh = SrpCreateMesh.Create("Sun", 1, UVMode.Sphere);
        if (light == null)
            light = GetComponent<Light>();
        if (dayNightProfile == null)
            return;
        if (Auto)
        {
            // The hour stands still, and with it the date.
            TimeOfDay = (hour - SkyHours.Day * MathF.Floor(hour / SkyHours.Day)) * SecondsPerHour;
            dayNightProfile.UpdateFromProfile(updateTimeOfDay: false);
        }
        if (Camera.Main != null)
            dayNightProfile.SetSkySphereScalesAndPositions(Camera.Main, sunOffetControl);
    }

    protected override void OnCreate() => OnUpdate();

    protected override void OnFrame() => OnUpdate();

    protected override void OnDestroy() => Destroy(ownMesh);
}
