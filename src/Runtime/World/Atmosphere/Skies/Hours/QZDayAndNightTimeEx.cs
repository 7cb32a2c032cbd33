/*
 * Reads the hour and the 0-to-1 time of day from the profile and turns them into light, sky,
 * cloud, star, moon and ambient values. OnEnable and OnFrame both go through Apply, which hands
 * the cloud material to ApplyToClouds and then finishes with ApplyToEnvironment. Light, scene and
 * global shader values go through the override fields, which OnDisable clears, while material
 * values are written straight to the materials and stay there. The clock is not advanced here:
 * other code has to move the profile's hour and time. Apply also writes the sun's and the moon's
 * angles back into the profile.
 */
using System.Numerics;
using SrpEngine;

/// <summary>Applies the hour of a profile to the sun, the moon, the ambient light, the fog and the materials of sky, clouds and stars.</summary>
[ScriptType]
public sealed class QZDayAndNightTimeEx : Behaviour
{
    private const string Keyword = "_EnabledDayNight";
    /// <summary>
    /// Share of the light's intensity that the clouds receive: a curve value of 0.5 times a
    /// LightningLightIntensity of 2 gives the light 1 and the clouds 0.3.
    /// </summary>
    private const float CloudLightFraction = 0.3f;

    private static readonly int LightningId = Shader.Id("_uLightning");
    private static readonly int CloudBottomId = Shader.Id("_uCloudsAmbientColorBottom");
    private static readonly int BottomLerpId = Shader.Id("_uColorBottomLerpMultip");
    private static readonly int CloudTopId = Shader.Id("_uCloudsAmbientColorTop");
    private static readonly int LightningColorId = Shader.Id("_uLightningColor");
    private static readonly int TopLerpId = Shader.Id("_uColorTopLerpMultip");
    private static readonly int CloudsColorId = Shader.Id("_uCloudsColor");
    private static readonly int SunColorId = Shader.Id("_uSunColor");
    private static readonly int AttenuationId = Shader.Id("_uAttenuation");
    private static readonly int MoonColorId = Shader.Id("_uMoonColor");
    private static readonly int MoonAttenuationId = Shader.Id("_uMoonAttenuation");
    private static readonly int MoonDirectionId = Shader.Id("_uMoonDir");
    private static readonly int SkyBackId = Shader.Id("_skyBackIntensity");
    private static readonly int AtmosphereId = Shader.Id("_atmoSphericIntensity");
    private static readonly int AmbientIntensityId = Shader.Id("_AmbientIntensity");
    private static readonly int AmbientSkyId = Shader.Id("_AmbientSkyColor");
    private static readonly int AmbientGroundId = Shader.Id("_AmbientGroundColor");
    private static readonly int AmbientEquatorId = Shader.Id("_AmbientEquatorColor");

    public Light? sunLight;
    public Material? atmoSphericSkyBoxMat;
    public Material? cloudMaterial;
    public Material? starsMaterial;
    public GameObject? moonObj;
    [ScriptMember] public QZDayNightTimeExProfile? qZDayNightTimeExProfile;

    /// <summary>
    /// Holds the light, scene and global shader values together, so that one Clear in OnDisable
    /// withdraws them.
    /// </summary>
    private readonly OverrideSet overrides = new();
    private readonly Override<string, bool> keyword = new(Shader.KeywordState);

    protected override void OnEnable()
    {
        // Set before Apply and regardless of the profile, so the keyword is on even while Apply
        // has nothing to read.
        keyword.Set(Keyword, true);
        // Enabled late in a frame, the keyword would select an ambient light that is still black.
        Apply();
    }

    protected override void OnDisable()
    {
        // Only overridden values are withdrawn here; the sky, cloud and star materials keep what
        // the last Apply wrote.
        keyword.Clear();
        overrides.Clear();
    }

    protected override void OnFrame() => Apply();

