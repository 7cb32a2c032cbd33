using System.Numerics;
using SrpEngine;
using static SrpEngine.PipelinePostProcessingSetting;

namespace Runtime.Tests.Render.Post;

public sealed class VolumePostTests : EffectTest
{
    private const PostProcessingFlag AllEffects = (PostProcessingFlag)127;

    private static readonly Vector3 BesideLight = BrightLight + new Vector3(0.4f, 0f, 0f);
    private static readonly Vector3 BoxFront = NearBox - new Vector3(0f, 0f, 0.5f);

    private readonly Volume volume;

    public VolumePostTests()
    {
        Pipeline.postProcessing.scenePostProcessing = AllEffects;
        volume = Camera.GameObject.AddComponent<Volume>();
    }

    private VolumeProfile Profile => volume.Profile;

    [Theory]
    [InlineData(PostProcessingFlag.Bloom)]
    [InlineData(PostProcessingFlag.DepthOfField)]
    [InlineData(PostProcessingFlag.ColorLut)]
    [InlineData(PostProcessingFlag.AmbientOcclusion)]
    [InlineData(PostProcessingFlag.RadiaBlur)]
    [InlineData(PostProcessingFlag.MotionBlur)]
    public void An_effect_shows_only_while_the_cameras_mask_allows_it(PostProcessingFlag effect)
    {
        var plain = Render();
        SwitchOn(effect);
        Assert.True(Difference(plain, Render()) > 20);

        Pipeline.postProcessing.scenePostProcessing = AllEffects & ~effect;
        Assert.Equal(0, Difference(plain, Render()));
    }

    [Fact]
    public void Distortion_needs_any_bit_of_the_mask_and_a_tagged_camera()
    {
        var plain = Render();
        SwitchOn(PostProcessingFlag.Distortion);
        Pipeline.postProcessing.scenePostProcessing = PostProcessingFlag.RadiaBlur;
        Assert.True(Difference(plain, Render()) > 20);

        Camera.GameObject.Tag = "UISceneCamera";
        Assert.Equal(0, Difference(plain, Render()));
    }

    [Fact]
    public void All_effects_together_stand_resizing_and_switching()
    {
        SwitchOn(AllEffects);
        // The baked table stays with the pipeline.
        Render();
        AssertRobust(on => volume.Enabled = on);
    }

    [Fact]
    public void An_image_that_needs_no_effect_at_the_end_is_drawn_on_the_screen_itself()
    {
        Pipeline.quality.isHDR = false;
        Pipeline.depthmap = DepthMapOption.DelayBlit;
        SwitchOn(PostProcessingFlag.ColorLut | PostProcessingFlag.RadiaBlur);
        RenderTexture? image = null;
        var feature = new Feature { OnPass = _ => image = RenderTarget.Instance.GetIntermediateColorRT() };
        Feature.Allow(Pipeline, feature);
        Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, PassEvent.AfterRenderingPostProcessing);
        foreach (var effects in (ReadOnlySpan<PostProcessingFlag>)[0, PostProcessingFlag.ColorLut, PostProcessingFlag.RadiaBlur, AllEffects, 0])
        {
            Pipeline.postProcessing.scenePostProcessing = effects;
            var changed = Render();
            Assert.Equal(0, Difference(changed, Render()));
            Assert.Same(Display.Screen, image);
        }

