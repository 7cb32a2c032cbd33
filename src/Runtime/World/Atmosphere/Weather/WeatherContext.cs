namespace SRPWeatherSystem;

/// <summary>How far the day, the weather and its cross-fade are in this frame, each from 0 to 1.</summary>
public sealed class WeatherContext
{
    public float dayProg;
    public float weatherProg;
    public float gradientProg;
}
