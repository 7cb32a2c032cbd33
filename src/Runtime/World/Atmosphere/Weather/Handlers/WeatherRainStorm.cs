using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>Lightning: four slots, each of which fires a few short flashes and a long one at a random point of the visible sky.</summary>
public sealed class WeatherRainStorm : IWeather
{
    private const float flashSmallTime = 0.22f;
    private const float flashBigTime = 0.82f;
    private const int flashMinCount = 3;
    private const int flashMaxCount = 7;
    private const float flashMinRange = 4000f;
    private const float flashMaxRange = 20000f;
    private const int maxCount = 4;
    private const float FadeSeconds = 2f;
    private const float SkyDistance = 10000f;

    // A storm begins with so many seconds of flashes that light the ground. Bolts stay rare.
    private const float OutbreakSeconds = 3f;
    private const float ShortestCalm = 5f;
    private const float LongestCalm = 14f;

    private readonly float[] stormBrightnessArrary = new float[maxCount];
    private readonly float[] strikes = new float[maxCount];
    private readonly Vector4[] stormPosArrary = new Vector4[maxCount];
    private readonly StormInfo[] stormInfos = new StormInfo[maxCount];

    // The shortest and the longest pause between two series.
    private readonly Vector2 stormRefreshTime = new(0.1f, 0.5f);
    private float calmTime;
    private float weatherEndTime;
    private float weatherPassTime;

    /// <summary>Fades the flashes in at the storm's start and out at its end.</summary>
    public float exitWeatherGradient { get; private set; }

    public void Init(float weatherEndTime)
    {
        // Without a length, it lasts until another weather is asked for.
        this.weatherEndTime = weatherEndTime > 0f ? weatherEndTime : float.PositiveInfinity;
        weatherPassTime = 0f;
        exitWeatherGradient = 0f;
        calmTime = 0f;
        for (var i = 0; i < maxCount; i++)
            stormInfos[i].waitTime = i;
    }

    public void Update(float deltaTime)
    {
        UpdateFlashes(deltaTime);
        var fromEdge = weatherPassTime <= FadeSeconds ? weatherPassTime : weatherEndTime - weatherPassTime;
        exitWeatherGradient = Maths.Clamp01(fromEdge / FadeSeconds);
    }

    /// <summary>Goes on while another weather is the current one: in an area, or until that has faded in, when nothing flares up again.</summary>
    internal void UpdateBesideWeather(float deltaTime, bool isEnding)
    {
        if (!isEnding)
            exitWeatherGradient = MathF.Min(exitWeatherGradient + deltaTime / FadeSeconds, 1f);
        UpdateFlashes(deltaTime);
    }

    private void UpdateFlashes(float deltaTime)
    {
        weatherPassTime += deltaTime;
        calmTime -= deltaTime;
        foreach (ref var slot in stormInfos.AsSpan())
            Advance(ref slot, deltaTime);
    }

    /// <summary>Each slot's position, and its light range in w.</summary>
    public Vector4[] GetStormPosArrary()
    {
        for (var i = 0; i < maxCount; i++)
            stormPosArrary[i] = new Vector4(stormInfos[i].pos, stormInfos[i].lightRange);
        return stormPosArrary;
    }

    public float[] GetStormBrightnessArrary()
    {
        for (var i = 0; i < maxCount; i++)
            stormBrightnessArrary[i] = stormInfos[i].brightness * exitWeatherGradient;
        return stormBrightnessArrary;
    }

    /// <summary>The <see cref="StrikeType"/> of each slot's flash. Only the last one of a series is a bolt.</summary>
    public float[] GetStrikes()
    {
        for (var i = 0; i < maxCount; i++)
            strikes[i] = (float)(stormInfos[i] is { strike: StrikeType.Bolt, smallCount: > 0 } ? StrikeType.Light : stormInfos[i].strike);
        return strikes;
    }

    private static Vector3 RandomSkyPoint()
    {
        var camera = Camera.Main;
        if (camera == null)
            return Vector3.Zero;
        var eye = camera.ViewPosition;
        var point = camera.ViewportToWorld(new Vector3(RandomNumbers.Range(0f, 1f), RandomNumbers.Range(0f, 1f), 1f));
        return eye + (point - eye).Normalized() * SkyDistance;
    }

    private void Advance(ref StormInfo slot, float deltaTime)
    {
        if (slot.waitTime > 0f)
        {
            slot.waitTime -= deltaTime;
            return;
        }
        slot.passTime += deltaTime;
        if (slot.passTime < slot.flashEnd)
        {
            var peak = slot.flashEnd / 2f;
            slot.brightness = 1f - MathF.Abs(peak - slot.passTime) / peak;
            return;
        }
        slot.passTime = 0f;
        slot.brightness = 0f;
        if (slot.smallCount > 0)
        {
            slot.smallCount--;
            slot.flashEnd = slot.smallCount == 0 ? flashBigTime : flashSmallTime;
            return;
        }
        slot.waitTime = RandomNumbers.Range(stormRefreshTime.X, stormRefreshTime.Y);
        slot.smallCount = RandomNumbers.Range(flashMinCount, flashMaxCount);
        slot.lightRange = RandomNumbers.Range(flashMinRange, flashMaxRange);
        slot.pos = RandomSkyPoint();
        slot.flashEnd = flashSmallTime;
        slot.strike = calmTime <= 0f ? StrikeType.Bolt : weatherPassTime < OutbreakSeconds ? StrikeType.Light : StrikeType.Glow;
        if (slot.strike == StrikeType.Bolt)
            calmTime = RandomNumbers.Range(ShortestCalm, LongestCalm);
    }
}
