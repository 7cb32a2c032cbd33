namespace SRPWeatherSystem;

/// <summary>The kinds of weather. Snow and blizzard have colours and clouds, but no effect of their own.</summary>
public enum WeatherType { sunny = 0, rain = 1, rainStorm = 2, snow = 3, Blizzard = 4 }
