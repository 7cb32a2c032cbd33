using System.Numerics;
using SrpEngine;
using SrpEngine.Terrain;

namespace Runtime.Tests.Atmosphere;

public sealed class WaterTests : AtmosphereTest
{
    private const string Keyword = "ENABLE_REFLACT";

    private readonly QZFeaturesSettings settings = DataAsset.Create<QZFeaturesSettings>();

    public WaterTests()
    {
        settings.waterReflection!.enable = settings.waterCaustics!.enable = true;
        Pipeline.featuresSetting = settings;
    }

    [Fact]
    public void Water_mirrors_what_is_off_screen_while_the_camera_is_over_its_area()
    {
        Camera.Transform.SetPositionAndRotation(new Vector3(0f, 2f, -2f), Rotations.Euler(45f, 0f, 0f));
        var above = Box(new Vector3(0f, 6f, 6f), new Vector3(2f), Flat(new Color(1f, 0f, 0f))).GetComponent<Renderer>()!;
        above.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
        Box(new Vector3(0f, -3f, 0f), new Vector3(50f, 1f, 50f), Flat(new Color(0f, 1f, 0f)));
        var water = AddWater();
        var area = water.triggerCollider = Area(Vector3.Zero);
        Assert.True(Draw(0.5f, 0.5f) is { R: > 170, G: > 130, B: < 60 }, "The red box over the green ground.");

        (string What, Action<bool> Set)[] conditions =
        [
            ("over the area", on => area.Transform.Position = on ? Vector3.Zero : new Vector3(30f, 0f, 0f)),
            ("enabled", on => water.Enabled = on),
            ("allowed", on => settings.waterReflection!.enable = on),
            ("on the reflection layer", on => above.RenderingLayerMask = on ? 3u : 1u),
        ];
        foreach (var (what, set) in conditions)
        {
            set(false);
            Assert.True(Draw(0.5f, 0.5f) is { R: < 110, G: > 130 }, $"Only the ground shows when not {what}.");
            set(true);
            Assert.True(Draw(0.5f, 0.5f).R > 170, $"The box is back when {what}.");
        }
    }

