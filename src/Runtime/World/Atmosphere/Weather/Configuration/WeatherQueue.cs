namespace SRPWeatherSystem;

/// <summary>A cycle of weathers: their ids in the order in which they play.</summary>
[Saved]
public struct WeatherQueue
{
    public int[]? weatherQueueID;
}
