using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>One series of lightning flashes at one point of the sky. Times are in seconds.</summary>
public struct StormInfo
{
    /// <summary>Flashes still to come after this one.</summary>
    public int smallCount;
    public float passTime;
    public float waitTime;
    public float flashEnd;
    public Vector3 pos;
    public float lightRange;
    public float brightness;

    public StrikeType strike;
}