    private void Apply()
    {
        var profile = qZDayNightTimeExProfile;
        // Without a profile nothing is written, so overrides from an earlier frame stay in force
        // until OnDisable.
        if (profile == null)
            return;
        // The two scales must not be mixed: a default ramp read at noon's hour 12 gives 0.5, but
        // read at noon's time 0.5 it would give only about 0.02.
        var (hour, time) = (profile.hours, profile.m_TimeFloat);
        if (sunLight != null)
        {
            // Only X is replaced; Y and Z stay as set in the profile. With the defaults, hour 6
            // gives 0 degrees, hour 12 gives (12 - 6) * 30 * 0.5 = 90, and hour 0 gives -90.
            profile.lightDegree.X = SkyHours.Turn(hour - profile.initialHour, profile.degreesPerHour);
            overrides.Set(Light.ColorState, sunLight, profile.lightColor.At(time));
        }
        // The sun light's intensity is also set in this call, so without a cloud material the
        // light keeps its own.
        if (cloudMaterial != null)
            ApplyToClouds(cloudMaterial, profile, hour, time);
        if (atmoSphericSkyBoxMat != null)
        {
            atmoSphericSkyBoxMat.SetFloat(SkyBackId, profile.skyBackCurve.At(hour) * profile.skyBackMultipler);
            atmoSphericSkyBoxMat.SetFloat(AtmosphereId, profile.atmoSphericCurve.At(hour) * profile.atmoSphericMultipler);
            atmoSphericSkyBoxMat.SetColor(SkyHours.ColorId, profile.SkyColor.At(time));
        }
        starsMaterial.OrNull()?.SetColor(SkyHours.ColorId, profile.StarLightColor.At(time));
        if (moonObj != null)
        {
            // Taking off half a day sets the moon back by 180 degrees at the default 30 degrees
            // per hour. With a moonInitialHour of 18, hour 18 gives -180 and hour 0 gives -450 %
            // 360 = -90.
            profile.moonDegree.X = SkyHours.Turn(hour - profile.moonInitialHour - SkyHours.Day / 2f, profile.degreesPerHour);
            moonObj.Transform.Rotation = Rotations.Euler(profile.moonDegree);
        }
        // Read after the rotation above, so shaders get this frame's direction. Without a moon a
        // zero vector replaces the direction, so that no earlier one lingers.
        overrides.SetGlobalVector(MoonDirectionId, moonObj != null ? new Vector4(moonObj.Transform.Forward, 0f) : Vector4.Zero);
        ApplyToEnvironment(profile, hour, time);
    }

    private void ApplyToEnvironment(QZDayNightTimeExProfile profile, float hour, float time)
    {
        // The three scene colours are touched in Trilight mode only; the fog and the shader
        // globals below are set in the other modes too.
        if (SceneEnvironment.AmbientMode == AmbientMode.Trilight)
        {
            Override(SceneEnvironment.AmbientSkyState, profile.ambientSkyColor);
            Override(SceneEnvironment.AmbientEquatorState, profile.ambientEquatorColor);
            Override(SceneEnvironment.AmbientGroundState, profile.ambientGroundColor);
        }
        Override(SceneEnvironment.FogColorState, profile.fogColor);
        overrides.SetGlobalFloat(AmbientIntensityId, profile.ambientIntensityCurve.At(hour));
        overrides.SetGlobalColor(AmbientSkyId, profile.skyColor.At(time));
        overrides.SetGlobalColor(AmbientGroundId, profile.groundColor.At(time));
        overrides.SetGlobalColor(AmbientEquatorId, profile.equatorColor.At(time));

        // A missing gradient leaves the scene's colour alone. One removed while running leaves its
        // last override in place until OnDisable.
        void Override(Overridable<Color> state, Gradient? colors)
        {
            if (colors is not null)
                overrides.Set(state, colors.Evaluate(time));
        }
    }

    private void ApplyToClouds(Material clouds, QZDayNightTimeExProfile profile, float hour, float time)
    {
        // Computed once for both users, so the light and the clouds brighten and fade together.
        var intensity = profile.lightningCurve.At(hour) * profile.LightningLightIntensity;
        if (sunLight != null)
            overrides.Set(Light.IntensityState, sunLight, intensity);
        clouds.SetFloat(LightningId, intensity * CloudLightFraction);
        clouds.SetColor(CloudBottomId, profile.CloudBottomColor.At(time));
        // This factor and ColorTopLerpMultip are passed on unchanged by the hour; the other values
        // here are sampled from a curve or gradient.
        clouds.SetFloat(BottomLerpId, profile.ColorBottomLerpMultip);
        clouds.SetColor(CloudTopId, profile.CloudTopColor.At(time));
        clouds.SetColor(LightningColorId, profile.LightningColor.At(time));
        clouds.SetFloat(TopLerpId, profile.ColorTopLerpMultip);
        clouds.SetColor(CloudsColorId, profile.CloudsColor.At(time));
        clouds.SetColor(SunColorId, profile.SunColor.At(time));
        clouds.SetFloat(AttenuationId, profile.sunAttenuationCurve.At(hour) * profile.SunAttenuationMultipler);
        clouds.SetColor(MoonColorId, profile.MoonColor.At(time));
        clouds.SetFloat(MoonAttenuationId, profile.moonAttenuationCurve.At(hour) * profile.moonAttenuationMultipler);
    }
}
