using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

// The values of a frame: the current weather, faded in from what was shown before it, and over it the areas around the camera.
public sealed partial class WeatherSystem
{
    private WeatherValues fadeStart;

    // The light that a fade starts from goes on with the day: it is that of the last weather, and so much more if that was still fading in.
    private WeatherInfo lastWeather;
    private float lastLightOffset;
    private WeatherValues outsideAreas;
    private WeatherValues shown;

    private Vector3 cameraPosition;

    private (float Light, Color Fog) scene = (1f, SceneEnvironment.FogColor);

    // It has run in a frame.
    private bool hasOutputs;

    public float weatherSystemTime => (float)systemTime;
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
            stormIntensity = hasStorm ? weather.stormIntensity : 0f,
        };
    }

    /// <summary>A weather outside the areas. The configuration gives what it leaves out.</summary>
    private WeatherValues Read(in WeatherInfo weather, float progress, float fade) => Read(weather, progress, fade, new WeatherValues
    {
        skyColor = Color.White,
        cloudColor = Color.White,
        cloudBottomColor = Color.White,
        cloudThickness = weatherConfig.cloudThicknessParams.Z,
        cloudSpeed = 1f,
        starIntensity = weatherConfig.starIntensity,
        mainLightIntensity = ReadLight(weather, fade),
        fogColor = weatherConfig.fogColor?.Evaluate(1f),
    });

    private float? ReadLight(in WeatherInfo weather, float fade) =>
        weather.mainLightIntensity.ValueAt(weather.forceMainLightIntensity ? fade : weatherContext.dayProg)
        ?? weatherConfig.mainLightIntensity.ValueAt(weatherContext.dayProg);

    private void StartFade()
    {
        fadeStart = outsideAreas;
        lastWeather = curWeather;
        lastLightOffset = (outsideAreas.mainLightIntensity ?? scene.Light) - (ReadLight(lastWeather, 1f) ?? scene.Light);
    }

    private void UpdateOutputs()
    {
        var state = weatherContext;
        state.dayProg = Fraction(dayPassTime, weatherConfig.dayLength);
        state.weatherProg = Fraction(weatherPassTime, curWeather.timeLength);
        state.gradientProg = MathF.Min(Fraction(weatherPassTime, curWeather.gradientTime), 1f);
        sunColor = weatherConfig.sunColor.At(state.dayProg);
        EnableNight = weatherConfig.dayNight.ValueAt(state.dayProg) <= 0f;
        if (mainLightAngleMove)
            mainLightAngle = weatherConfig.mainLightAngle.At(state.dayProg);

        var lastLight = ReadLight(lastWeather, 1f);
        fadeStart.mainLightIntensity = lastLight is null && lastLightOffset == 0f ? null : MathF.Max((lastLight ?? scene.Light) + lastLightOffset, 0f);
        outsideAreas = WeatherValues.Lerp(fadeStart, Read(curWeather, state.weatherProg, state.gradientProg), state.gradientProg, scene);
        shown = AddAreas(outsideAreas);
        hasOutputs = true;
    }
}
