using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

// The values of a frame: the shown weather, faded in from the previous one and blended towards an area's.
public sealed partial class WeatherSystem
{
    public float weatherSystemTime { get; private set; }
    public float mainLightAngle { get; private set; }
    public bool EnableSunShaft { get; private set; }
    public bool EnableNight { get; private set; }
    public bool EnableRain { get; private set; }
    public bool EnableRainStorm { get; private set; }

    /// <summary>No type of weather switches snow on.</summary>
    public bool EnableSnow => false;

    public Color skyColor { get; private set; }
    public Color cloudColor { get; private set; }
    public Color cloudBottomColor { get; private set; }
    public Color stormColor { get; private set; }
    public float stormIntensity { get; private set; }
    public Color sunColor { get; private set; }
    public float mainLightIntensity { get; private set; }
    public float cloudSpeed { get; private set; }
    public float cloudThickness { get; private set; }
    public float starIntensity { get; private set; }
    public Color fogColor { get; private set; }
    public bool mainLightAngleMove => weatherConfig.mainLightAngleMove;
    public float mainLightAngleY => weatherConfig.mainLightAngleY;

    private void UpdateOutputs()
    {
        var state = weatherContext;
        sunColor = weatherConfig.sunColor.At(state.dayProg);
        mainLightIntensity = curWeather.mainLightIntensity.At(state.dayProg);
        starIntensity = weatherConfig.starIntensity;
        if (mainLightAngleMove)
            mainLightAngle = weatherConfig.mainLightAngle.At(state.dayProg);

        var showsArea = state.areaType is AreaGradientType.GradientToLoop or AreaGradientType.Loop;
        Show(showsArea ? state.areaWeather : curWeather);
        if (state.needGradient && (state.areaType != AreaGradientType.None || weatherPassTime <= curWeather.gradientTime))
            FadeFrom(showsArea ? state.lastAreaWeather : lastWeather, Maths.Clamp01(state.gradientProg));
        if (state.areaType == AreaGradientType.WeatherToGradient)
            BlendTowardsArea(state.areaWeather, Maths.Clamp01(state.sGradientProg));
    }

    private void Show(in WeatherInfo weather)
    {
        var progress = weatherContext.weatherProg;
        skyColor = weather.skyColorGradient.At(progress);
        cloudThickness = weather.cloudThickness.At(progress);
        cloudSpeed = weather.cloudSpeed.At(progress);
        cloudColor = weather.cloudColor.At(progress);
        cloudBottomColor = weather.cloudBottomColor.At(progress);
        rainIntensity = weather.rainIntensity;
        rainSpeed = weather.rainSpeed;
        if (weather.forceMainLightIntensity)
            mainLightIntensity = weather.mainLightIntensity.At(weatherContext.gradientProg);
        fogColor = FogOf(weather, weatherContext.gradientProg);
        SwitchEffects(weather);
    }

    private Color FogOf(in WeatherInfo weather, float progress) => weather.forceFog ? weather.fogColor.At(progress) : weatherConfig.fogColor.At(1f);

    /// <summary>Sets what changes without a fade.</summary>
    private void SwitchEffects(in WeatherInfo weather)
    {
        stormColor = weather.stormColor;
        stormIntensity = weather.stormIntensity;
        rainDepth = weather.rainDepth;
        rainTexScale = weather.rainTexScale;
        rainColor = weather.rainColor;
        EnableNight = weatherConfig.dayNight.At(weatherContext.dayProg) <= 0f;
        EnableRainStorm = weather.weatherType == WeatherType.rainStorm;
        EnableRain = EnableRainStorm || weather.weatherType == WeatherType.rain;
        EnableSunShaft = !EnableNight && !EnableRainStorm && !(EnableRain && weatherPassTime > weather.gradientTime);
    }

    private void FadeFrom(in WeatherInfo previous, float fade)
    {
        var end = weatherContext.lastWeatherProg;
        var startIntensity = previous.forceMainLightIntensity ? previous.mainLightIntensity.At(end) : weatherConfig.mainLightIntensity.At(weatherContext.dayProg);
        Mix(previous, end, 1f - fade);
        stormIntensity = Maths.Lerp(previous.stormIntensity, stormIntensity, fade);
        mainLightIntensity = Maths.Lerp(startIntensity, mainLightIntensity, fade);
        fogColor = Color.Lerp(FogOf(previous, end), fogColor, fade);
    }

    private void BlendTowardsArea(in WeatherInfo weather, float weight)
    {
        SwitchEffects(weather);
        Mix(weather, weatherContext.sWeatherProg, weight);
        if (weather.forceMainLightIntensity)
            mainLightIntensity = Maths.Lerp(mainLightIntensity, weather.mainLightIntensity.At(weight), weight);
        if (weather.forceFog)
            fogColor = Color.Lerp(fogColor, weather.fogColor.At(weight), weight);
    }

    private void Mix(in WeatherInfo other, float progress, float weight)
    {
        skyColor = Color.Lerp(skyColor, other.skyColorGradient.At(progress), weight);
        cloudThickness = Maths.Lerp(cloudThickness, other.cloudThickness.At(progress), weight);
        cloudSpeed = Maths.Lerp(cloudSpeed, other.cloudSpeed.At(progress), weight);
        cloudColor = Color.Lerp(cloudColor, other.cloudColor.At(progress), weight);
        cloudBottomColor = Color.Lerp(cloudBottomColor, other.cloudBottomColor.At(progress), weight);
        starIntensity = Maths.Lerp(starIntensity, other.starIntensity.At(progress), weight);
        rainIntensity = Vector4.Lerp(rainIntensity, other.rainIntensity, weight);
        rainSpeed = Vector4.Lerp(rainSpeed, other.rainSpeed, weight);
    }
}
