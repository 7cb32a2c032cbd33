using System.Numerics;
using QZPostProcessing;

namespace Runtime.Tests.Render.Post;

public sealed class LayerPostTests : EffectTest
{
    private static readonly Vector3 BoxFront = NearBox - new Vector3(0f, 0f, 0.5f);

    private readonly QZPostProcessLayer layer;
    private readonly QZPostProcessVolume volume;
    private readonly ImageData plain;

    public LayerPostTests()
    {
        GraphicsSettings.PipelineAsset = null;
        plain = Render();
        layer = Camera.GameObject.AddComponent<QZPostProcessLayer>();
        volume = AddVolume();
    }

    [Fact]
    public void Neutral_grading_leaves_the_image_as_it_is()
    {
        Assert.InRange(Difference(plain, Render()), 0, 1);
        Add<QZColorGrading>(volume).postExposure.Override(3f);
        Assert.InRange(Difference(plain, Render()), 0, 2);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(0, 6)]
    [InlineData(30, 0)]
    public void Bloom_glows_beside_bright_pixels_whatever_the_pyramid_settings(int diffusion, int divisor)
    {
        var bloom = Add<QZBloom>(volume);
        bloom.intensity.Override(5f);
        bloom.diffusion.Override(diffusion);
        bloom.anamorphicRatio.Override(divisor);

        Assert.True(DifferenceAround(BrightLight + new Vector3(0.35f, 0f, 0f), plain, Render(), reach: 1) > 20);
    }

    [Fact]
    public void Lens_dirt_colours_the_glow()
    {
        var beside = BrightLight + new Vector3(0.35f, 0f, 0f);
        var bloom = Add<QZBloom>(volume);
        bloom.dirtIntensity.Override(20f);
        var dirt = new Texture2D(1, 1);
        dirt.SetPixels([new Color(0f, 1f, 0f)]);
        dirt.Apply();
        bloom.dirtTexture.Override(dirt);
        Frame.Run();

        Assert.True(ColorAt(beside).G > ColorAt(beside).R + 40, $"{ColorAt(beside)}");
    }

    [Theory]
    [InlineData(256, 1f, true)]
    [InlineData(256, 0f, false)]
    [InlineData(512, 1f, false)]
    public void An_authored_strip_maps_colours_if_its_shape_fits(int width, float contribution, bool swapsRedAndBlue)
    {
        var red = ColorAt(BoxFront);
        var strip = new Texture2D(width, 16);
        strip.SetPixels([.. Enumerable.Range(0, width * 16).Select(i => new Color(i % width / 16 / 15f, i / width / 15f, i % 16 / 15f))]);
        strip.Apply();
        var grading = Add<QZColorGrading>(volume);
        grading.ldrLut.Override(strip);
        grading.ldrLutContribution.Override(contribution);
        Frame.Run();

        Near(swapsRedAndBlue ? new Color32(red.B, red.G, red.R, red.A) : red, ColorAt(BoxFront), tolerance: 3);
    }

    [Fact]
    public void Depth_of_field_blurs_the_distance_from_its_first_frame_on()
    {
        AddDepthOfField();
        var blurred = Render();

        Assert.True(DifferenceAround(FarPosts, plain, blurred) > 20);
        Assert.True(DifferenceAround(BoxFront - new Vector3(0f, 0.5f, 0f), plain, blurred, reach: 1) <= 8);
    }

    [Theory]
    [InlineData(0.01f, false)]
    [InlineData(0.5f, true)]
    [InlineData(0.9f, false)]
    public void The_wave_shows_only_inside_its_range(float strength, bool shows)
    {
        Add<QZWave>(volume).waveStrength.Override(strength);
        layer.OnInitBundles();
        Assert.Equal(shows, Difference(plain, Render()) > 20);
    }

    [Fact]
    public void All_effects_together_stand_resizing_and_switching()
    {
        Add<QZBloom>(volume).intensity.Override(5f);
        Add<QZWave>(volume).waveStrength.Override(0.5f);
        AddDepthOfField().focusDistance.Override(0f);
        var hueCurve = Add<QZColorGrading>(volume).hueVsSatCurve;
        (hueCurve.overrideState, hueCurve.value!.curve) = (true, AnimationCurve.Smooth(0.2f, 0f, 0.7f, 1f));

        AssertRobust(on => layer.Enabled = on);
    }

    [Fact]
    public void Global_volumes_on_the_mask_blend_by_priority_and_weight()
    {
        Add<QZBloom>(volume).intensity.Override(4f);
        volume.weight = 0.5f;
        Assert.Equal(2.5f, BlendedIntensity());

        var other = AddVolume();
        Add<QZBloom>(other).intensity.Override(8f);
        other.weight = 2f;
        Assert.Equal(8f, BlendedIntensity());
        other.priority = -1f;
        Assert.Equal(6f, BlendedIntensity());

        (layer.volumeLayer, other.GameObject.Layer) = (1, 7);
        Assert.Equal(2.5f, BlendedIntensity());
        volume.profile.SetQualityChange(2);
        Assert.Equal(1f, BlendedIntensity());
        (other.GameObject.Layer, other.isGlobal) = (0, false);
        Assert.Equal(1f, BlendedIntensity());

        float BlendedIntensity()
        {
            Frame.Run();
            return ((QZBloom)layer.GetBundle<QZBloom>().settings).intensity;
        }
    }

