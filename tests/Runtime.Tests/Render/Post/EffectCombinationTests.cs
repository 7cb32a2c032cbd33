using System.Numerics;
using QZPostProcessing;
using SrpEngine;
using SrpEngine.Feature;
using SrpEngine.Taa;
using static SrpEngine.PipelinePostProcessingSetting;

namespace Runtime.Tests.Render.Post;

/// <summary>The post effects and render features of a camera path together, and each without what it needs.</summary>
public sealed class EffectCombinationTests : EffectTest
{
    private const int CasterLayer = 8;

    private readonly List<Behaviour> effects = [];

    public EffectCombinationTests()
    {
        Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        var pillar = Box(new Vector3(1f, 0f, 1f), new Vector3(1f, 1.6f, 1f), Lit(new Color(0f, 1f, 0f)));
        pillar.Layer = CasterLayer;
        pillar.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void All_effects_of_a_path_stand_resizing_and_switching_together_and_in_any_combination(bool usesPipeline)
    {
        // Both sets are on the camera, and that of the other path must keep still.
        AddPipelineEffects();
        AddBuiltInEffects();
        if (!usesPipeline)
            GraphicsSettings.PipelineAsset = null;
        SetAll(true);
        Render();
        SetAll(false);
        var plain = Render();
        var texturesInUse = RenderTexturePool.RentedCount;
        var texturesAlive = CountTexturesAtRest();

        Assert.Empty(Warnings(() => AssertRobust(SetAll)));

        var random = new Random(1);
        for (var frame = 0; frame < 60; frame++)
        {
            effects.ForEach(effect => effect.Enabled = random.Next(4) > 0);
            TestDisplay.Resize(random.Next(1, 24), random.Next(1, 24));
            Assert.Empty(Warnings(Frame.Run));
        }
        SetAll(false);
        TestDisplay.Resize(plain.Width, plain.Height);
        Assert.Equal(0, Difference(plain, Render()));
        Assert.Equal(texturesInUse, RenderTexturePool.RentedCount);
        Assert.InRange(CountTexturesAtRest(), 1, texturesAlive);
    }

    [Fact]
    public void Changing_the_path_with_all_effects_on_leaves_no_texture_behind()
    {
        AddPipelineEffects();
        AddBuiltInEffects();
        TestDisplay.Resize(16, 12);
        SetAll(true);
        var counts = new List<int>();
        for (var i = 0; i < 8; i++)
        {
            GraphicsSettings.PipelineAsset = i % 2 == 0 ? null : Pipeline;
            Frame.Run();
            counts.Add(RenderTexturePool.RentedCount);
        }
        Assert.Equal(counts[2..4], counts[^2..]);
    }

    [Theory]
    [InlineData("material of the height fog")]
    [InlineData("material of the scene distortion")]
    [InlineData("material of the projected shadow")]
    [InlineData("texture of the lens flare")]
    [InlineData("compute shader of the screen-space reflection")]
    public void A_feature_without_its_asset_warns_once_and_leaves_the_image_unchanged(string missing)
    {
        AddPipelineEffects();
        var plain = Render();
        Behaviour effect = missing switch
        {
            "material of the height fog" => Broken<SrpHightFog>(static fog => fog.material = null),
            "material of the scene distortion" => Broken<DistortSetting>(static haze => EngineObject.DestroyNow(haze.material)),
            "material of the projected shadow" => Broken<ProjectedShadow>(static shadow => shadow.casterMaterial = null),
            "texture of the lens flare" => Broken<LensFareCom>(static flare => EngineObject.DestroyNow(flare.lightData.asset!.flareSprite)),
            _ => Broken<SSPRFeature>(_ => Pipeline.builtinResources.ssprShaders.ssprCS = null),
        };

        var warnings = Warnings(() =>
        {
            effect.Enabled = true;
            Frame.Run();
            Assert.InRange(Difference(plain, Render()), 0, 1);
        });
        Assert.Contains(missing, Assert.Single(warnings), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Effects_whose_profiles_are_missing_leave_the_image_unchanged(bool usesPipeline)
    {
        AddPipelineEffects();
        AddLayerStack();
        if (!usesPipeline)
            GraphicsSettings.PipelineAsset = null;
        var plain = Render();
        SetAll(true);
        Assert.True(Difference(plain, Render()) > 20);

        Pipeline.srpFeaturesSetting.components.Clear();
        Camera.GetComponent<Volume>()!.SharedProfile = null;
        Camera.GetComponent<QZPostProcessVolume>()!.sharedProfile = null;
        Frame.Run();
        Assert.InRange(Difference(plain, Render()), 0, 1);
        SetAll(false);
        SetAll(true);
        Frame.Run();
        Assert.InRange(Difference(plain, Render()), 0, 1);
    }

    /// <summary>All textures on the GPU, once the pool has dropped those that nothing uses.</summary>
    private static long CountTexturesAtRest()
    {
        for (var i = 0; i < 35; i++)
            Frame.Run();
        return MemoryCounters.TextureCount;
    }

    private static GameObject Floor(float x, Material material) => Box(new Vector3(x, -0.9f, 0f), new Vector3(3f, 0.01f, 4f), material);

    private static T Layered<T>(QZPostProcessProfile profile) where T : QZPostProcessEffectSettings
    {
        var settings = DataAsset.Create<T>();
        settings.enabled.Override(true);
        profile.settings.Add(settings);
        return settings;
    }

    private void SetAll(bool isOn) => effects.ForEach(effect => effect.Enabled = isOn);

    private T Broken<T>(Action<T> breakIt)
    {
        var effect = effects.OfType<T>().Single();
        breakIt(effect);
        return effect;
    }

    private T Add<T>(GameObject? owner = null) where T : Behaviour
    {
        owner = owner.OrNull() ?? new GameObject("effect");
        owner.SetActive(false);
        var effect = owner.AddComponent<T>();
        effect.Enabled = false;
        owner.SetActive(true);
        effects.Add(effect);
        return effect;
    }

    private void AddPipelineEffects()
    {
        AddVolumeStack();
        AddMirrors();

        Allow<CameraSettingPassSetting>();
        Allow<TAAPassSetting>().feedback.Override(0.9f);
        Add<TAAFeature>();

        Allow<SRPSceneDistortSetting>();
        Allow(typeof(DistortMask));
        var hotAir = Box(NearBox with { Z = -2f }, new Vector3(2f, 2f, 0.1f), MaterialOf("DistortVolume"));
        hotAir.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)RenderingLayerMask.Distort;
        Add<DistortSetting>().material = MaterialOf("SceneDistort");

        Allow<SrpHightFogSetting>();
        Add<SrpHightFog>().material = MaterialOf("ScreenHeightFog");
        Allow<SrpMatHeightFogSetting>();
        Add<SrpMatHeightFog>();
        Allow<SrpSceneEffectGradientSetting>();
        var ring = Add<SceneEffectGradientSetting>();
        (ring.Transform.Position, ring.edgeMoveSpeed) = (new Vector3(0f, 0f, 15f), 100_000f);

        Allow<SRPLensFlareSetting>();
        var flare = Add<LensFareCom>().lightData.asset = DataAsset.Create<LensFlareAsset>();
        flare.flareSprite = new Texture2D(1, 1);
        flare.spriteBlocks.Add(new SpriteData { block = new Rect(0f, 0f, 1f, 1f), scale = 8f, color = Color.White });

        Allow(typeof(ShadowProject));
        var shadow = Add<ProjectedShadow>();
        (shadow.casterLayers, shadow.casterMaterial) = (1u << CasterLayer, MaterialOf("ProjectedShadowCaster"));
        var projector = shadow.GameObject.AddComponent<Projector>();
        (projector.Material, projector.DrawsItself) = (MaterialOf("ProjectedShadow"), false);
        projector.Transform.SetPositionAndRotation(new Vector3(0f, 4f, 4f), Quaternion.CreateFromYawPitchRoll(MathF.PI, MathF.PI / 4f, 0f));
    }

    private void AddVolumeStack()
    {
        Pipeline.postProcessing.scenePostProcessing = (PostProcessingFlag)127;
        var profile = DataAsset.Create<VolumeProfile>();
        profile.Add<Bloom>().intensity.Override(1f);
        profile.Add<WhiteBalance>().temperature.Override(80f);
        profile.Add<Distortion>().mode.Override(DistortionMode.Wave);
        profile.Add<RadiaBlur>().blurFactor.Override(0.05f);
        profile.Add<MotionBlur>().waveStrength.Override(3f);
        profile.Add<DepthOfField>().mode.Override(DepthOfFieldMode.Kernels);
        profile.Add<AmbientOcclusion>().openSSAO.Override(true);
        Add<Volume>(Camera.GameObject).SharedProfile = profile;
    }

    private void AddMirrors()
    {
        Allow<SRPScenePlanarReflectionsSetting>().useReflectionTex.Value = true;
        Add<SRPScenePlanarReflections>().AddPlanar(Floor(-3f, MaterialOf("Reflective")), isCull: true);

        Allow<SSPRSetting>();
        var polish = MaterialOf("Reflective");
        polish.RenderQueue = 3000;
        polish.SetKeyword("SCREEN_REFLECTION", true);
        Add<SSPRFeature>(Floor(3f, polish));
    }

    private void AddLayerStack()
    {
        var profile = DataAsset.Create<QZPostProcessProfile>();
        Layered<QZBloom>(profile).intensity.Override(5f);
        Layered<QZWave>(profile).waveStrength.Override(0.5f);
        Layered<QZDepthOfField>(profile).focusDistance.Override(3.5f);
        Layered<QZColorGrading>(profile).temperature.Override(40f);
        Add<QZPostProcessLayer>(Camera.GameObject);
        var volume = Add<QZPostProcessVolume>(Camera.GameObject);
        (volume.sharedProfile, volume.isGlobal) = (profile, true);
    }

    private void AddBuiltInEffects()
    {
        AddLayerStack();
        var stages = Add<PostEffects>(Camera.GameObject);
        stages.EnableBloom = stages.EnableColorCurve = stages.EnableSaturation = stages.EnableVignette = stages.EnableBlur = stages.EnableMotionBlur = true;
        Add<GaussianBlur>(Camera.GameObject);
        var mobile = Add<MobilePostProcessing>(Camera.GameObject);
        (mobile.Bloom, mobile.ChromaticAberration, mobile.Vignette) = (true, true, true);
        Add<PlanarReflection>(Floor(0f, new Material(Shader.Find("Brennik/Mirror"))));
    }
}
