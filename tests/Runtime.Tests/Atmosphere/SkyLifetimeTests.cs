using System.Numerics;
using Brennik;
using SrpEngine;
using SrpEngine.Lightmap;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

/// <summary>Runs every sky, cloud and clock at once, with no textures and few curves.</summary>
public sealed class SkyLifetimeTests : AtmosphereTest
{
    private static readonly int[] Globals =
    [
        .. typeof(WeatherShaderID).GetFields().Concat(typeof(Keys).GetFields()).Select(static field => (int)field.GetValue(null)!)
            .Except([WeatherShaderID.MainTexID]),
        .. ((string[])["_LightMapIntensity", "_uMoonDir", "_AmbientIntensity", "_AmbientSkyColor", "_AmbientGroundColor", "_AmbientEquatorColor"]).Select(Shader.Id),
    ];

    private readonly List<Behaviour> components = [];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void They_allocate_nothing_and_take_everything_back_in_any_order(bool lastFirst)
    {
        SetScenesEnvironment();
        Frame.Run();
        var before = Snapshot();
        AddEverything();
        RunFrames(3);
        Assert.NotEqual(before, Snapshot());
        Assert.Equal(0, Allocated(Frame.Run));

        if (lastFirst)
            components.Reverse();
        DestroyEverything();
        Frame.Run();
        Assert.Equal(before, Snapshot());
        Assert.Null(Features.Instance.GetOVerrideSkybox());
    }

    [Fact]
    public void A_scene_that_outlives_a_restart_does_not_bring_its_environment_back()
    {
        SceneEnvironment.Reset();
        var defaults = Snapshot();
        SetScenesEnvironment();
        AddEverything();
        RunFrames(2);

        // The old scene runs on until the first one is loaded again.
        GameReset.Run(stopScripts: null);
        Frame.Run();
        DestroyEverything();
        Assert.Equal(defaults, Snapshot());
    }

    [Fact]
    public void A_pause_and_a_jump_of_many_days_leave_every_value_finite()
    {
        AddEverything();
        Time.Scale = 0f;
        RunFrames(2);
        Time.Scale = 1f;
        foreach (var clock in components.OfType<DayNightClock>())
            clock.dayNightTime = 1e9f;
        components.OfType<WeatherSetting>().Single().SetTime(1e9f);
        RunFrames(2);
        Assert.All(components.OfType<DayNightClock>(), static clock => Assert.InRange(clock.dayNightProg, 0f, 1f));
        Assert.DoesNotContain(Snapshot(), static value => value.Contains("NaN") || value.Contains("Infinity"));
    }

    private static void SetScenesEnvironment()
    {
        SceneEnvironment.AmbientMode = AmbientMode.Trilight;
        (SceneEnvironment.FogColor, SceneEnvironment.AmbientSky) = (new Color(0.1f, 0.2f, 0.3f), new Color(0.3f, 0.2f, 0.1f));
        SceneEnvironment.Sky = Flat(Color.Black);
    }

    private string[] Snapshot() =>
    [
        $"fog {SceneEnvironment.FogColor}, ambient {SceneEnvironment.AmbientSky}, sky {(SceneEnvironment.Sky as object)?.GetHashCode()}",
        $"sun {Sun.Color} {Sun.Intensity} {Sun.ShadowStrength} {Sun.Transform.Rotation}",
        $"keywords {Shader.IsKeywordEnabled("DAYNIGHT_ON")} {Shader.IsKeywordEnabled("_EnabledDayNight")}",
        .. Globals.Select(static id => $"{id}: {Shader.GetGlobalFloat(id)} {Shader.GetGlobalVector(id)}"),
    ];

    private void DestroyEverything()
    {
        foreach (var component in components)
            EngineObject.DestroyNow(component.GameObject);
    }

    private void Keep<T>(Action<T> setUp) where T : Behaviour, new() => components.Add(Add(setUp));

    private void AddEverything()
    {
        Allow<SrpEngine.Lightmap.DayNight>();
        Allow<SrpEngine.DayNight>();
        Allow<WeatherSetting>();
        Allow<RadialLightSetting>();
        Allow<VolumeCloudSetting>();
        var dome = new GameObject("dome", typeof(MeshFilter));
        dome.GetComponent<MeshFilter>()!.SharedMesh = new Mesh { Vertices = BuiltInMeshes.Cube.Vertices, Triangles = BuiltInMeshes.Cube.Triangles };
        var rain = Box(Vector3.Zero, Vector3.One, MaterialOf("Brennik/Rain")).GetComponent<MeshRenderer>()!;
        var config = WeatherUtil.CeateWeatherConfig();
        config.weatherInfos = [WeatherUtil.CreateSunnyWeatherInfo() with { weatherType = WeatherType.rainStorm }];
        config.weatherQueues = [new() { weatherQueueID = [0] }];
        var hours = DataAsset.Create<QZDayNightTimeExProfile>();
        (hours.hours, hours.ambientSkyColor, hours.fogColor) = (9f, Solid(Color.White), Solid(Color.White));

        // Clocks leave their light as it is.
        var moon = Add<Light>(static light => light.Type = LightType.Directional);
        Keep<SrpEngine.DayNightSettings>(clock => (clock.sunLight, clock.mainLightAngleY) = (moon, 180f));
        Keep<DayNightStartup>(clock => clock.sunLight = moon);
        Keep<WeatherSetting>(host => (host.sun, host.blitMaterial, host.weatherConfig, host.rainMeshRenderer) = (Sun, MaterialOf("Brennik/Weather"), config, rain));
        Keep<RadialLightSetting>(shafts => (shafts.sun, shafts.blitMaterial) = (Sun, MaterialOf("Brennik/SunShafts")));
        Keep<VolumeCloudSetting>(static clouds => clouds.cloudMaterial = MaterialOf("Brennik/VolumeCloud"));
        Keep<QZDayAndNightTimeEx>(sky => (sky.qZDayNightTimeExProfile, sky.sunLight, sky.cloudMaterial) = (hours, Sun, MaterialOf("Brennik/MarchedClouds")));
        Keep<QZDayAndNight>(static sky => sky.initialHour = 6f);
        Keep<QZAtmoSphericCS>(static air => (air.integrateCPDensityLUTSize, air.qZAtmoSphericProfile) = (new Vector2Int(8, 8), DataAsset.Create<QZAtmoSphericProfile>()));
        Keep<Sky>(static sky => (sky.SkyboxShader, sky.MoonAlpha, sky.SpaceAlpha) = (Shader.Find("Brennik/LayeredSky"), 1f, 1f));
        Keep<BackgroundDome>(sky => (sky.SkyDome, sky.Shader, sky.texture) = (dome, Shader.Find("Brennik/BackgroundDome"), Texture2D.Red));
        Keep<Cloud>(clouds => (clouds.SkyDome, clouds.CloudShader, clouds.CloudTexture) = (dome, Shader.Find("Brennik/CloudDome"), Texture2D.Red));
        components.Add(AddMarchedClouds());
    }
}