        // Without the feature, the last effect itself draws on the screen.
        Features.Instance.RemoveFeature(feature);
        Render();
        Pipeline.postProcessing.scenePostProcessing = AllEffects;
        var graded = Render();
        Assert.Equal(0, Difference(graded, Render()));
    }

    [Theory]
    [InlineData(1334, 750, 8, 8)]
    [InlineData(1334, 750, 3, 3)]
    [InlineData(64, 20, 20, 5)]
    [InlineData(3, 3, 8, 1)]
    [InlineData(0, 0, 0, 1)]
    public void The_bloom_pyramid_is_limited_by_size_and_setting(int width, int height, int setting, int levels) =>
        Assert.Equal(levels, BloomPost.LevelCount(width, height, setting));

    [Theory]
    [InlineData(8, RtDimensionSize.Full)]
    [InlineData(1, RtDimensionSize.Percent20)]
    public void Bloom_glows_around_bright_pixels_only(int pyramidSize, RtDimensionSize prefilterSize)
    {
        (Pipeline.postProcessing.bloomPyramidSize, Pipeline.postProcessing.bloomPrefilterSize) = (pyramidSize, prefilterSize);
        var plain = Render();
        SwitchOn(PostProcessingFlag.Bloom);
        Profile.Get<Bloom>()!.scatter.Override(0.3f);
        var glowing = Render();

        Assert.True(DifferenceAround(BesideLight, plain, glowing, reach: 2) > 20);
        Assert.True(DifferenceAround(BoxFront, plain, glowing) <= 4);
    }

    [Fact]
    public void Lens_dirt_colours_the_glow()
    {
        SwitchOn(PostProcessingFlag.Bloom);
        var beside = BrightLight + new Vector3(0.8f, 0f, 0f);
        Render();
        var clean = ColorAt(beside);
        Profile.Get<Bloom>()!.dirtTexture.Override(Texture2D.Red);
        Profile.Get<Bloom>()!.dirtIntensity.Override(3f);
        Render();

        Assert.True(ColorAt(beside).R > clean.R + 20);
        Assert.Equal(clean.G, ColorAt(beside).G);
    }

    [Fact]
    public void The_radial_blur_tints_the_edges_only_while_it_distorts()
    {
        SwitchOn(PostProcessingFlag.RadiaBlur);
        Profile.Get<RadiaBlur>()!.additionalColor.Override(new Color(0f, 1f, 0f));
        Assert.Equal(0, Draw(0f, 1f).G);

        Profile.Get<RadiaBlur>()!.distortStrength.Override(0.5f);
        Assert.True(Draw(0f, 1f).G > 200);
    }

    [Theory]
    [InlineData(DepthOfFieldMode.Gaussian)]
    [InlineData(DepthOfFieldMode.Kernels)]
    public void Depth_of_field_blurs_the_distance_and_keeps_the_focus_sharp(DepthOfFieldMode mode)
    {
        var plain = Render();
        SwitchOn(PostProcessingFlag.DepthOfField);
        Profile.Get<DepthOfField>()!.mode.Override(mode);
        var blurred = Render();

        Assert.True(DifferenceAround(FarPosts, plain, blurred) > 20);
        Assert.True(DifferenceAround(BoxFront - new Vector3(0f, 0.5f, 0f), plain, blurred, reach: 1) <= 8);
    }

    [Fact]
    public void The_lens_matches_the_thin_lens_formula_and_stays_finite_at_the_focal_length()
    {
        Assert.Equal(0.00093473f, PostMaths.Lens(10f, 50f, 5.6f, 1080).Coefficient, 1e-7f);
        var (distance, coefficient) = PostMaths.Lens(0.1f, 300f, 1f, 1080);
        Assert.Equal(0.3f, distance, 1e-6f);
        Assert.True(float.IsFinite(coefficient));
    }

    [Fact]
    public void Occlusion_darkens_creases_and_leaves_the_image_at_full_size()
    {
        var plain = Render();
        SwitchOn(PostProcessingFlag.AmbientOcclusion);
        var occluded = Render();

        Assert.True(DifferenceAround(BoxFront - new Vector3(0f, 0.5f, 0f), plain, occluded) > 10);
        Assert.True(DifferenceAround(FarPosts, plain, occluded) <= 2);
    }

    [Theory]
    [InlineData("_MainTex", true)]
    [InlineData("_SSAO_SrcTexture", false)]
    public void An_occlusion_shader_of_a_games_own_reads_the_image(string name, bool isFullSize)
    {
        var plain = Render();
        var front = ColorAt(BoxFront);
        SwitchOn(PostProcessingFlag.AmbientOcclusion);
        var pass = $"\npass Copy\n    fullscreen\n    fragment\n        uniform sampler2D _SSAO_SrcTexture;\n        void main() {{ target = tap({name}, uv).gbra; }}\n    end";
        Pipeline.builtinResources.postShaders.ambientOcclusion =
            Shader.Create($"shader \"Test/Occlusion\"\ncommon\n#include \"post.glsl\"\nend{string.Concat(Enumerable.Repeat(pass, 5))}", "occlusion.shader");
        var copy = Render();
        Near(new Color32(front.G, front.B, front.R, front.A), ColorAt(BoxFront));
        var isSharp = Enumerable.Range(0, plain.Rgba.Length / 4).All(i => copy.Rgba[4 * i] == plain.Rgba[4 * i + 1]);
        Assert.Equal(isFullSize, isSharp);
    }

    [Fact]
    public void Grading_follows_blended_changes_and_each_cameras_own_settings()
    {
        Render();
        var red = ColorAt(BoxFront);
        Profile.Add<ColorAdjustments>().saturation.Override(-100f);
        volume.Weight = 0.001f;
        Render();
        Near(red, ColorAt(BoxFront), tolerance: 4);

        volume.Weight = 1f;
        Pipeline.postProcessing.uiPostProcessing = AllEffects;
        var inset = AddCamera("UISceneCamera", depth: 1, CameraClear.Color);
        (inset.Viewport, inset.CullingMask, inset.BackgroundColor) = (new Rect(0.8f, 0f, 0.2f, 0.2f), 0, new Color(1f, 0f, 0f));
        inset.GameObject.Layer = 5;
        inset.GameObject.AddComponent<Volume>().Profile.Add<ColorAdjustments>().hueShift.Override(120f);
        Render();

        var grey = ColorAt(BoxFront);
        Assert.InRange(grey.R - grey.B, -3, 3);
        Near(new Color32(0, 255, 0, 255), At(Display.Screen, 0.9f, 0.1f), tolerance: 4);
    }

    [Fact]
    public void An_authored_table_replaces_the_other_grading()
    {
        Render();
        var red = ColorAt(BoxFront);
        var table = new Texture2D(1024, 32);
        table.SetPixels([.. Enumerable.Range(0, 1024 * 32).Select(static i => new Color(i % 1024 / 32 / 31f, i / 1024 / 31f, i % 32 / 31f))]);
        table.Apply();
        Profile.Add<ColorLookup>().texture.Override(table);
        Profile.Add<ColorAdjustments>().postExposure.Override(-5f);
        Render();

        Near(new Color32(red.B, red.G, red.R, red.A), ColorAt(BoxFront));
    }

    [Fact]
    public void Features_after_post_processing_reach_the_screen()
    {
        SwitchOn(PostProcessingFlag.Bloom);
        var feature = new Feature
        {
            OnPass = static _ =>
            {
                var commands = CommandBuffer.Get();
                commands.Blit(Texture2D.Red, RenderTarget.Instance.GetIntermediateColorRT());
                commands.Execute();
                CommandBuffer.Release(commands);
            },
        };
        Feature.Allow(Pipeline, feature);
        Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, PassEvent.AfterRenderingPostProcessing);

        Near(new Color32(255, 0, 0, 255), Draw(0.5f, 0.5f));
    }

    [Fact]
    public void Missing_shaders_warn_once_each_and_leave_the_image_unchanged()
    {
        var plain = Render();
        SwitchOn(AllEffects);
        Pipeline.builtinResources.postShaders = new PipelineResources.PostShaders();
        Pipeline.builtinResources.postMaterials.radiaBlurMat = null;

        Assert.Equal(7, Warnings(Frame.Run).Count);
        Assert.Empty(Warnings(Frame.Run));
        Assert.True(Difference(plain, Render()) <= 1);
    }

    [Fact]
    public void The_helper_edits_its_own_volume_and_ramps_the_wave()
    {
        var shared = DataAsset.Create<VolumeProfile>();
        shared.Add<Bloom>();
        shared.Add<WhiteBalance>().temperature.Override(20f);
        volume.SharedProfile = shared;
        var helper = Camera.GameObject.AddComponent<PostEffectHelper>();
        var wave = Profile.Get<Distortion>()!;
        Assert.False(wave.Active);

        helper.OpenBloom(false);
        helper.OpenDepthOfField(true, 1f, 2f, 1f);
        Assert.Equal((false, true), (Profile.Get<Bloom>()!.Active, shared.Get<Bloom>()!.Active));

        helper.StartDistortion(0f, 1f, 0.07f);
        Frame.Run();
        Frame.Run();
        Assert.Equal(4f / 7f, wave.waveStrength.Value, 1e-4f);
        Frame.Run();
        Frame.Run();
        Assert.False(wave.Active);

        var lut = new PostEffectColorLut(Camera).ColorLut!;
        Assert.False(lut.IsProcedureColorLutTextureDirty);
        helper.ApplySetting();
        Assert.True(lut.IsProcedureColorLutTextureDirty);
    }

    private void SwitchOn(PostProcessingFlag effects)
    {
        if (effects.HasFlag(PostProcessingFlag.Bloom))
            Profile.Add<Bloom>().intensity.Override(1f);
        if (effects.HasFlag(PostProcessingFlag.ColorLut))
            Profile.Add<WhiteBalance>().temperature.Override(80f);
        if (effects.HasFlag(PostProcessingFlag.Distortion))
            Profile.Add<Distortion>().mode.Override(DistortionMode.Wave);
        if (effects.HasFlag(PostProcessingFlag.RadiaBlur))
            Profile.Add<RadiaBlur>().blurFactor.Override(0.05f);
        if (effects.HasFlag(PostProcessingFlag.MotionBlur))
        {
            Profile.Add<MotionBlur>().blurSpread.Override(0.5f);
            Profile.Add<MotionBlur>().waveStrength.Override(3f);
        }
        if (effects.HasFlag(PostProcessingFlag.DepthOfField))
        {
            var depthOfField = Profile.Add<DepthOfField>();
            depthOfField.mode.Override(DepthOfFieldMode.Gaussian);
            depthOfField.gaussianEnd.Override(12f);
            depthOfField.focusDistance.Override(3.5f);
            depthOfField.focalLength.Override(30f);
        }
        if (effects.HasFlag(PostProcessingFlag.AmbientOcclusion))
        {
            var occlusion = Profile.Add<AmbientOcclusion>();
            occlusion.openSSAO.Override(true);
            occlusion.mode.Override(RtDimensionSize.Percent50);
            occlusion.radius.Override(0.5f);
            occlusion.intensity.Override(1f);
        }
    }
}
