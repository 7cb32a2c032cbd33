namespace SRPWeatherSystem;

/// <summary>Marks the object that groups a scene's weather areas.</summary>
public sealed class WeatherSpecialAreaContainer : Component;
