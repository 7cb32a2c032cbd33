using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>Helpers for code that builds weather configurations.</summary>
public static class WeatherUtil
{
    public static Vector3 GetPlayerPos() => Camera.Main.OrNull()?.Transform.Position ?? Vector3.Zero;

    public static WeatherInfo CreateSunnyWeatherInfo() => new()
    {
        rainColor = Color.White,
        rainSpeed = new Vector4(0.6f, 1f, 0.32f, 1f),
        rainTexScale = new Vector4(4f, 1f, 5f, 1f),
        rainDepth = new Vector4(0.4f, 0.2f, 0.9f, 1f),
        stormColor = Color.White,
        timeLength = 15f,
        gradientTime = 2f,
    };

    public static WeatherConfig CeateWeatherConfig()
    {
        var config = DataAsset.Create<WeatherConfig>();
        config.weatherInfos = [];
        config.weatherQueues = [];
        return config;
    }

    public static T[] Insert<T>(T[] array, int index, T element) => [.. array[..index], element, .. array[index..]];

    public static T[] RemoveAt<T>(T[] array, int index) => [.. array[..index], .. array[(index + 1)..]];
}
