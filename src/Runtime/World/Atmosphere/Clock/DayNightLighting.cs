using System.Numerics;
using SRPWeatherSystem;

namespace SrpEngine;

/// <summary>Applies a clock's time of day to the sun, the fog and the shader globals. A missing light, curve or gradient is skipped.</summary>
internal static class DayNightLighting
{
    /// <summary>Makes a shader follow the clock.</summary>
    public const string Keyword = "DAYNIGHT_ON";

    private static long fogFrame = -1;

    /// <summary>A clock has set the fog colour that this frame's opaque objects are drawn with.</summary>
    public static bool HasSetFogThisFrame => fogFrame == Time.FrameCount;

    public static void Apply(DayNightClock clock, bool turnsSun, Gradient? sunColor)
    {
        // A clock that was disabled during rendering stays registered until the frame ends.
        if (clock == null || !clock.Enabled || !clock.isFeatureUpdate)
            return;
        clock.dayNightTime = clock.Wrap(clock.dayNightTime);
        var progress = clock.Progress;
        // Another clock may have run while this one was disabled; what that has left goes below.
        if (clock.AppliedFrame < 0)
            clock.Globals.Clear();
        (clock.TurnsSun, clock.AppliedFrame) = (turnsSun, Time.FrameCount);
        if (clock.sunLight != null)
            ApplyToSun(clock, clock.sunLight);
        if (clock.nfFog is not null)
        {
            clock.FogColor.Set(clock.nfFog.Evaluate(progress));
            fogFrame = Time.FrameCount;
        }

        var (offsets, position) = LightmapStep(clock.dayNightTexCount, progress);
        var overrides = clock.Globals;
        overrides.SetGlobalFloat(WeatherShaderID.DayNightTimeID, clock.lightmapLerp.At(position % 1f));
        SetColor(WeatherShaderID.DayNightColorID, clock.skyColor);
        SetColor(WeatherShaderID.DayNightGrassColorID, clock.grassColor);
        SetColor(WeatherShaderID.DayNightHeightFogNearID, clock.heightFogNear);
        SetColor(WeatherShaderID.DayNightHeightFogFarID, clock.heightFogFar);
        SetColor(WeatherShaderID.SunColorID, sunColor);
        overrides.SetGlobalVector(WeatherShaderID.DayNightLightmapUVsID, offsets);

        void SetColor(int id, Gradient? gradient)
        {
            if (gradient is not null)
                overrides.SetGlobalColor(id, gradient.Evaluate(progress));
        }
    }

    /// <summary>The rotation of a sun whose elevation is a fraction of 180 degrees.</summary>
    public static Quaternion SunRotation(float elevation, float heading) => Rotations.Euler(elevation % 1f * 180f, heading, 0f);

    public static void ApplyToSun(DayNightClock clock, Light sun, bool isEarly = false)
    {
        var progress = clock.Progress;
        if (clock.TurnsSun && clock.mainLightAngle is not null)
            clock.SunLight.Set(Transform.LocalRotationState, sun.Transform, sun.Transform.ToLocal(SunRotation(clock.mainLightAngle.Evaluate(progress), clock.mainLightAngleY)), isEarly);
        if (clock.mainLightColor is not null)
            clock.SunLight.Set(Light.ColorState, sun, clock.mainLightColor.Evaluate(progress), isEarly);
        if (clock.mainLightStrength is not null)
            clock.SunLight.Set(Light.ShadowStrengthState, sun, clock.mainLightStrength.Evaluate(progress), isEarly);
        if (clock.mainLightIntensity is not null)
            clock.SunLight.Set(Light.IntensityState, sun, clock.mainLightIntensity.Evaluate(progress), isEarly);
    }

    /// <summary>The atlas offsets of the current and the next lightmap, and the day's position counted in lightmaps.</summary>
    private static (Vector4 Offsets, float Position) LightmapStep(int lightmapCount, float progress)
    {
        switch (lightmapCount)
        {
            case 2:
                return (new Vector4(0f, 0f, 0.5f, 0f), progress);
            case 4:
                var position = 4f * progress;
                var current = Maths.ToInt(MathF.Floor(position));
                var next = (current + 1) % 4;
                return (new Vector4(current % 2, current / 2, next % 2, next / 2) * 0.5f, position);
            default:
                return (Vector4.Zero, 0f);
        }
    }
}
