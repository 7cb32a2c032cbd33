namespace SRPWeatherSystem;

/// <summary>Where the camera is in a weather area: outside, in its outer ring, in its inner ring, or in its core.</summary>
public enum AreaGradientType { None = 0, WeatherToGradient = 1, GradientToLoop = 2, Loop = 3 }
