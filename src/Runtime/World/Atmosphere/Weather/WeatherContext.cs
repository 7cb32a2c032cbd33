namespace SRPWeatherSystem;

/// <summary>How far the day, the weather and their cross-fades are in this frame, each from 0 to 1.</summary>
public sealed class WeatherContext
{
    public AreaGradientType areaType;
    public WeatherInfo areaWeather;
    public WeatherInfo lastAreaWeather;
    public float dayProg;
    public float weatherProg;
    public float gradientProg;
    public float lastWeatherProg;
    public bool needGradient;

    // The same for the blend in an area's outer ring.
    public float sWeatherProg;
    public float sGradientProg;

    public WeatherSpecialArea? weatherSpecialArea;
}
