using System.Numerics;
using Brennik;
using SrpEngine;

namespace Runtime.Tests.Atmosphere;

public sealed class MapSetUpTests : AtmosphereTest
{
    [Fact]
    public void A_map_fogs_its_low_ground_until_it_is_destroyed()
    {
        Allow<HightFog>();
        Box(new Vector3(0f, 0f, 80f), new Vector3(200f, 200f, 1f), Lit(Color.Black));
        var clear = Draw(0.5f, 0.3f);
        var map = Add<SceneOptimize>(static map => (map.GameObject.Name, map.hightFogMaterial) = ("Main", MaterialOf("Brennik/HeightFog")));
        Assert.True(Draw(0.5f, 0.3f).R > clear.R + 80);
        Assert.True(Draw(0.5f, 0.8f).R < clear.R + 20);
        EngineObject.DestroyNow(map);
        Assert.Equal(clear, Draw(0.5f, 0.3f));
    }

    [Fact]
    public void Lower_levels_take_the_lightmap_of_the_first_and_broken_groups_are_reported()
    {
        var map = Add<SceneOptimize>(static map => map.GameObject.Name = "Main");
        var group = new GameObject("Models").AddComponent<LodGroup>();
        group.Transform.SetParent(map.Transform);
        var parts = Enumerable.Range(0, 3).Select(static _ => Box(Vector3.Zero, Vector3.One, Flat(Color.White)).GetComponent<Renderer>()!).ToArray();
        parts[0].LightmapIndex = 3;
        group.Levels = [new() { Renderers = [parts[0]] }, new(), new() { Renderers = [parts[1], parts[2]] }];
        SceneOptimizeMgr.SyncLODLightMap();
        Assert.Equal([3, 3, -1], parts.Select(static part => part.LightmapIndex));
        Assert.Contains(TakeErrors(), static error => error.Contains("Models结点上的LOD组件异常"));
    }

    [Fact]
    public void A_projected_shadow_follows_its_target()
    {
        Box(new Vector3(0f, 0f, 2f), new Vector3(20f, 20f, 0.1f), Flat(Color.White));
        var caster = Box(new Vector3(-2f, 0f, 0f), Vector3.One, Flat(Color.White));
        caster.Layer = GameLayers.CastShadow;
        Add<ShadowProjector>(shadow =>
        {
            var projector = shadow.GameObject.AddComponent<Projector>();
            (projector.Orthographic, projector.OrthographicSize, projector.Material) = (true, 2f, MaterialOf("Brennik/Projector"));
            (shadow.shadowReplaceShader, shadow.offset) = (Shader.Find("Brennik/Silhouette"), -3f);
            shadow.SetLightForward(new Vector3(1f, 0f, 1f));
            shadow.SetTarget(caster.Transform);
        });
        Assert.True(Draw(0.5f, 0.5f).R < 30);
        caster.Transform.Position += Vector3.UnitY * 1.5f;
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
    }

    [Fact]
    public void A_camera_has_its_own_ambient_light_only_while_it_renders()
    {
        Sun.Enabled = false;
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var lighting = Camera.GameObject.AddComponent<CameraEnvLighting>();
        (lighting.AmbientMode, lighting.AmbientIntensity, lighting.AmbientLight) = (AmbientMode.Flat, 1f, new Color(1f, 0f, 0f));
        Assert.True(Draw(0.5f, 0.5f) is { R: > 200, G: < 30 });
        SceneEnvironment.AmbientSky = Color.Black;
        Assert.Equal(Color.Black, SceneEnvironment.AmbientLight);

        // A clock drives the scene's ambient light meanwhile.
        var clock = new Override<Color>(SceneEnvironment.AmbientSkyState);
        clock.Set(Color.White);
        lighting.AmbientMode = AmbientMode.Trilight;
        lighting.AmbientSkyColor = lighting.AmbientEquatorColor = lighting.AmbientGroundColor = new Color(1f, 0f, 0f);
        Assert.True(Draw(0.5f, 0.5f) is { R: > 200, G: < 30 });
        clock.Clear();
        Assert.Equal(Color.Black, SceneEnvironment.AmbientSky);
    }

