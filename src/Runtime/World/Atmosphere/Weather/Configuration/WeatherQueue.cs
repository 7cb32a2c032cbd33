namespace SRPWeatherSystem;

/// <summary>A cycle of weathers: their ids in the order in which they play. The first cycle begins with its second weather.</summary>
[Saved]
public struct WeatherQueue
{
    public int[]? weatherQueueID;
}
