using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

// The values of a frame: the current weather, faded in from what was shown before it, and over it the areas around the camera.
public sealed partial class WeatherSystem
{
    private WeatherValues fadeStart;
    private WeatherValues outsideAreas;
    private WeatherValues shown;

    private (float Light, Color Fog) scene = (1f, SceneEnvironment.FogColor);

    public float weatherSystemTime { get; private set; }
    public float mainLightAngle { get; private set; }
    public bool EnableSunShaft => sunShaftIntensity > 0f && shown.weatherType != WeatherType.rainStorm;
    public bool EnableNight { get; private set; }
    public bool EnableRain => shown.hasRain;
    public bool EnableRainStorm => shown.hasStorm;

    /// <summary>No type of weather switches snow on.</summary>
    public bool EnableSnow => false;

    /// <summary>How far the cloud textures have drifted, from 0 to below 1 tile.</summary>
    public Vector4 cloudDrift { get; private set; }

    /// <summary>Fades the sun shafts out as rain or a storm comes up, which ends <see cref="EnableSunShaft"/> earlier.</summary>
    public float sunShaftIntensity => EnableNight ? 0f : shown.fairness;

    public Color skyColor => shown.skyColor;
    public Color cloudColor => shown.cloudColor;
    public Color cloudBottomColor => shown.cloudBottomColor;
    public Color stormColor => shown.stormColor;
    public float stormIntensity => shown.stormIntensity;
    public Color sunColor { get; private set; }
    public float mainLightIntensity => shown.mainLightIntensity ?? scene.Light;
    public float cloudSpeed => shown.cloudSpeed;
    public float cloudThickness => shown.cloudThickness;
    public float starIntensity => shown.starIntensity;

    /// <summary>0 in rain, through which no star shines.</summary>
    public float starVisibility => shown.fairness;

    public Color fogColor => shown.fogColor ?? scene.Fog;
    public bool mainLightAngleMove => weatherConfig.mainLightAngleMove && weatherConfig.mainLightAngle is { Length: > 0 };
    public float mainLightAngleY => weatherConfig.mainLightAngleY;

    /// <summary>Tells what light and fog the scene has without the weather, which may leave them alone.</summary>
    internal void SetScene(float lightIntensity, Color fogColor) => scene = (lightIntensity, fogColor);

    private static WeatherValues Read(in WeatherInfo weather, float progress, float fade, in WeatherValues otherwise)
    {
        var hasStorm = weather.weatherType == WeatherType.rainStorm;
        var hasRain = hasStorm || weather.weatherType == WeatherType.rain;
        return new WeatherValues
        {
            weatherType = weather.weatherType,
            skyColor = weather.skyColorGradient?.Evaluate(progress) ?? otherwise.skyColor,
            cloudColor = weather.cloudColor?.Evaluate(progress) ?? otherwise.cloudColor,
            cloudBottomColor = weather.cloudBottomColor?.Evaluate(progress) ?? otherwise.cloudBottomColor,
            cloudThickness = weather.cloudThickness.ValueAt(progress) ?? otherwise.cloudThickness,
            cloudSpeed = weather.cloudSpeed.ValueAt(progress) ?? otherwise.cloudSpeed,
            starIntensity = otherwise.starIntensity,
            mainLightIntensity = weather.forceMainLightIntensity ? weather.mainLightIntensity.ValueAt(fade) ?? otherwise.mainLightIntensity : otherwise.mainLightIntensity,
            fogColor = weather.forceFog ? weather.fogColor?.Evaluate(fade) ?? otherwise.fogColor : otherwise.fogColor,
            fairness = hasRain ? 0f : 1f,
            hasRain = hasRain,
            rainColor = weather.rainColor,
            rainSpeed = weather.rainSpeed,
            rainIntensity = weather.rainIntensity,
            rainTexScale = weather.rainTexScale,
            rainDepth = weather.rainDepth,
            hasStorm = hasStorm,
            stormColor = weather.stormColor,
            stormIntensity = weather.stormIntensity,
        };
    }

    /// <summary>What the configuration gives where a weather leaves something out.</summary>
    private WeatherValues ReadDefaults() => new()
    {
        skyColor = Color.White,
        cloudColor = Color.White,
        cloudBottomColor = Color.White,
        cloudThickness = weatherConfig.cloudThicknessParams.Z,
        cloudSpeed = 1f,
        starIntensity = weatherConfig.starIntensity,
        mainLightIntensity = weatherConfig.mainLightIntensity.ValueAt(weatherContext.dayProg),
        fogColor = weatherConfig.fogColor?.Evaluate(1f),
    };

    private void UpdateOutputs(Vector3 cameraPosition)
    {
        var state = weatherContext;
        sunColor = weatherConfig.sunColor.At(state.dayProg);
        EnableNight = weatherConfig.dayNight.ValueAt(state.dayProg) <= 0f;
        if (mainLightAngleMove)
            mainLightAngle = weatherConfig.mainLightAngle.At(state.dayProg);

        var defaults = ReadDefaults();
        defaults.mainLightIntensity = curWeather.mainLightIntensity.ValueAt(state.dayProg) ?? defaults.mainLightIntensity;
        outsideAreas = WeatherValues.Lerp(fadeStart, Read(curWeather, state.weatherProg, state.gradientProg, defaults), state.gradientProg, scene);
        shown = AddAreas(outsideAreas, cameraPosition);
    }
}