    [Fact]
    public void Walking_through_overlapping_fog_areas_ends_at_the_original_fog()
    {
        var fog = Camera.GameObject.AddComponent<VerticalFog>();
        fog.Density = 0f;
        Camera.GameObject.AddComponent<SphereCollider>();
        Box(new Vector3(0f, 0f, 9f), new Vector3(200f, 200f, 1f), Lit(Color.Black));
        foreach (var (x, size, color) in new[] { (10f, 12f, new Color(1f, 0f, 0f)), (12f, 2f, new Color(0f, 1f, 0f)) })
        {
            Add<AreaAtmosphere>(area =>
            {
                var box = area.GameObject.AddComponent<BoxCollider>();
                (box.IsTrigger, box.Size, box.Transform.Position) = (true, new Vector3(size, 20f, 20f), new Vector3(x, 0f, 0f));
                (area.VFogColor, area.VFogDensity, area.VFogStartHeight, area.VFogEndHeight, area.TransmitTime) = (color, 1f, 9f, 8f, 0.1f);
            });
        }
        var clear = Draw(0.5f, 0.5f);
        Assert.True(SeenFrom(x: 7f) is { R: 255, G: 0 });
        Assert.True(SeenFrom(x: 12f) is { R: 0, G: 255 });
        Assert.True(SeenFrom(x: 7f) is { R: 255, G: 0 });
        Assert.Equal(clear, SeenFrom(x: 0f));
        EngineObject.DestroyNow(fog);
        Assert.Equal(Vector4.Zero, Shader.GetGlobalVector(Shader.Id("_VerticalFogParam")));

        Color32 SeenFrom(float x)
        {
            Camera.Transform.Position = Camera.Transform.Position with { X = x };
            Pass(seconds: 0.2f);
            return Draw(0.5f, 0.5f);
        }
    }

    [Fact]
    public void A_fog_area_finds_the_main_camera_that_comes_after_it()
    {
        Add<AreaAtmosphere>(static area =>
        {
            area.GameObject.AddComponent<BoxCollider>().IsTrigger = true;
            (area.VFogDensity, area.TransmitTime) = (1f, 0.1f);
        });
        Pass(seconds: 0.1f);
        var fog = Camera.GameObject.AddComponent<VerticalFog>();
        fog.Density = 0f;
        Add<SphereCollider>(static _ => { });
        Pass(seconds: 0.5f);
        Assert.Equal(1f, fog.Density);
    }

    [Theory]
    [InlineData(new[] { Key.W }, 0f, 1f, 0f, 0f)]
    [InlineData(new[] { Key.W, Key.S, Key.A, Key.D }, -1f, -1f, 0f, 0f)]
    [InlineData(new[] { Key.J, Key.L, Key.I }, 0f, 0f, 335f, 25f)]
    public void The_demo_controller_walks_and_turns_with_its_keys(Key[] keys, float x, float z, float pitch, float yaw)
    {
        var walker = Add<SRPWeatherSystem.CharacterControllerDemo>(static _ => { }).Transform;
        foreach (var key in keys)
            Input.Feed(new InputEvent(InputKind.KeyDown) { Key = key });
        Pass(seconds: 0.5f);
        Assert.True(Vector3.Distance(new Vector3(x, 0f, z), walker.Position) < 0.05f);
        Assert.True(Vector3.Distance(new Vector3(pitch, yaw, 0f), new Vector3(walker.EulerAngles.X, walker.EulerAngles.Y, 0f)) < 1.5f);
    }

    [Fact]
    public void Minimap_coordinates_follow_the_cameras_yaw_and_the_textures_shape()
    {
        var minimap = Add<MinimapCamera>(static minimap =>
        {
            var camera = minimap.GameObject.AddComponent<Camera>();
            (camera.Orthographic, camera.OrthographicSize, minimap.MapTextureWidth) = (true, 50f, 1024);
            minimap.Transform.SetPositionAndRotation(new Vector3(10f, 99f, 20f), Rotations.Euler(90f, 90f, 0f));
        });
        var (world, uv) = (new Vector3(60f, 0f, 0f), new Vector2(0.1f, 0.5f));
        Assert.True(Vector2.Distance(uv, minimap.TransformWorldToUV(world)) < 0.001f);
        Assert.True(Vector3.Distance(world, minimap.TransformUVToWorld(uv)) < 0.01f);
    }
}
