using SrpEngine;

namespace SRPWeatherSystem;

/// <summary>The weather state machine of a scene: plays the queued weathers with cross-fades, beside a day of its own.</summary>
public sealed partial class WeatherSystem
{
    private const float TilesPerFlow = 0.01f;

    private readonly WeatherRainStorm storm = new();
    private readonly WeatherContext weatherContext = new();
    private readonly Dictionary<int, WeatherInfo> weatherInfoDict = [];
    private readonly Dictionary<WeatherType, IWeather> weatherDict = [];

    // The configured queues without unknown ids and without empty queues.
    private int[][] queues = [];
    private WeatherConfig weatherConfig = null!;
    private MeshRenderer? rainMeshRender;
    private WeatherInfo curWeather;
    private WeatherInfo nextWeather;
    private bool hasNextWeather;

    // As a float, the steps of a fast display would be lost late on a long day.
    private double dayPassTime;
    private double weatherPassTime;
    private double systemTime;
    private int weatherQueuePos;
    private int weatherQueueIdx;
    private bool weatherQueueEnd;

    /// <summary>It was set up with at least one weather to play.</summary>
    public bool IsRunning => queues.Length > 0;

    public int CurrentWeatherID => curWeather.WeatherID;

    /// <summary>Seconds into the day.</summary>
    public float _Time
    {
        get => (float)dayPassTime;
        set => SetTime(value);
    }

    public void SetTime(float time)
    {
        dayPassTime = time;
        if (hasOutputs)
            UpdateOutputs();
    }

    /// <summary>Starts in the cross-fade from the first queued weather to the second, at a time of day in seconds.</summary>
    public void InitWeatherCycle(WeatherConfig weatherConfig, MeshRenderer rainMeshRender, float time)
    {
        if (weatherConfig.weatherInfos is null)
            return;
        this.weatherConfig = weatherConfig;
        this.rainMeshRender = rainMeshRender;
        specialAreas.Clear();
        weatherInfoDict.Clear();
        foreach (var weather in weatherConfig.weatherInfos)
        {
            if (!weatherInfoDict.TryAdd(weather.WeatherID, weather))
                Log.Error($"包含了天气: {weather.weatherType}");
        }
        queues = [.. (weatherConfig.weatherQueues ?? [])
            .Select(queue => Array.FindAll(queue.weatherQueueID ?? [], IsKnown))
            .Where(static ids => ids.Length > 0)];
        SetUpRain(rainMeshRender);
        weatherDict[WeatherType.rainStorm] = storm;
        weatherDict[WeatherType.sunny] = new WeatherSunny();
        weatherDict[WeatherType.rain] = new WeatherRain();
        dayPassTime = time;
        systemTime = 0.0;
        weatherQueueEnd = hasNextWeather = false;
        weatherQueueIdx = 0;
        if (!IsRunning)
        {
            Log.Warning($"The weather configuration '{weatherConfig.Name}' has no queue with a weather in it.");
            return;
        }
        weatherQueuePos = Math.Min(1, queues[0].Length - 1);
        weatherContext.dayProg = Fraction(dayPassTime, weatherConfig.dayLength);
        curWeather = weatherInfoDict[queues[0][0]];
        outsideAreas = Read(curWeather, 1f, 1f);
        Begin(weatherInfoDict[queues[0][weatherQueuePos]]);
    }

    public void Update(PipelineContext pipelineContext, float deltaTime)
    {
        if (!IsRunning)
            return;
        systemTime += deltaTime;
        weatherPassTime += deltaTime;
        dayPassTime += deltaTime;
        if (dayPassTime >= weatherConfig.dayLength)
            dayPassTime = 0f;
        if (weatherPassTime >= curWeather.timeLength && (curWeather.timeLength > 0f || hasNextWeather))
            SwitchWeather();
        GetWeather(curWeather.weatherType)?.Update(deltaTime);
        if (EnableRainStorm && curWeather.weatherType != WeatherType.rainStorm)
            storm.UpdateBesideWeather(deltaTime, isEnding: outsideAreas.hasStorm);
        cameraPosition = pipelineContext.camera.ViewPosition;
        UpdateOutputs();
        cloudDrift = SkyPasses.Scroll(cloudDrift, weatherConfig.cloudFlow * cloudSpeed * TilesPerFlow, deltaTime);
        UpdateRain(pipelineContext.camera, deltaTime);
    }

    /// <summary>Lets a weather follow the current one, unless one is pending already. After it the next queue starts.</summary>
    public void SetNextWeather(int weatherID)
    {
        if (hasNextWeather || !IsKnown(weatherID))
            return;
        nextWeather = weatherInfoDict[weatherID];
        hasNextWeather = true;
        weatherQueueEnd = true;
    }

    /// <summary>Fades to a weather at once, in place of any pending one. After it the next queue starts.</summary>
    public void ChangeWeather(int weatherID)
    {
        if (!IsKnown(weatherID))
            return;
        hasNextWeather = false;
        weatherQueueEnd = true;
        Begin(weatherInfoDict[weatherID]);
    }

    /// <summary>The handler of a type of weather; null if it has none.</summary>
    public IWeather? GetWeather(WeatherType weatherType) => weatherDict.GetValueOrDefault(weatherType);

    // What has no length is complete at once.
    private static float Fraction(double elapsed, float length) => length > 0f ? (float)(elapsed / length) : 1f;

    private bool IsKnown(int weatherID)
    {
        if (weatherInfoDict.ContainsKey(weatherID))
            return true;
        Log.Warning($"There is no weather with the id {weatherID}.");
        return false;
    }

    private void SwitchWeather()
    {
        if (hasNextWeather)
        {
            hasNextWeather = false;
            Begin(nextWeather);
            return;
        }
        weatherQueuePos++;
        if (weatherQueueEnd || weatherQueuePos >= queues[weatherQueueIdx].Length)
        {
            weatherQueuePos = 0;
            weatherQueueEnd = false;
            weatherQueueIdx = (weatherQueueIdx + 1) % queues.Length;
        }
        Begin(weatherInfoDict[queues[weatherQueueIdx][weatherQueuePos]]);
        Log.Info($"更换天气 : {curWeather.weatherType}");
    }

    private void Begin(in WeatherInfo weather)
    {
        StartFade();
        curWeather = weather;
        weatherPassTime = 0f;
        GetWeather(weather.weatherType)?.Init(weather.timeLength);
    }
}
