namespace SRPWeatherSystem;

/// <summary>The handler of sunny weather, which has no state.</summary>
public sealed class WeatherSunny : IWeather;
