using System.Numerics;

/// <summary>The look of sky, clouds and ambient light by the hour. Curves are read at <see cref="hours"/>, gradients at <see cref="m_TimeFloat"/>.</summary>
[ScriptType]
public sealed class QZDayNightTimeExProfile : DataAsset
{
    /// <summary>The hour of sunrise.</summary>
    public float initialHour = 6f;
    public float moonInitialHour = 18f;
    [ScriptMember] public float hours;

    /// <summary>The day from 0 to 1; whoever sets <see cref="hours"/> sets this too.</summary>
    [ScriptMember] public float m_TimeFloat;

    /// <summary>The sky turns by half of this in an hour.</summary>
    public float degreesPerHour = 30f;
    public Gradient? lightColor;
    public AnimationCurve? lightningCurve = SkyHours.Ramp();
    public float LightningLightIntensity = 1f;
    public Vector3 lightDegree;
    public Vector3 moonDegree;
    public Gradient? SkyColor;
    public AnimationCurve? skyBackCurve = SkyHours.Ramp();
    public float skyBackMultipler = 1f;
    public AnimationCurve? atmoSphericCurve = SkyHours.Ramp();
    public float atmoSphericMultipler = 1f;
    public Gradient? CloudBottomColor;
    public float ColorBottomLerpMultip = 3f;
    public Gradient? CloudTopColor;
    public Gradient? LightningColor;
    public float ColorTopLerpMultip = 10f;
    public Gradient? CloudsColor;
    public Gradient? SunColor;
    public AnimationCurve? sunAttenuationCurve = SkyHours.Ramp();
    public float SunAttenuationMultipler = 1f;
    public Gradient? MoonColor;
    public AnimationCurve? moonAttenuationCurve = SkyHours.Ramp();
    public float moonAttenuationMultipler = 1f;
    public Gradient? StarLightColor;

    // The ambient light of shaders under the keyword "_EnabledDayNight". The two sky colours differ only in case, which data files ignore.
    public AnimationCurve? ambientIntensityCurve = SkyHours.Ramp();
    [Saved("globalSkyColor")] public Gradient? skyColor;
    public Gradient? groundColor;
    public Gradient? equatorColor;

    // The scene's own three-colour ambient light.
    public Gradient? ambientSkyColor;
    public Gradient? ambientEquatorColor;
    public Gradient? ambientGroundColor;
    public Gradient? fogColor;
}