    [Fact]
    public void A_steady_frame_under_reflecting_water_allocates_nothing()
    {
        var water = AddWater();
        water.triggerCollider = AddSurface<UnderWaterFeature>().triggerCollider;
        RunFrames(3);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void The_eleventh_water_stays_plain_until_another_is_destroyed()
    {
        var waters = Enumerable.Range(0, 11).Select(static _ => AddWater()).ToList();
        Frame.Run();
        Assert.Equal(10, waters.Count(Reflects));
        EngineObject.DestroyNow(waters.Find(static water => !Reflects(water))!.GameObject);
        var twelfth = AddWater();
        Frame.Run();
        EngineObject.DestroyNow(waters[0].GameObject);
        var thirteenth = AddWater();
        Frame.Run();
        Assert.Equal((false, true), (Reflects(twelfth), Reflects(thirteenth)));

        static bool Reflects(WaterReflection water) => water.GetComponent<Renderer>()!.SharedMaterial!.IsKeywordEnabled(Keyword);
    }

    [Fact]
    public void Water_without_a_renderer_is_reported_once()
    {
        var water = Add<WaterReflection>(static _ => { });
        Frame.Run();
        water.Enabled = false;
        water.Enabled = true;
        Frame.Run();
        Assert.Contains("附着物体不包含Renderer", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void The_view_is_under_water_only_below_the_surface_and_inside_its_area()
    {
        Box(Vector3.Zero, Vector3.One, Flat(Color.White));
        var surface = AddSurface<UnderWaterFeature>();
        var dived = Draw(0.5f, 0.5f);
        Assert.True(dived.R < dived.B - 40);
        // A view matrix of its own shows the same, wherever the camera's object is.
        Camera.WorldToCamera = Camera.WorldToCamera;
        Camera.Transform.Position = new Vector3(30f, 30f, 0f);
        Assert.Equal(dived, Draw(0.5f, 0.5f));

        var second = AddSurface<UnderWaterFeature>();
        Assert.Equal(dived, Draw(0.5f, 0.5f));
        second.triggerCollider = null;
        surface.Transform.Position = new Vector3(0f, -0.1f, 0f);
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
        surface.Transform.Position = new Vector3(0f, 4f, 0f);
        Assert.True(Draw(0.5f, 0.5f).R < dived.R, "Deeper water lets less light down.");
        surface.triggerCollider!.Transform.Position = new Vector3(30f, 0f, 0f);
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
    }

    [Fact]
    public void Each_underwater_pass_has_its_own_quality_switch()
    {
        Box(Vector3.Zero, Vector3.One, Flat(Color.White));
        settings.waterCaustics!.enable = false;
        AddSurface<UnderWaterFeature>();
        var twin = AddSurface<SrpUnderWaterFeature>();
        var startup = Add<UnderWaterStartup>(startup => startup.material = twin.material);
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
        Allow<SrpUnderWaterFeature>();
        var dived = Draw(0.5f, 0.5f);
        Assert.True(dived.R < 200);
        twin.Enabled = false;
        Allow<UnderWater>();
        Assert.Equal(dived, Draw(0.5f, 0.5f));
        startup.Enabled = false;
        Assert.Equal(255, Draw(0.5f, 0.5f).R);
    }

    [Fact]
    public void Bubbles_burst_then_stream_leave_two_small_ones_each_and_end_at_the_surface()
    {
        var template = Add<QZBubbleBehaviour>(static bubble => (bubble.smallBubble = new GameObject("small")).SetActive(false)).GameObject;
        template.SetActive(false);
        var spring = Add<UnderWaterStartup>(spring => (spring.spawnBubbles, spring.bubble, spring.waterLevel) = (true, template, 50f));
        Pass(seconds: 3f);
        spring.spawnBubbles = false;
        Pass(seconds: 0.2f);
        var container = GameObject.Find("Bubble Container")!;
        var bubbles = container.GetComponentsInChildren<QZBubbleBehaviour>();
        Assert.InRange(bubbles.Length, 20, 50);
        Assert.Equal(2 * bubbles.Length, container.GetComponentsInChildren<QZSmallBubbleBehaviour>().Length);
        Assert.Contains(bubbles[..5], static bubble => MathF.Abs(bubble.Transform.Position.X) > 0.5f);
        Assert.All(bubbles[9..], static bubble => Assert.InRange(bubble.Transform.Position.X, -0.5f, 0.5f));
        Assert.InRange(bubbles[0].Transform.Position.Y, 1.6f, 3.9f);
        Assert.Equal(Vector3.One, template.Transform.LocalScale);

        bubbles[0].waterLevel = 1f;
        Frame.Run();
        Assert.Equal((true, false), (bubbles[0] == null, bubbles[1] == null));
        EngineObject.DestroyNow(spring);
        Frame.Run();
        Assert.True(container == null);
    }

    private static Collider Area(Vector3 position) => Add<BoxCollider>(box => (box.Size, box.IsTrigger, box.Transform.Position) = (new Vector3(20f, 1f, 20f), true, position));

    private static WaterReflection AddWater()
    {
        var material = MaterialOf("Brennik/ReflectiveWater");
        material.SetFloat("_Reflectivity", 0.5f);
        material.SetColor("_MainColor", Color.Clear);
        material.SetColor("_SkyColor", Color.Black);
        var water = Box(Vector3.Zero, new Vector3(10f), material);
        water.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.FullScreen;
        water.Transform.EulerAngles = new Vector3(90f, 0f, 0f);
        return water.AddComponent<WaterReflection>();
    }

    private static T AddSurface<T>() where T : DivableSurface, new() => Add<T>(static surface =>
    {
        (surface.material, surface.triggerCollider, surface.Transform.Position) = (MaterialOf("Brennik/UnderWater"), Area(Vector3.Zero), Vector3.UnitY);
        surface.material.SetFloat("_Caustics", 0f);
    });
}
