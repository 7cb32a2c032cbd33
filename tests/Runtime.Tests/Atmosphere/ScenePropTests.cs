using System.Numerics;
using dov;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

public sealed class ScenePropTests : AtmosphereTest
{
    [Theory]
    [InlineData(Billboard.Axis.up, 0f, -1f)]
    [InlineData(Billboard.Axis.billboard, 0.5f, -0.866f)]
    public void A_billboard_faces_a_camera_that_looks_down(Billboard.Axis axis, float y, float x)
    {
        Camera.Transform.EulerAngles = new Vector3(30f, 90f, 0f);
        var sign = Add<Billboard>(board => (board.axis, board.cam) = (axis, Camera));
        Frame.Run();
        Assert.InRange(Vector3.Distance(new Vector3(x, y, 0f), sign.Transform.Forward), 0f, 0.001f);
    }

    [Fact]
    public void A_models_effects_show_only_in_the_UI()
    {
        var glow = new GameObject("glow");
        var model = Add<LimitSceneEffects>(limit => limit.effects = [null, glow]);
        model.Transform.SetParent(new GameObject("world").Transform);
        Assert.False(glow.ActiveSelf);

        model.GameObject.Layer = GameLayers.UIScene;
        Frame.Run();
        Assert.True(glow.ActiveSelf);
        model.GameObject.Layer = GameLayers.Role;
        Frame.Run();
        Assert.False(glow.ActiveSelf);
        model.Transform.SetParent(new GameObject("portrait").AddComponent<UI3DDisplay>().Transform);
        Assert.True(glow.ActiveSelf);
    }

    [Fact]
    public void A_light_switch_swaps_the_lights_and_the_ambient_colour()
    {
        Sun.Enabled = false;
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var lights = Add<SceneLightSwitch>(static lights => (lights.warm, lights.cool) = (Mood(new Color(1, 0, 0)), Mood(new Color(0, 0, 1))));

        lights.ActiveWarm();
        Assert.True(Draw(0.5f, 0.5f) is { R: > 200, B: < 60 });
        lights.ActiveCool();
        Assert.True(Draw(0.5f, 0.5f) is { R: < 60, B: > 200 });
        Assert.Equal((false, true), (lights.warm.lightGroup!.ActiveSelf, lights.cool.lightGroup!.ActiveSelf));

        static SceneLightSwitch.LightData Mood(Color color) => new()
        {
            ambientMode = AmbientMode.Flat,
            ambientIntensity = 1f,
            ambientLight = color,
            ambientSkyColor = color,
            lightGroup = new GameObject("lights"),
        };
    }

    [Fact]
    public void A_second_camera_borrows_the_scenes_vertical_fog()
    {
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        Add<VerticalFog>(static fog => (fog.Color, fog.Density, fog.StartHeight, fog.EndHeight) = (new Color(0, 1, 0), 1f, 10f, 5f));
        var clear = Draw(0.5f, 0.5f);
        Camera.GameObject.AddComponent<VerticalFogAttach>();
        var fogged = Draw(0.5f, 0.5f);

        Assert.True(clear.R > 200 && fogged is { R: < 60, G: > 200 }, $"{clear} {fogged}");
        Assert.False(Shader.IsKeywordEnabled("ENABLE_VERTICAL_FOG"));
    }

    [Fact]
    public void A_weather_area_lies_where_its_agent_was_last_enabled()
    {
        var agent = Add<WeatherSpecialAreaAgent>(static agent => agent.Transform.Position = Vector3.UnitX);
        agent.Transform.Position = Vector3.UnitZ;
        Assert.Equal(Vector3.UnitX, agent.weatherSpecialArea!.worldPos);

        agent.Enabled = false;
        agent.Enabled = true;
        Assert.Equal(Vector3.UnitZ, agent.weatherSpecialArea.worldPos);
    }

    [Fact]
    public void The_map_check_names_loose_particles_uncullable_effects_and_colliders_among_the_models()
    {
        var main = new GameObject("Main").Transform;
        var models = Actors.ActorModels.Child(main, "Models");
        var culled = Actors.ActorModels.Child(main, "Torch").GameObject;
        culled.AddComponent<CameraCullObj>();
        culled.AddComponent<Game.GameObjectAttach>();
        culled.AddComponent<ParticleSystem>();
        new SceneOptimizeHelper().CheckScene(isAllowHighPerformance: false);
        Assert.Empty(TakeErrors());

        Actors.ActorModels.Child(models, "Smoke").GameObject.AddComponent<ParticleSystem>();
        Actors.ActorModels.Child(main, "Sparks").GameObject.AddComponent<Game.GameObjectAttach>();
        models.GameObject.AddComponent<BoxCollider>();
        new SceneOptimizeHelper().CheckScene(isAllowHighPerformance: false);
        Assert.Collection(TakeErrors(),
            static error => Assert.Contains("Main/Models/Smoke", error),
            static error => Assert.Contains("Main/Sparks", error),
            static error => Assert.Contains("非法组件", error));
    }
}
