using System.Numerics;
using SrpEngine;
using SrpEngine.Feature;
using SrpEngine.Taa;

namespace Runtime.Tests.Render.Post;

/// <summary>Effects of which a scene has several, or replaces one by another within a frame.</summary>
public sealed class FeatureOwnersTests : EffectTest
{
    private static readonly Vector3 Mirrored = new(1f, -1.8f, 1f);

    private readonly GameObject floor;

    public FeatureOwnersTests()
    {
        Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        var pillar = Box(new Vector3(1f, 0f, 1f), new Vector3(1f, 1.6f, 1f), Lit(new Color(0f, 1f, 0f)));
        pillar.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
        floor = Floor(Vector3.Zero, 10f);
    }

    private static GameObject Floor(Vector3 at, float size) =>
        Box(at with { Y = -0.9f }, new Vector3(size, 0.01f, size), MaterialOf("Reflective"));

    private static T Add<T>() where T : Component, new() => new GameObject(typeof(T).Name).AddComponent<T>();

    private SRPScenePlanarReflections AddReflection(params GameObject[] planes)
    {
        Allow<SRPScenePlanarReflectionsSetting>().useReflectionTex.Value = true;
        var reflection = Add<SRPScenePlanarReflections>();
        foreach (var plane in planes)
            reflection.AddPlanar(plane, isCull: true);
        return reflection;
    }

    private Behaviour Add(string effect)
    {
        switch (effect)
        {
            case "ring":
                Allow<SrpSceneEffectGradientSetting>();
                var ring = Add<SceneEffectGradientSetting>();
                ring.edgeMoveSpeed = 100_000f;
                return ring;
            case "fog":
                Allow<SrpMatHeightFogSetting>();
                var fog = Add<SrpMatHeightFog>();
                (fog.heightColor, fog.depthStart, fog.depthEnd, fog.heightStart, fog.heightEnd) = (new Color(1f, 0f, 0f), 0f, 4f, 0f, 100f);
                return fog;
            default:
                return AddReflection(floor);
        }
    }

    private static ImageData Settle()
    {
        for (var i = 0; i < 8; i++)
            Frame.Run();
        return Render();
    }

    [Theory]
    [InlineData("ring")]
    [InlineData("fog")]
    [InlineData("reflection")]
    public void They_can_be_replaced_and_end_in_any_order(string effect)
    {
        var plain = Settle();
        var first = Add(effect);
        var shown = Settle();
        Assert.True(Difference(plain, shown) > 50);

        EngineObject.Destroy(first.GameObject);
        var second = Add(effect);
        Assert.Equal(0, Difference(shown, Settle()));

        var third = Add(effect);
        if (third is SrpMatHeightFog fog)
            fog.heightColor = new Color(0f, 0f, 1f);
        Settle();
        EngineObject.Destroy(third.GameObject);
        Assert.Equal(0, Difference(shown, Settle()));

        EngineObject.Destroy(second.GameObject);
        Assert.Equal(0, Difference(plain, Settle()));
    }

    [Fact]
    public void A_reflecting_material_follows_scripts_and_keeps_their_changes()
    {
        var reflection = AddReflection(floor);
        Settle();
        var renderer = floor.GetComponent<MeshRenderer>()!;
        renderer.Material!.SetColor("_MainColor", new Color(1f, 0f, 0f));
        TestDisplay.Resize(300, 200);
        Settle();
        Assert.True(ColorAt(Mirrored).G > 150);
        reflection.Enabled = false;
        Settle();
        Assert.True(ColorAt(Mirrored) is { R: > 150, G: < 100 }, ColorAt(Mirrored).ToString());
    }

    [Fact]
    public void An_inactive_plane_around_the_camera_takes_no_reflection_from_the_others()
    {
        var pond = Floor(new Vector3(0f, 0f, -4f), 10f);
        AddReflection(pond, floor).maxReflectNum = 1;
        pond.SetActive(false);
        Settle();
        Assert.True(ColorAt(Mirrored).G > 150);
    }

    [Fact]
    public void Replaced_anti_aliasing_leaves_the_projection_to_the_camera()
    {
        Allow<CameraSettingPassSetting>();
        Allow<TAAPassSetting>().feedback.Override(0.9f);
        var first = Add<TAAFeature>();
        Settle();
        EngineObject.Destroy(first.GameObject);
        var second = Add<TAAFeature>();
        Settle();
        EngineObject.Destroy(second.GameObject);
        Settle();
        Assert.Null(Camera.CustomProjection);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(30)]
    [InlineData(144)]
    public void A_ring_grows_as_fast_at_every_frame_rate(int rate)
    {
        Allow<SrpSceneEffectGradientSetting>();
        Time.Clock = new FixedStepClock(1.0 / rate);
        Frame.Run();
        Add<SceneEffectGradientSetting>();
        for (var i = 0; i < rate; i++)
            Frame.Run();
        Assert.InRange(Shader.GetGlobalVector(Shader.Id("_SceneGradRangeData")).X, 19f, 22f);
    }

    [Fact]
    public void A_ring_on_a_kept_object_grows_on_in_the_next_map()
    {
        Allow<SrpSceneEffectGradientSetting>();
        var ring = Add<SceneEffectGradientSetting>();
        ring.GameObject.KeepAcrossScenes();
        Camera.GameObject.KeepAcrossScenes();
        RunFrames(10);
        var radius = Shader.GetGlobalVector(Shader.Id("_SceneGradRangeData")).X;
        Scenes.Load(new EmptyMap());
        RunFrames(10);
        Assert.True(Shader.GetGlobalVector(Shader.Id("_SceneGradRangeData")).X > 3f * radius);
    }

    [Fact]
    public void At_60_frames_a_second_each_adds_the_square_of_its_time_to_a_ring()
    {
        Allow<SrpSceneEffectGradientSetting>();
        Time.Clock = new FixedStepClock(1.0 / 60);
        Frame.Run();
        Add<SceneEffectGradientSetting>();
        foreach (var radius in new[] { 1 / 3600f, 5 / 3600f, 14 / 3600f })
        {
            Frame.Run();
            Assert.Equal(radius, Shader.GetGlobalVector(Shader.Id("_SceneGradRangeData")).X, 1e-5f);
        }
    }

    [Fact]
    public void A_wave_plays_in_the_profile_of_a_map_and_ends_with_its_helper()
    {
        Pipeline.postProcessing.scenePostProcessing = (PipelinePostProcessingSetting.PostProcessingFlag)127;
        var helper = Camera.GameObject.AddComponent<PostEffectHelper>();
        new GameObject("Main").AddComponent<SceneOptimize>().volumeProfile = DataAsset.Create<VolumeProfile>();
        var plain = Settle();
        helper.StartDistortion(2f, 0f, 5f);
        Assert.True(Difference(plain, Settle()) > 20);
        EngineObject.Destroy(helper);
        Assert.Equal(0, Difference(plain, Settle()));
    }

    private sealed class EmptyMap : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => [];
    }
}
