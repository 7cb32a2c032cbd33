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

    // Weather 1 is sunny, 2 rains and 3 is a storm.
    [Theory]
    [InlineData(1, 2, 1)]
    [InlineData(2, 1, 2)]
    [InlineData(3, 1, 3)]
    [InlineData(2, 3, 1)]
    public void Each_change_begins_with_what_is_on_the_screen_even_in_the_middle_of_another(int first, int second, int third)
    {
        PrepareContrasts();
        Start([first]);
        Advance(5f);
        var before = Shown();
        foreach (var next in new[] { second, third, second })
        {
            weather.ChangeWeather(next);
            weather.SetTime(weather._Time);
            before = AssertSmooth(before);
            for (var i = 0; i < 60; i++)
            {
                Advance(0.02f);
                before = AssertSmooth(before);
                // Rain never hangs in the air.
                Assert.Equal(weather.EnableRain, weather.rainSpeed.X > 0.9f);
            }
        }
        weather.ChangeWeather(1);
        Advance(5f);
        Assert.True(rain.ForceRenderingOff);
    }

    [Fact]
    public void A_fade_follows_the_day_when_the_time_jumps()
    {
        config.mainLightIntensity = AnimationCurve.Linear(0f, 2f, 1f, 0f);
        Start([1]);
        Advance(5f);
        weather.ChangeWeather(2);
        weather.SetTime(29f);
        Advance(0.02f);
        Assert.InRange(weather.mainLightIntensity, 0f, 0.1f);
    }

    [Fact]
    public void The_ground_is_lit_at_once_by_the_hour_that_a_script_sets()
    {
        config.mainLightIntensity = AnimationCurve.Linear(0f, 1f, 1f, 0f);
        (SceneEnvironment.AmbientMode, SceneEnvironment.AmbientLight) = (AmbientMode.Flat, Color.Black);
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var host = Host([1]);
        RunFrames(3);
        Assert.InRange(Draw(0.5f, 0.5f).R, 50, 255);
        host.SetTime(29.9f);
        Assert.InRange(Draw(0.5f, 0.5f).R, 0, 10);
    }

    [Fact]
    public void A_weather_without_a_length_lasts_until_another_is_asked_for()
    {
        config.weatherInfos![2].timeLength = 0f;
        Start([1]);
        weather.ChangeWeather(2);
        Advance(5f);
        Advance(5f);
        Assert.Equal((2, 2f), (weather.CurrentWeatherID, weather.cloudThickness));
        weather.SetNextWeather(4);
        Advance(0.02f);
        Assert.Equal(4, weather.CurrentWeatherID);
    }

    [Fact]
    public void The_smallest_steps_count_on_the_longest_day()
    {
        config.dayLength = 86400f;
        Start([1]);
        weather.SetTime(80000f);
        for (var i = 0; i < 1000; i++)
            Advance(0.002f);
        Assert.Equal(80002f, weather._Time, 0.1f);
    }

    [Fact]
    public void A_storm_that_has_faded_out_doesnt_flare_up_while_the_next_weather_fades_in()
    {
        config.weatherInfos![1].gradientTime = 10f;
        Start([0, 3, 1]);
        for (var i = 0; i < 1000; i++)
            Advance(0.02f);
        Assert.Equal((1, true), (weather.CurrentWeatherID, weather.EnableRainStorm));
        Assert.Equal(0f, ((WeatherRainStorm)weather.GetWeather(WeatherType.rainStorm)!).exitWeatherGradient, 0.02f);
    }

    [Fact]
    public void Clouds_dont_change_as_the_moon_takes_over_from_the_sun()
    {
        (config.cloudShap, config.cloudNormal1) = (Texture2D.White, new Texture2D(1, 1));
        config.cloudNormal1.SetPixel(0, 0, new Color(0.9f, 0.5f, 1f));
        config.cloudNormal1.Apply();
        Host([1]);
        Sun.Transform.Forward = new Vector3(1f, -0.001f, 0f);
        var byDay = Draw(0.5f, 0.9f);
        config.dayNight = Constant(0f);
        Sun.Transform.Forward = new Vector3(-1f, -0.001f, 0f);
        Near(byDay, Draw(0.5f, 0.9f));
    }

    [Fact]
    public void Nothing_jumps_on_the_way_through_areas()
    {
        PrepareContrasts();
        Start([1, 2]);
        weather.AddWeatherSpecialArea(new() { weatherSpecialAreaID = 1, gradientWeatherID = 3, loopWeatherID = 1 });
        weather.AddWeatherSpecialArea(new() { weatherSpecialAreaID = 2, gradientWeatherID = 2, loopWeatherID = 3, worldPos = Vector3.UnitX * 95f });
        Camera.Transform.Position = Vector3.UnitX * -101f;
        Advance(1f);
        var before = Shown();
        for (var x = -101f; x < 200f; x += 0.1f)
        {
            Camera.Transform.Position = Vector3.UnitX * x;
            Advance(0f);
            before = AssertSmooth(before);
        }
    }

    [Fact]
    public void Clouds_drift_on_from_where_they_are_when_their_speed_changes()
    {
        config.weatherInfos![2].cloudSpeed = AnimationCurve.Linear(0f, 50f, 1f, 100f);
        Start([1]);
        Advance(600f);
        var before = weather.cloudDrift;
        weather.ChangeWeather(2);
        Advance(0.02f);
        Assert.InRange(Vector4.Distance(before, weather.cloudDrift), 0f, 0.001f);
    }

    [Fact]
    public void What_a_weather_leaves_out_changes_nothing()
    {
        (config.dayNight, config.cloudThicknessParams) = (null, new(2f, 2f, 0f, 0.41f));
        config.weatherInfos![1].cloudThickness = null;
        Draw(0.5f, 0.9f);
        (Sun.Intensity, SceneEnvironment.FogColor) = (1.5f, new Color(0.1f, 0.2f, 0.3f));
        Sun.Transform.Forward = -Vector3.UnitY;
        var system = Host([1]).weatherSystem!;
        RunFrames(3);
        Assert.Equal((1.5f, new Color(0.1f, 0.2f, 0.3f), false), (Sun.Intensity, SceneEnvironment.FogColor, system.EnableNight));
        var sky = Draw(0.5f, 0.9f);
        Assert.InRange(sky.B - sky.R, 40, 255);

        Sun.Intensity = 0.5f;
        RunFrames(2);
        Assert.Equal(0.5f, Sun.Intensity);
    }

    [Theory]
    [InlineData(0f, true)]
    [InlineData(1.9f, false)]
    public void Stars_shine_by_night_unless_the_sky_is_overcast(float thickness, bool areSeen)
    {
        (config.dayNight, config.starIntensity) = (AnimationCurve.Linear(0f, 0f, 1f, 0f), 1f);
        config.weatherInfos![1].cloudThickness = AnimationCurve.Linear(0f, thickness, 1f, thickness);
        Sun.Transform.Forward = -Vector3.UnitY;
        Host([1]);
        var dark = Draw(0.5f, 0.9f);
        config.starTex = Texture2D.White;
        Assert.Equal(areSeen, Draw(0.5f, 0.9f).R > dark.R + 20);
    }

    /// <summary>A storm without a length lasts until another weather is asked for.</summary>
    [Theory]
    [InlineData(1000f)]
    [InlineData(0f)]
    public void Bolts_are_rare(float length)
    {
        var storm = new WeatherRainStorm();
        storm.Init(length);
        var bolts = 0;
        for (var i = 0; i < 3000; i++)
        {
            storm.Update(0.1f);
            if (storm.GetStormBrightnessArrary().Zip(storm.GetStrikes()).Any(static slot => slot.First > 0.5f && slot.Second == (float)StrikeType.Bolt))
                bolts++;
        }
        Assert.InRange(bolts, 30, 300);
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
    [InlineData(0f, true, true)]
    [InlineData(0f, false, false)]
    [InlineData(1f, true, false)]
    public void No_rain_falls_under_a_roof_or_without_a_texture(float roofHeight, bool hasTexture, bool isRaining)
    {
        var map = new Texture2D(1, 1);
        map.SetPixel(0, 0, new Color(roofHeight, 0f, 0f));
        map.Apply();
        config.heightMask = DataAsset.Create<WeatherHeightMask>();
        (config.heightMask.cameraPosHeight, config.heightMask.heightmapInfo, config.heightMask.terrainHeightMap) = (new(0f, 50f, 0f, 100f), new(100f), map);
        config.rainTex = hasTexture ? Texture2D.White : null;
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

    [Fact]
    public void A_quality_level_with_a_pipeline_of_its_own_does_not_show_the_scenes_own_sun_for_a_frame()
    {
        config.weatherInfos![3].mainLightIntensity = AnimationCurve.Linear(0f, 0.25f, 1f, 0.25f);
        Host([3]);
        RunFrames(3);
        var level = DataAsset.Create<QelRenderPipelineAsset>();
        level.srpFeaturesSetting = Pipeline.srpFeaturesSetting;
        GraphicsSettings.PipelineAsset = level;
        Assert.Equal((0.25f, false), (Sun.Intensity, rain.ForceRenderingOff));
        GraphicsSettings.PipelineAsset = Pipeline;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_weather_sets_the_sun_in_each_frame_until_the_settings_leave_it_out(bool isOtherPipeline)
    {
        config.weatherInfos![3].mainLightIntensity = AnimationCurve.Linear(0f, 0.25f, 1f, 0.25f);
        var host = Host([3]);
        RunFrames(3);
        Sun.Intensity = 0.9f;
        Frame.Run();
        Assert.Equal((0.25f, false), (Sun.Intensity, rain.ForceRenderingOff));

        if (isOtherPipeline)
            GraphicsSettings.PipelineAsset = DataAsset.Create<QelRenderPipelineAsset>();
        else
            Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        Frame.Run();
        host.SetTime(10f);
        Assert.Equal((0.9f, true), (Sun.Intensity, rain.ForceRenderingOff));
        GraphicsSettings.PipelineAsset = Pipeline;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rain_darkens_the_day_whichever_of_clock_and_weather_came_first(bool clockFirst)
    {
        Allow<SrpEngine.Lightmap.DayNight>();
        config.weatherInfos![2].mainLightIntensity = AnimationCurve.Linear(0f, 0.25f, 1f, 0.25f);
        SrpEngine.Lightmap.DayNightStartup? clock = null;
        for (var step = 0; step < 2; step++)
        {
            if ((step == 0) == clockFirst)
                clock = Add<SrpEngine.Lightmap.DayNightStartup>(clock => (clock.sunLight, clock.dayNightTime, clock.nfFog) = (Sun, 900f, Solid(Color.White)));
            else
                Host([2]);
            RunFrames(2);
        }
        Assert.Equal((0.25f, Color.White), (Sun.Intensity, SceneEnvironment.FogColor));
        clock!.isFeatureUpdate = false;
        RunFrames(2);
        clock.isFeatureUpdate = true;
        RunFrames(2);
        Assert.Equal((0.25f, Color.White), (Sun.Intensity, SceneEnvironment.FogColor));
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

    private void PrepareContrasts()
    {
        (config.mainLightIntensity, config.fogColor) = (Constant(1f), Solid(new Color(0.5f, 0.5f, 0.5f)));
        for (var id = 1; id <= 3; id++)
        {
            ref var info = ref config.weatherInfos![id];
            info.weatherType = (WeatherType)(id - 1);
            info.mainLightIntensity = Constant(3f - id);
            info.cloudColor = info.cloudBottomColor = info.skyColorGradient = Solid(new Color(1f / id, 1f, id / 3f));
            info.starIntensity = Constant(id / 3f);
            (info.rainIntensity, info.rainSpeed, info.stormIntensity) = (new Vector4(id - 1f), id > 1 ? Vector4.One : Vector4.Zero, 1f);
            (info.forceFog, info.fogColor) = (id != 2, Solid(new Color(id / 3f, 0f, 0f)));
            (info.forceMainLightIntensity, info.timeLength, info.gradientTime) = (id == 3, 100f, 2f);
        }
    }

    private static AnimationCurve Constant(float value) => AnimationCurve.Linear(0f, value, 1f, value);

    private float[] Shown() =>
    [
        weather.mainLightIntensity, weather.cloudThickness, weather.starIntensity, weather.fogColor.R, weather.skyColor.R, weather.cloudColor.B,
        weather.cloudBottomColor.B, weather.sunShaftIntensity, weather.EnableRain ? weather.rainIntensity.X : 0f,
        weather.EnableRainStorm ? weather.stormIntensity : 0f,
    ];

    private float[] AssertSmooth(float[] before)
    {
        var now = Shown();
        Assert.All(now.Zip(before), static pair => Assert.InRange(pair.First - pair.Second, -0.05f, 0.05f));
        return now;
    }

    private int[] PlayWeathers(int count) => [.. Enumerable.Range(0, count).Select(_ =>
    {
        Advance(1e6f);
        return weather.CurrentWeatherID;
    })];
}
