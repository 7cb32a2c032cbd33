using System.Numerics;
using SrpEngine;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

public sealed class WeatherTests : AtmosphereTest
{
    private readonly WeatherConfig config = WeatherUtil.CeateWeatherConfig();
    private readonly MeshRenderer rain;
    private readonly WeatherSystem weather = new();

    // Each weather's cloud thickness is its id; 3 is a storm.
    public WeatherTests()
    {
        rain = Box(Vector3.Zero, Vector3.One, MaterialOf("Brennik/Rain")).GetComponent<MeshRenderer>()!;
        config.dayNight = AnimationCurve.Linear(0f, 1f, 1f, 1f);
        config.weatherInfos = [.. Enumerable.Range(0, 5).Select(static id => WeatherUtil.CreateSunnyWeatherInfo() with
        {
            WeatherID = id,
            weatherType = id == 3 ? WeatherType.rainStorm : WeatherType.sunny,
            cloudThickness = AnimationCurve.Linear(0f, id, 1f, id),
        })];
    }

    [Fact]
    public void Queues_play_in_turn_and_a_pending_weather_skips_the_rest_of_one()
    {
        Start([0, 1, 99, 2], [], [3, 4]);
        Assert.Equal([2, 3, 4, 0], PlayWeathers(4));
        weather.SetNextWeather(99);
        weather.SetNextWeather(4);
        weather.SetNextWeather(2);
        Assert.Equal([4, 3], PlayWeathers(2));
    }

    [Theory]
    [InlineData(100f, 1f, false)]
    [InlineData(95f, 2f, true)]
    [InlineData(85f, 3.5f, false)]
    [InlineData(10f, 4f, false)]
    public void An_area_blends_by_the_cameras_distance(float distance, float thickness, bool isRaining)
    {
        Start([1]);
        weather.AddWeatherSpecialArea(new() { gradientWeatherID = 3, loopWeatherID = 4, worldPos = Camera.Transform.Position + Vector3.UnitX * distance });
        Advance(5f);
        Assert.Equal(thickness, weather.cloudThickness, 0.001f);
        Assert.Equal(isRaining, !rain.ForceRenderingOff);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void Fog_fades_between_the_configurations_colour_and_a_forced_one(int from, int to)
    {
        config.fogColor = Solid(Color.Black);
        config.weatherInfos![1].forceFog = true;
        config.weatherInfos[1].fogColor = Solid(Color.White);
        Start([from, to]);
        Advance(0.5f);
        Assert.Equal(Maths.Lerp(from, to, 0.25f), weather.fogColor.R, 0.001f);
        Advance(5f);
        Assert.Equal(to, weather.fogColor.R);
    }

    [Fact]
    public void Lightning_slots_start_a_second_apart_and_fade_with_the_storm()
    {
        var storm = new WeatherRainStorm();
        storm.Init(15f);
        var firstFlashes = new float[4];
        for (var time = 0.05f; time < 14.01f; time += 0.05f)
        {
            storm.Update(0.05f);
            for (var slot = 0; slot < 4; slot++)
            {
                if (firstFlashes[slot] == 0f && storm.GetStormBrightnessArrary()[slot] > 0f)
                    firstFlashes[slot] = time;
            }
        }
        Assert.All(firstFlashes, static (time, slot) => Assert.InRange(time, slot + 0.1f, slot + 0.8f));
        Assert.Equal(0.5f, storm.exitWeatherGradient, 0.01f);
    }

    [Fact]
    public void The_sky_keeps_scene_and_depth_allocates_nothing_and_is_taken_back()
    {
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1f, 0f, 0f)));
        Box(Vector3.UnitZ * 2f, Vector3.One, Flat(Color.White, queue: 3000));
        var background = Draw(0.5f, 0.9f);
        SceneEnvironment.FogColor = Color.Black;
        var host = Host([3]);
        Near(new Color32(255, 0, 0, 255), Draw(0.5f, 0.5f));
        Assert.NotEqual(background, Draw(0.5f, 0.9f));
        Assert.Equal(0, Allocated(Frame.Run));

        host.Enabled = false;
        Assert.Equal((background, 1f, Color.Black), (Draw(0.5f, 0.9f), Sun.Intensity, SceneEnvironment.FogColor));
    }

    [Fact]
    public void Lightning_lights_the_ground()
    {
        Box(Vector3.Zero, Vector3.One, Flat(new Color(0.4f, 0.4f, 0.4f)));
        config.weatherInfos![3].stormIntensity = 1f;
        var storm = (WeatherRainStorm)Host([3]).weatherSystem!.GetWeather(WeatherType.rainStorm)!;
        config.autoTime = false;
        var dark = Draw(0.5f, 0.5f);
        for (var step = 0; step < 1000 && storm.GetStormBrightnessArrary().Max() < 0.95f; step++)
            storm.Update(0.01f);
        Assert.InRange(Draw(0.5f, 0.5f).G, dark.G + 20, 255);
    }

    [Theory]
    [InlineData(0f, true)]
    [InlineData(1f, false)]
    public void No_rain_falls_under_a_roof(float roofHeight, bool isRaining)
    {
        var map = new Texture2D(1, 1);
        map.SetPixel(0, 0, new Color(roofHeight, 0f, 0f));
        map.Apply();
        config.heightMask = DataAsset.Create<WeatherHeightMask>();
        (config.heightMask.cameraPosHeight, config.heightMask.heightmapInfo, config.heightMask.terrainHeightMap) = (new(0f, 50f, 0f, 100f), new(100f), map);
        config.weatherInfos![3].rainIntensity = Vector4.One;
        Box(Vector3.UnitZ * 30f, Vector3.One * 10f, Flat(Color.Black));
        Host([3]);
        Frame.Run();
        Assert.Equal(isRaining, Draw(0.5f, 0.5f).R > 100);
    }

    [Fact]
    public void Without_a_queue_the_scene_is_left_alone()
    {
        var background = Draw(0.5f, 0.9f);
        Host([]);
        Assert.Equal((background, 1f), (Draw(0.5f, 0.9f), Sun.Intensity));
    }

    private WeatherSetting Host(int[] queue)
    {
        Allow<WeatherSetting>();
        config.weatherQueues = [new() { weatherQueueID = queue }];
        return Add<WeatherSetting>(host => (host.sun, host.blitMaterial, host.weatherConfig, host.rainMeshRenderer) = (Sun, MaterialOf("Brennik/Weather"), config, rain));
    }

    private void Start(params int[][] queues)
    {
        config.weatherQueues = [.. queues.Select(static ids => new WeatherQueue { weatherQueueID = ids })];
        weather.InitWeatherCycle(config, rain, 0f);
    }

    private void Advance(float seconds) => weather.Update(new PipelineContext(Pipeline) { camera = Camera }, seconds);

    private int[] PlayWeathers(int count) => [.. Enumerable.Range(0, count).Select(_ =>
    {
        Advance(1e6f);
        return weather.CurrentWeatherID;
    })];
}
