using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>A sphere with a weather of its own in the core, reached through a second weather in the shell around that.</summary>
[Saved]
public sealed class WeatherSpecialArea
{
    public int weatherSpecialAreaID;

    /// <summary>A label for authors.</summary>
    public string? tips;
    public int gradientWeatherID;
    public int loopWeatherID;

    /// <summary>Stored by authoring tools; it has no effect.</summary>
    public int defaultWeatherID;
    public float rangeRadius = 100f;

    /// <summary>The radius of the core.</summary>
    public float rangeLoop = 80f;
    public Vector3 worldPos;
}
