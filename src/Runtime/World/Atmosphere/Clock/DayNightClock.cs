namespace SrpEngine;

/// <summary>What the two day/night clocks share: the time, and the curves that give the light and the fog for each moment of the day.</summary>
[ScriptType("SrpEngine.DayNightClock")]
public abstract class DayNightClock : Behaviour
{
    /// <summary>The clock runs by itself; while it doesn't, <see cref="dayNightProg"/> sets the time.</summary>
    [ScriptMember] public bool isUpdate = true;

    /// <summary>The time is applied to the scene.</summary>
    [ScriptMember] public bool isFeatureUpdate = true;

    /// <summary>The time of day from 0 to 1.</summary>
    [ScriptMember] public float dayNightProg;

    /// <summary>Clock seconds per second.</summary>
    [ScriptMember] public float dayNightTimeSpeed = 10f;

    /// <summary>The time of day in clock seconds.</summary>
    [ScriptMember] public float dayNightTime;

    /// <summary>The length of a day in clock seconds.</summary>
    [ScriptMember] public float timeLength = 1800f;

    [ScriptMember] public Light? sunLight;

    /// <summary>The sun's elevation as a fraction of 180 degrees. It wraps at 1, so the same light can cross the night sky as the moon.</summary>
    [ScriptMember] public AnimationCurve? mainLightAngle = AnimationCurve.Linear(0f, 0f, 1f, 1f);

    /// <summary>The sun's heading in degrees.</summary>
    [ScriptMember] public float mainLightAngleY = -224.792f;

    [ScriptMember] public Gradient? mainLightColor;

    /// <summary>The strength of the sun's shadows.</summary>
    [ScriptMember] public AnimationCurve? mainLightStrength = AnimationCurve.Linear(0f, 0f, 1f, 1f);

    [ScriptMember] public AnimationCurve? mainLightIntensity = AnimationCurve.Linear(0f, 0f, 1f, 1f);

    /// <summary>The colour of the distance fog.</summary>
    [ScriptMember] public Gradient? nfFog;

    [ScriptMember] public Gradient? heightFogNear;
    [ScriptMember] public Gradient? heightFogFar;
    [ScriptMember] public Gradient? grassColor;
    [ScriptMember] public Gradient? skyColor;

    /// <summary>Maps the position between two lightmaps to their blend factor.</summary>
    [ScriptMember] public AnimationCurve? lightmapLerp = AnimationCurve.Linear(0f, 0f, 1f, 1f);

    /// <summary>The number of lightmaps in the atlas: 2 or 4. Any other turns the blend off.</summary>
    [ScriptMember] public int dayNightTexCount = 2;

    private double roundedOff;
    private IFeature? dayNightFeature;

    /// <summary>The light of its time of day.</summary>
    internal OverrideSet SunLight { get; } = new();

    /// <summary>The shader globals of its time of day.</summary>
    internal OverrideSet Globals { get; } = new();

    internal Override<Color> FogColor { get; } = new(SceneEnvironment.FogColorState);

    internal bool TurnsSun { get; set; }

    /// <summary>The last frame in which the feature has applied the clock. A quality level may leave the feature out.</summary>
    internal long AppliedFrame { get; set; } = -1;

    /// <summary>The time as a fraction of the day; a day without length stays at its start.</summary>
    internal float Progress => timeLength == 0f ? 0f : dayNightTime / timeLength;

    /// <summary>A time's remainder in the day, with the sign that it had.</summary>
    internal float Wrap(float time) => timeLength == 0f || !float.IsFinite(time) ? 0f : time % timeLength;

    private protected abstract IFeature CreateFeature();

    protected override void OnEnable()
    {
        dayNightFeature = CreateFeature();
        Features.Instance.AddFeature(dayNightFeature, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
    }

    protected override void OnDisable()
    {
        FogColor.Restore();
        SunLight.Leave();
        AppliedFrame = -1;
        if (dayNightFeature is null)
            return;
        Features.Instance.RemoveFeature(dayNightFeature);
        if (dayNightFeature is EngineObject asset)
            DestroyNow(asset);
        dayNightFeature = null;
    }

    // One that is only switched off leaves its globals too, from which scripts or another clock go on.
    protected override void OnFreed() => Globals.Clear();

    protected override void OnFrame()
    {
        if (isUpdate)
        {
            // Late on a real day a float can't hold the time of a short frame.
            var time = dayNightTime + (roundedOff + (double)Time.DeltaTime * dayNightTimeSpeed);
            dayNightTime = (float)time;
            roundedOff = time - dayNightTime;
            dayNightProg = Progress;
        }
        else
        {
            dayNightTime = dayNightProg * timeLength;
        }
    }

    // The camera takes in the lights before the clock's feature runs. After a jump it would draw a frame in the light of the old hour. Scripts
    // that set the sun in each frame are seen all the same.
    protected override void OnLateFrame()
    {
        SunLight.Renew();
        Globals.Renew();
        FogColor.Renew();
        if (!isFeatureUpdate || AppliedFrame < Time.FrameCount - 1)
            return;
        dayNightTime = Wrap(dayNightTime);
        if (sunLight != null)
            DayNightLighting.ApplyToSun(this, sunLight, isEarly: true);
    }
}
