using System.Numerics;
using Brennik;
using dov;
using SrpEngine;

namespace Runtime.Tests.Atmosphere;

public sealed class ScenePropTests : AtmosphereTest
{
    [Theory]
    [InlineData(Billboard.Axis.up, 0f)]
    [InlineData(Billboard.Axis.billboard, 0.5f)]
    public void A_billboard_faces_its_camera_upright_or_fully(Billboard.Axis axis, float rise)
    {
        Camera.Transform.EulerAngles = new Vector3(30f, 90f, 0f);
        var board = Add<Billboard>(board => (board.axis, board.cam) = (axis, Camera));
        Frame.Run();
        Assert.True(Vector3.Distance(new Vector3(-MathF.Sqrt(1f - rise * rise), rise, 0f), board.Transform.Forward) < 0.001f);
    }

    [Fact]
    public void Limited_effects_show_only_inside_the_ui()
    {
        var effect = new GameObject("effect");
        var model = Add<LimitSceneEffects>(model => model.effects = [null, effect]);
        model.Transform.SetParent(new GameObject("scene").Transform);
        Assert.False(effect.ActiveSelf);
        model.Transform.SetParent(new GameObject("display").AddComponent<UI3DDisplay>().Transform);
        Assert.True(effect.ActiveSelf);
        model.Transform.SetParent(null);
        Assert.False(effect.ActiveSelf);
        model.GameObject.Layer = GameLayers.UIScene;
        Frame.Run();
        Assert.True(effect.ActiveSelf);
    }

    [Fact]
    public void Light_and_material_sets_switch_what_is_drawn()
    {
        Sun.Enabled = false;
        var box = Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var lights = Add<SceneLightSwitch>(static lights => (lights.warm, lights.cool) = (SetOf(new Color(1f, 0f, 0f)), SetOf(new Color(0f, 0f, 1f))));
        lights.ActiveCool();
        Assert.True(Draw(0.5f, 0.5f) is { R: < 30, B: > 200 });
        lights.ActiveWarm();
        Assert.True(Draw(0.5f, 0.5f) is { R: > 200, B: < 30 });
        Assert.Equal((true, false), (lights.warm.lightGroup!.ActiveSelf, lights.cool.lightGroup!.ActiveSelf));

        var switcher = box.AddComponent<MaterialSwitcher>();
        (switcher.renderer, switcher.materials) = (box.GetComponent<Renderer>(), [new() { Name = "green", materials = [Flat(new Color(0f, 1f, 0f))] }]);
        switcher.Switch("unknown");
        switcher.Switch(1);
        Assert.True(Draw(0.5f, 0.5f).G < 30);
        switcher.Switch("green");
        Assert.Equal(255, Draw(0.5f, 0.5f).G);

        static SceneLightSwitch.LightData SetOf(Color color) =>
            new() { ambientMode = AmbientMode.Flat, ambientIntensity = 1f, ambientLight = color, lightGroup = new GameObject("lights") };
    }

    [Fact]
    public void A_second_camera_shares_the_vertical_fog_only_if_there_is_just_one()
    {
        Box(Vector3.Zero, Vector3.One, Lit(Color.Black));
        Add<VerticalFog>(static fog => (fog.Color, fog.Density, fog.StartHeight, fog.EndHeight) = (new Color(1f, 0f, 0f), 1f, 9f, 8f));
        var attach = Camera.GameObject.AddComponent<VerticalFogAttach>();
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
        EngineObject.DestroyNow(attach);
        Add<VerticalFog>(static _ => { });
        Camera.GameObject.AddComponent<VerticalFogAttach>();
        Assert.True(Draw(0.5f, 0.5f).R < 100);
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void The_map_checks_name_stray_particles_and_colliders()
    {
        var map = Add<SceneOptimize>(static map => map.GameObject.Name = "Main");
        var models = new GameObject("Models").Transform;
        models.SetParent(map.Transform);
        var box = Box(new Vector3(2f, 0f, 0f), Vector3.One, Flat(Color.White));
        box.Transform.SetParent(models);
        map.sceneHelper.CheckScene(isAllowHighPerformance: false);
        Assert.Empty(TakeErrors());
        Assert.True(SceneOptimize.GetObjectInfo(models.GameObject, out var size, out var vertices, out _));
        Assert.Equal((Vector3.One, 24), (size, vertices));

        box.AddComponent<BoxCollider>();
        new GameObject("sparks").AddComponent<ParticleSystem>().Transform.SetParent(models);
        map.sceneHelper.CheckScene(isAllowHighPerformance: false);
        Assert.Collection(TakeErrors(), static error => Assert.Contains("Main/Models/sparks", error), static error => Assert.Contains("非法组件", error));
    }

    [Fact]
    public void A_weather_area_lies_where_its_agent_was_last_enabled()
    {
        var agent = Add<SRPWeatherSystem.WeatherSpecialAreaAgent>(static agent => agent.Transform.Position = Vector3.UnitX);
        agent.Transform.Position = Vector3.UnitZ;
        Assert.Equal(Vector3.UnitX, agent.weatherSpecialArea!.worldPos);

        agent.Enabled = false;
        agent.Enabled = true;
        Assert.Equal(Vector3.UnitZ, agent.weatherSpecialArea.worldPos);
    }

    [Fact]
    public void A_grass_obstacle_follows_its_object_while_editor_markers_remove_themselves()
    {
        var walker = Add<QZGrassPos>(static walker => walker.GameObject.AddComponent<DrawColorBoxColider>());
        walker.Transform.Position = new Vector3(1f, 2f, 3f);
        Frame.Run();
        Assert.Equal([new Vector4(1f, 2f, 3f, 0f), Vector4.Zero], walker.obstaclePositions[..2]);
        Assert.Null(walker.GetComponent<DrawColorBoxColider>());
    }

    [Fact]
    public void Quality_limits_and_layer_names_come_from_their_assets()
    {
        var table = DataAsset.Create<FeaturesQuality>();
        table.list = [new() { name = "fog", limitLevel = SRPQualityLevel.Good }, new() { name = "fog", limitLevel = SRPQualityLevel.Normal }];
        Assert.Equal(SRPQualityLevel.Low, FeaturesQuality.GetLevel("fog"));
        table.Active();
        Assert.Equal((SRPQualityLevel.Good, SRPQualityLevel.Low), (FeaturesQuality.GetLevel("fog"), FeaturesQuality.GetLevel("rain")));

        var resources = DataAsset.Create<QZPipelineResources>();
        resources.renderingLayerMaskNames = ["a", "b", "c"];
        var names = new string[17];
        resources.GetRenderingLayerMaskNames(names);
        Assert.Equal([null!, "a", "b"], names[14..]);
    }
}
