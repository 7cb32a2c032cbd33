using System.Numerics;
using Runtime.Tests.Actors;
using SrpEngine;
using SrpEngine.Feature;

namespace Runtime.Tests.Render.Post;

public sealed class SceneFeatureTests : EffectTest
{
    private static readonly Vector3 Pillar = new(1f, 0f, 1f);
    private static readonly Vector3 MirroredPillar = new(1f, -1.8f, 1f);

    public SceneFeatureTests()
    {
        Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        var pillar = Box(Pillar, new Vector3(1f, 1.6f, 1f), Lit(new Color(0f, 1f, 0f)));
        pillar.Layer = 8;
        pillar.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
    }

    [Theory]
    [InlineData("planar")]
    [InlineData("screen space")]
    [InlineData("mirror pass")]
    public void A_floor_shows_the_mirror_image(string kind)
    {
        var material = MaterialOf("Reflective");
        var floor = Box(new Vector3(0f, -0.9f, 0f), new Vector3(10f, 0.01f, 10f), material);
        Action<bool> setEnabled;
        if (kind == "planar")
        {
            Allow<SRPScenePlanarReflectionsSetting>().useReflectionTex.Value = true;
            var planar = floor.AddComponent<SRPScenePlanarReflections>();
            planar.AddPlanar(floor, isCull: true);
            setEnabled = on => planar.Enabled = on;
        }
        else if (kind == "screen space")
        {
            Allow<SSPRSetting>().rtSize.Value = RTDowmSample.DownSample_2;
            material.RenderQueue = 3000;
            setEnabled = Switch(floor.AddComponent<SSPRFeature>());
        }
        else
        {
            var pass = new Reflection();
            pass.SetPlane(floor.Transform, 0.07f);
            setEnabled = Switch(pass, PassEvent.BeforeEarlyDrawPass);
            setEnabled(true);
        }
        material.SetKeyword("SCREEN_REFLECTION", kind != "planar");

        Render();
        Assert.True(ColorAt(MirroredPillar) is { G: > 120, R: < 90 }, $"{ColorAt(MirroredPillar)}");
        Assert.True(ColorAt(MirroredPillar with { X = -3f }).G < 90);
        AssertRobust(setEnabled);
    }

    [Fact]
    public void Without_the_features_water_has_its_own_colour()
    {
        var material = MaterialOf("Reflective");
        material.SetColor("_MainColor", new Color(0f, 0f, 0.5f, 0.2f));
        Box(new Vector3(0f, -0.9f, 0f), new Vector3(10f, 0.01f, 10f), material);
        Render();
        var own = ColorAt(MirroredPillar);
        material.EnabledKeywords = ["SCREEN_REFLECTION", "ENABLE_REFLACT"];
        Render();
        Near(own, ColorAt(MirroredPillar));
    }

    [Theory]
    [InlineData(1f, 2f, 0f)]
    [InlineData(-10f, 26f, 0f)]
    [InlineData(-10f, 26f, 0.9f)]
    public void A_plane_reflects_up_to_its_edges_also_when_it_reaches_behind_the_camera(float z, float length, float roll)
    {
        Allow<SRPScenePlanarReflectionsSetting>().useReflectionTex.Value = true;
        Camera.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(0f, 0f, roll);
        var ceiling = Box(new Vector3(0f, 3f, 0f), new Vector3(400f, 0.1f, 400f), Lit(new Color(0f, 1f, 0f)));
        ceiling.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);
        var material = MaterialOf("Reflective");
        material.SetFloat("_Reflectivity", 1f);
        var floor = Box(new Vector3(0f, -0.9f, z), new Vector3(3f, 0.01f, length), material);
        floor.AddComponent<SRPScenePlanarReflections>().AddPlanar(floor, isCull: true);

