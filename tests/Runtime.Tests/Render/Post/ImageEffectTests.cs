using System.Numerics;

namespace Runtime.Tests.Render.Post;

public sealed class ImageEffectTests : EffectTest
{
    private static readonly Vector3 BoxFront = NearBox - new Vector3(0f, 0f, 0.5f);

    private readonly ImageData plain;

    public ImageEffectTests()
    {
        GraphicsSettings.PipelineAsset = null;
        plain = Render();
    }

    [Fact]
    public void Effects_that_fail_or_draw_nothing_pass_the_image_on_over_an_earlier_cameras()
    {
        var overlay = AddCamera(GameObject.Untagged, depth: 1, CameraClear.Depth);
        (overlay.CullingMask, overlay.Viewport) = (0, new Rect(0.25f, 0.125f, 0.5f, 0.5f));
        overlay.GameObject.AddComponent<IdleEffect>();
        overlay.GameObject.AddComponent<IdleEffect>().Fails = true;

        Assert.InRange(Difference(plain, Render()), 0, 1);
        Assert.Single(TakeErrors());
    }

    [Theory]
    [InlineData(nameof(PostEffects.EnableBloom))]
    [InlineData(nameof(PostEffects.EnableColorCurve))]
    [InlineData(nameof(PostEffects.EnableSaturation))]
    [InlineData(nameof(PostEffects.EnableVignette))]
    [InlineData(nameof(PostEffects.EnableBlur))]
    [InlineData(nameof(PostEffects.EnableMotionBlur))]
    public void Each_stage_shows_and_switches_the_component(string stageName)
    {
        var effects = Camera.GameObject.AddComponent<PostEffects>();
        (effects.saturation, effects.bloomBlurSpread, effects.redChannelCurve) = (0f, 10f, AnimationCurve.Linear(0f, 1f, 1f, 0f));
        var stage = typeof(PostEffects).GetProperty(stageName)!;
        Assert.False(effects.Enabled);

        stage.SetValue(effects, true);
        Assert.True(Difference(plain, Render()) > 15);
        stage.SetValue(effects, false);
        Assert.False(effects.Enabled);
    }

    [Fact]
    public void Motion_blur_keeps_the_result_of_the_other_stages()
    {
        var effects = Camera.GameObject.AddComponent<PostEffects>();
        (effects.saturation, effects.EnableSaturation, effects.EnableMotionBlur) = (0f, true, true);
        Frame.Run();

        var grey = ColorAt(BoxFront);
        Assert.InRange(grey.R - grey.B, -1, 1);
    }

    [Fact]
    public void A_child_camera_chooses_what_glows()
    {
        var child = new GameObject("Camera").AddComponent<Camera>();
        child.Transform.SetParent(Camera.Transform, false);
        (child.Enabled, child.ClearMode, child.BackgroundColor, child.CullingMask) = (false, CameraClear.Color, Color.Black, 1u << 3);
        var glowing = new Vector3(2f, 0f, 0f);
        Box(glowing, Vector3.One, Flat(new Color(0f, 1f, 0f))).Layer = 3;
        var before = Render();
        var effects = Camera.GameObject.AddComponent<PostEffects>();
        (effects.bloomIntensity, effects.bloomBlurSpread, effects.EnableBloom) = (2f, 10f, true);
        var after = Render();

        Assert.True(DifferenceAround(glowing, before, after, reach: 14) > 20);
        Assert.InRange(DifferenceAround(BrightLight, before, after), 0, 1);
    }

    [Fact]
    public void A_stage_without_its_shader_warns_and_turns_itself_off()
    {
        var effects = Camera.GameObject.AddComponent<PostEffects>();
        effects.brightPassShader = null;

        Assert.Equal(["The system does not support the bright pass shader, turn off the bloom."], Warnings(() => effects.EnableBloom = true));
        Assert.Equal(0, Difference(plain, Render()));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void The_lookup_strip_maps_colours_in_both_layouts(int dimension)
    {
        var red = ColorAt(BoxFront);
        var strip = new Texture2D(256, 16);
        strip.SetPixels([.. Enumerable.Range(0, 256 * 16).Select(static i => new Color(i % 256 / 16 / 15f, 1f - i / 256 / 15f, i % 16 / 15f))]);
        strip.Apply(keepReadable: false);
        var effect = Camera.GameObject.AddComponent<MobilePostProcessing>();
        (effect.LUT, effect.LutAmount, effect.LutDimension, effect.SourceLut, effect.ImageFiltering) = (true, 1f, dimension, strip, true);
        Frame.Run();

        Near(new Color32(red.B, red.G, red.R, red.A), ColorAt(BoxFront));
    }

    [Fact]
    public void All_image_effects_together_stand_resizing_and_switching()
    {
        var effects = Camera.GameObject.AddComponent<PostEffects>();
        var blur = Camera.GameObject.AddComponent<GaussianBlur>();
        var mobile = Camera.GameObject.AddComponent<MobilePostProcessing>();
        (mobile.Bloom, mobile.NumberOfPasses, mobile.ChromaticAberration, mobile.Vignette) = (true, 5, true, true);

        AssertRobust(on => effects.EnableBloom = effects.EnableColorCurve = effects.EnableBlur = blur.Enabled = mobile.Enabled = on);
    }

    [Fact]
    public void The_mirror_shows_the_nearest_object_above_it_and_nothing_from_below()
    {
        const float surface = -0.9f;
        var pond = Box(new Vector3(0f, surface, 0f), new Vector3(10f, 0.001f, 10f), new Material(Shader.Find("Brennik/Mirror")));
        pond.GetComponent<MeshRenderer>()!.Material!.SetFloat("_Reflectivity", 1f);
        var mirror = pond.AddComponent<PlanarReflection>();
        mirror.renderTextureScale = 1f;
        Box(new Vector3(1f, 0f, 0f), Vector3.One, Flat(new Color(0f, 1f, 0f)));
        Box(new Vector3(1f, 1f, 3f), new Vector3(3f, 3f, 0.1f), Flat(new Color(1f, 0f, 1f), queue: 2100));
        Frame.Run();

        Near(new Color32(0, 255, 0, 255), ColorAt(new Vector3(1f, 2f * surface, -0.5f)));
        AssertRobust(on => mirror.Enabled = on);
    }

    private sealed class IdleEffect : Behaviour, IImageEffect
    {
        public bool Fails { get; set; }

        public void RenderImage(RenderTexture source, RenderTexture destination)
        {
            if (!Fails)
                return;
            Graphics.Blit(Texture2D.White, destination);
            throw new InvalidOperationException("broken effect");
        }
    }
}