    [Fact]
    public void One_layers_curves_do_not_reach_another_layer()
    {
        var curve = Add<QZColorGrading>(volume).masterCurve;
        (curve.overrideState, curve.value!.curve) = (true, AnimationCurve.Linear(0f, 1f, 1f, 0f));
        layer.volumeLayer = 1;
        var inset = AddCamera(GameObject.Untagged, depth: 1, CameraClear.Color);
        (inset.Viewport, inset.CullingMask, inset.BackgroundColor) = (new Rect(0.8f, 0f, 0.2f, 0.2f), 0, Color.White);
        inset.GameObject.AddComponent<QZPostProcessLayer>().volumeLayer = 2;
        var neutral = AddVolume();
        neutral.GameObject.Layer = 1;
        Add<QZColorGrading>(neutral);
        Frame.Run();

        Near(new Color32(51, 204, 204, 255), ColorAt(BoxFront), tolerance: 3);
        Near(Color32.White, At(Display.Screen, 0.9f, 0.1f));
    }

    [Fact]
    public void The_grading_debugger_hands_the_uber_pass_a_neutral_table()
    {
        Camera.GameObject.AddComponent<QZBloomDebug>();
        Camera.GameObject.AddComponent<QZColorGradingDebug>();
        var context = new QZPostProcessRenderContext { command = new(), resources = QZRuntimeUtilities.defaultResources, propertySheets = new() };
        context.uberSheet = context.propertySheets.Get(context.resources.shaders.uber);

        layer.RenderBuiltinsDebug(context);
        context.command.Execute();

        // The strip runs from black to white, with green rising upwards.
        var table = (RenderTexture)context.uberSheet.properties.GetTexture(Shader.Id("_Lut2D"))!;
        Near(new Color32(0, 0, 0, 255), At(table, 0f, 0f));
        Near(new Color32(0, 255, 0, 255), At(table, 0f, 1f));
        Near(Color32.White, At(table, 1f, 1f));
        context.propertySheets.Release();
    }

    [Fact]
    public void Colours_and_vectors_blend_in_every_component()
    {
        var (colour, vector) = (new QZColorParameter(), new QZVector4Parameter());
        colour.Interp(new Color(0, 0, 0, 0), new Color(4, 8, 12, 1), 0.25f);
        vector.Interp(default, new(4, 8, 12, 1), 0.25f);
        Assert.Equal((new Color(1, 2, 3, 0.25f), new System.Numerics.Vector4(1, 2, 3, 0.25f)), (colour.value, vector.value));
    }

    [Fact]
    public void A_missing_shader_is_reported_once_and_the_image_passes_unchanged()
    {
        layer.m_Resources = DataAsset.Create<QZPostProcessResources>();
        layer.m_Resources.shaders.lut2DBaker = null;
        Add<QZBloom>(volume).intensity.Override(5f);
        Add<QZColorGrading>(volume);
        Frame.Run();

        Assert.InRange(Difference(plain, Render()), 0, 1);
        Assert.Contains("Invalid shader", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_parameter_that_a_script_has_cleared_is_reported_once_and_the_image_passes_unchanged()
    {
        ((QZBloom)layer.GetBundle<QZBloom>().settings).threshold = null!;
        Frame.Run();

        Assert.InRange(Difference(plain, Render()), 0, 1);
        Assert.Single(TakeErrors());
    }

    [Theory]
    [InlineData(0f, 1f, 1f, 1f)]
    [InlineData(100f, 1.2131f, 1.0394f, 0.4538f)]
    [InlineData(-100f, 0.7652f, 1.1778f, 3.9047f)]
    public void White_balance_gives_the_known_cone_factors(float temperature, float l, float m, float s) =>
        Assert.InRange(Vector3.Distance(new Vector3(l, m, s), QZColorUtilities.ComputeColorBalance(temperature, 0f)), 0f, 2e-4f);

    [Theory]
    [InlineData(0f, 0f, 0f, 1f)]
    [InlineData(0.6f, 0.7f, 0.5f, 1.4f)]
    public void The_filmic_curve_rises_without_a_jump_to_one_at_its_white_point(float toe, float shoulder, float angle, float gamma)
    {
        var curve = new QZHableCurve();
        curve.Init(toe, 0.5f, shoulder, 2f, angle, gamma);
        var values = Enumerable.Range(0, 1001).Select(i => curve.Eval(i / 1000f * curve.whitePoint)).ToArray();

        Assert.Equal(0f, values[0]);
        Assert.Equal(1f, values[^1], 1e-4f);
        Assert.All(values.Zip(values[1..]), static pair => Assert.InRange(pair.Second - pair.First, -1e-6f, 0.01f));
    }

    private static QZPostProcessVolume AddVolume()
    {
        var added = new GameObject("volume").AddComponent<QZPostProcessVolume>();
        added.isGlobal = true;
        return added;
    }

    private static T Add<T>(QZPostProcessVolume owner) where T : QZPostProcessEffectSettings
    {
        var settings = DataAsset.Create<T>();
        settings.enabled.Override(true);
        owner.profile.settings.Add(settings);
        return settings;
    }

    private QZDepthOfField AddDepthOfField()
    {
        var settings = Add<QZDepthOfField>(volume);
        settings.focusDistance.Override(3.5f);
        settings.aperture.Override(3f);
        return settings;
    }
}