        Render();
        var nearEnd = length > 2f ? -3.2f : 0.3f;
        foreach (var point in (Vector3[])[new(0f, -0.9f, nearEnd), new(-0.4f, -0.9f, nearEnd + 0.3f), new(1.3f, -0.9f, 0.3f), new(-0.3f, -0.9f, 0.8f)])
            Assert.True(ColorAt(point) is { G: > 120, B: < 60 }, $"{ColorAt(point)} at {point}");
    }

    [Fact]
    public void Only_the_largest_planes_reflect()
    {
        var setting = Allow<SRPScenePlanarReflectionsSetting>();
        setting.useReflectionTex.Value = true;
        var planar = new GameObject("planes").AddComponent<SRPScenePlanarReflections>();
        foreach (var size in (float[])[2f, 1f, 3f])
            planar.AddPlanar(Box(new Vector3(0f, -0.9f, 2f), new Vector3(size, 0.01f, size), MaterialOf("Reflective")), isCull: true);

        Assert.Equal([true, false, true], Reflecting());
        planar.maxReflectNum = 1;
        Assert.Equal([false, false, true], Reflecting());
        setting.useReflectionTex.Value = false;
        Assert.Equal([false, false, false], Reflecting());

        bool[] Reflecting()
        {
            Render();
            return [.. planar.planars.Select(plane => plane!.GetComponent<MeshRenderer>()!.Shown().IsKeywordEnabled("ENABLE_REFLECT"))];
        }
    }

    [Theory]
    [InlineData(RtDimensionSize.Full)]
    [InlineData(RtDimensionSize.Percent50)]
    public void Heat_haze_bends_the_image_unless_it_is_hidden(RtDimensionSize size)
    {
        Allow<SRPSceneDistortSetting>().rtSize.Value = size;
        Allow(typeof(DistortMask));
        var body = Box(NearBox with { Z = -2f }, new Vector3(2f, 2f, 0.1f), MaterialOf("DistortVolume"));
        body.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)RenderingLayerMask.Distort;
        var haze = Disabled<DistortSetting>();
        haze.material = MaterialOf("SceneDistort");
        haze.material.SetFloat("_Strength", 0.05f);
        AssertRobust(Switch(haze));

        body.Transform.Position = new Vector3(0f, -4f, 4f);
        var plain = Render();
        haze.Enabled = true;
        Assert.InRange(Difference(plain, Render()), 0, 2);
    }

    [Fact]
    public void Screen_fog_covers_the_ground_and_spares_what_is_high()
    {
        Allow<SrpHightFogSetting>();
        var fog = Disabled<SrpHightFog>();
        fog.material = MaterialOf("ScreenHeightFog");
        fog.material.SetVector("_Heights", new Vector4(-0.5f, 0f, 0f, 0f));
        var plain = Render();
        fog.Enabled = true;
        Assert.InRange(DifferenceAround(FarPosts, plain, Render(), reach: 1), 0, 2);
        AssertRobust(Switch(fog));

        // From inside, the fog fades out above the horizon.
        fog.material.SetVector("_Heights", new Vector4(0f, 4f, 0f, 0f));
        fog.Enabled = true;
        Render();
        var (low, high) = (ColorAt(new Vector3(-8f, 1f, 15f)).R, ColorAt(new Vector3(-8f, 10f, 15f)).R);
        Assert.True(low > 130 && high < low - 30, $"{low}, {high}");
    }

    [Fact]
    public void Material_fog_needs_its_profile_entry()
    {
        var entry = Allow<SrpMatHeightFogSetting>();
        var fog = Disabled<SrpMatHeightFog>();
        (fog.heightColor, fog.depthStart, fog.depthEnd) = (Color.White, 0f, 6f);
        AssertRobust(Switch(fog));

        var plain = Render();
        entry.active = false;
        fog.Enabled = true;
        Assert.Equal(0, Difference(plain, Render()));
    }

    [Fact]
    public void The_sun_flares_wherever_its_object_stands()
    {
        Allow<SRPLensFlareSetting>();
        var asset = DataAsset.Create<LensFlareAsset>();
        asset.flareSprite = new Texture2D(1, 1);
        asset.flareSprite.SetPixels([Color.White]);
        asset.flareSprite.Apply();
        asset.spriteBlocks.Add(new SpriteData { block = new Rect(0f, 0f, 1f, 1f), scale = 8f, color = Color.White });
        var flare = new GameObject("sun").AddComponent<LensFareCom>();
        (flare.lightData.asset, flare.lightData.directional) = (asset, true);
        flare.Transform.SetPositionAndRotation(new Vector3(0f, 0f, -50f), Quaternion.CreateFromYawPitchRoll(MathF.PI - 0.3f, 0.3f, 0f));

        Render();
        Render();
        Assert.True(ColorAt(Camera.Transform.Position - flare.Transform.Forward * 10f).R > 200);

        var cloud = new GameObject("cloud") { Layer = 9 }.AddComponent<BoxCollider>();
        cloud.Transform.Position = Camera.Transform.Position - flare.Transform.Forward * 10f;
        flare.lightData.ignoreLayers = 1 << 9;
        for (var hidden = 0f; hidden <= 0.1f; hidden += Time.DeltaTime)
            Frame.Run();
        Assert.True(ColorAt(cloud.Transform.Position).R < 50);
        flare.lightData.ignoreLayers = 0;
        AssertRobust(Switch(flare));
    }

    [Fact]
    public void A_projected_shadow_falls_behind_its_caster()
    {
        var projector = new GameObject("projector").AddComponent<Projector>();
        (projector.Orthographic, projector.OrthographicSize, projector.IgnoreLayers) = (true, 3f, 1u << 8);
        projector.Material = MaterialOf("ProjectedShadow");
        projector.Transform.SetPositionAndRotation(new Vector3(0f, 4f, 4f), Quaternion.CreateFromYawPitchRoll(MathF.PI, MathF.PI / 4f, 0f));
        var shadow = new ShadowProject();
        shadow.SetProjector(projector, 1u << 8, MaterialOf("ProjectedShadowCaster"), RtDimensionSize.Full);
        var setEnabled = Switch(shadow, PassEvent.AfterRenderingOpaques);
        setEnabled(true);

        Render();
        Assert.True(ColorAt(new Vector3(1f, -1f, -0.4f)).R + 30 < ColorAt(new Vector3(2.3f, -1f, -0.4f)).R);
        AssertRobust(setEnabled);
    }

    [Fact]
    public void A_reversed_ring_closes_from_afar()
    {
        Allow<SrpSceneEffectGradientSetting>();
        var ring = new GameObject("ring").AddComponent<SceneEffectGradientSetting>();
        ring.edgeMoveSpeed = 0f;
        Render();
        Assert.True(ColorAt(Pillar) is { G: > 200, R: < 90 });

        ring.isReverse = true;
        Render();
        var grey = ColorAt(Pillar);
        Assert.True(grey.R > 90 && Math.Abs(grey.R - grey.G) <= 1, $"{grey}");
    }

    [Fact]
    public void Feature_assets_process_the_image_and_redraw_layers()
    {
        Allow(typeof(ScriptableRenderObjects));
        Allow(typeof(ScriptableRenderFeature));
        var redraw = DataAsset.Create<ScriptableRenderObjects>();
        (redraw.layer, redraw.overrideOpaqueMaterial) = (1u << 8, MaterialOf("ProjectedShadowCaster"));
        var ripple = DataAsset.Create<ScriptableRenderFeature>();
        (ripple.renderType, ripple.material) = (RenderType.ProcessIRT, MaterialOf("WaveDistortion"));
        Pipeline.renderFeatures.AddRange([redraw, ripple]);

        var still = Render();
        Assert.Equal(255, ColorAt(Pillar).R);
        ripple.material.SetVector("_Distortion_Params", new Vector4(5f, 10f, 1f, 0f));
        Assert.True(Difference(still, Render()) > 50);
    }

    [Fact]
    public void Three_surfaces_reflect_for_the_UI_camera_and_a_fourth_warns()
    {
        var settings = DataAsset.Create<QZFeaturesSettings>();
        settings.uiReflection = new UIReflectionSetting { enable = true };
        settings.AddFeatureSetting(FeaturesName.UIReflection, settings.uiReflection);
        Pipeline.featuresSetting = settings;
        Pipeline.optimizeSetting.forceRenderUIOpaque = true;
        AddCamera("UICamera", depth: 1, CameraClear.Color).Transform.Position = Camera.Transform.Position;
        var material = MaterialOf("Reflective");
        material.SetKeyword("UI_REFLECTION", true);
        UIReflection AddSurface(float x) => Box(new Vector3(x, -0.9f, 0f), new Vector3(10f, 0.01f, 10f), material).AddComponent<UIReflection>();

        UIReflection[] surfaces = [AddSurface(0f), AddSurface(50f), AddSurface(100f)];
        Assert.Empty(Warnings(static () => Render()));
        Render();
        Assert.True(ColorAt(MirroredPillar) is { G: > 120, R: < 90 }, $"{ColorAt(MirroredPillar)}");

        surfaces[1].Enabled = false;
        EngineObject.DestroyNow(surfaces[1].GameObject);
        AddSurface(150f);
        AddSurface(200f);
        Assert.Contains("反射水", Assert.Single(Warnings(static () => Render())), StringComparison.Ordinal);
    }

    [Fact]
    public void A_UI_image_is_blurred_along_both_axes()
    {
        Allow<SrpUIBlurSetting>();
        AddCamera("UICamera", depth: 1, CameraClear.Color);
        var dot = new Texture2D(16, 16);
        dot.SetPixels([.. Enumerable.Range(0, 256).Select(static i => i == 8 * 16 + 8 ? Color.White : Color.Black)]);
        dot.Apply();
        var image = new GameObject("image").AddComponent<RawImage>();
        var blur = image.GameObject.AddComponent<SrpUIBlur>();
        (blur.texture, blur.blurFactor) = (dot, 32f);

        Render();
        var pixels = image.Texture!.ReadPixels();
        Assert.True(pixels[8 * 16 + 10].R > 0.01f && pixels[10 * 16 + 8].R > 0.01f && pixels[0].R == 0f);
        var blurred = image.Texture;
        foreach (var other in (ReadOnlySpan<Texture?>)[dot, null])
        {
            image.Texture = other;
            Render();
            Assert.Same(blurred, image.Texture);
        }
        blur.Enabled = false;
        Assert.Null(image.Texture);
    }

    [Fact]
    public void A_blurred_UI_image_keeps_its_transparency_without_a_dark_fringe()
    {
        Allow<SrpUIBlurSetting>();
        AddCamera("UICamera", depth: 1, CameraClear.Color);
        var half = new Texture2D(16, 16) { WrapMode = TextureWrapMode.Clamp };
        half.SetPixels([.. Enumerable.Range(0, 256).Select(static i => i % 16 < 8 ? Color.White : Color.Clear)]);
        half.Apply();
        var image = new GameObject("image").AddComponent<RawImage>();
        var blur = image.GameObject.AddComponent<SrpUIBlur>();
        (blur.texture, blur.blurFactor) = (half, 32f);

        Render();
        var row = image.Texture!.ReadPixels()[(8 * 16)..];
        Assert.Equal(0f, row[14].A);
        Assert.InRange(row[8].A, 0.2f, 0.5f);
        Assert.InRange(row[8].R, 0.98f, 1.01f);
    }

    private static Action<bool> Switch(Behaviour effect) => on => effect.Enabled = on;

    private static T Disabled<T>() where T : Behaviour, new()
    {
        var effect = new GameObject("effect").AddComponent<T>();
        effect.Enabled = false;
        return effect;
    }

    private Action<bool> Switch(IFeature feature, PassEvent passEvent)
    {
        Allow(feature.GetType());
        return on =>
        {
            Features.Instance.RemoveFeature(feature);
            if (on)
                Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, passEvent);
        };
    }
}
