namespace SRPWeatherSystem;

/// <summary>The handler of rain, which has no state.</summary>
public sealed class WeatherRain : IWeather;
