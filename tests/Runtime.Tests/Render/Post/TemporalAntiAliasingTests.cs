using System.Numerics;
using SrpEngine;
using SrpEngine.Taa;

namespace Runtime.Tests.Render.Post;

public sealed class TemporalAntiAliasingTests : EffectTest
{
    private readonly TAAPassSetting setting = DataAsset.Create<TAAPassSetting>();
    private readonly TAAFeature feature;

    public TemporalAntiAliasingTests()
    {
        feature = new GameObject().AddComponent<TAAFeature>();
        setting.feedback.Override(0.9f);
        setting.rtSize.Override(RtDimensionSize.Full);
        Pipeline.srpFeaturesSetting.components.AddRange([setting, DataAsset.Create<CameraSettingPassSetting>()]);
    }

    [Fact]
    public void The_jitter_cycles_through_eight_Halton_points()
    {
        GameSession.End();
        var offsets = Enumerable.Range(0, 9).Select(static _ => Utils.GenerateRandomOffset()).ToArray();

        Assert.True(offsets[0].IsNear(new Vector2(0f, -1f / 6f)));
        Assert.Equal(0.25f, offsets[2].X);
        Assert.Equal(8, offsets.Distinct().Count());
        Assert.Equal(offsets[0], offsets[8]);
    }

    [Theory]
    [InlineData(false, RtDimensionSize.Full, 0.5)]
    [InlineData(true, RtDimensionSize.Full, 0.5)]
    [InlineData(false, RtDimensionSize.Percent50, 1.0)]
    public void Opaque_edges_converge_to_a_steady_blend_and_the_camera_is_left_as_it_was(bool orthographic, RtDimensionSize historySize, double flicker)
    {
        Camera.Orthographic = orthographic;
        Camera.CullingMask = 1u << 3;
        Camera.BackgroundColor = Color.Black;
        setting.rtSize.Override(historySize);
        var square = Box(Vector3.Zero, new Vector3(3f, 3f, 0.01f), Flat(Color.White));
        square.Layer = 3;
        square.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.2f);
        for (var i = 0; i < 30; i++)
            Frame.Run();
        var image = Render();

        Assert.True(image.Rgba.Count(static value => value is > 60 and < 220) > 100);
        Assert.InRange(MeanDifference(image, Render()), 0.0, flicker);
        Assert.Null(Camera.CustomProjection);
    }

    [Fact]
    public void A_half_size_history_keeps_the_detail_of_textures()
    {
        var stripes = new Texture2D(64, 1) { FilterMode = FilterMode.Point };
        stripes.SetPixels([.. Enumerable.Range(0, 64).Select(static x => x % 2 == 0 ? Color.White : Color.Black)]);
        stripes.Apply();
        var material = Flat(Color.White);
        material.MainTexture = stripes;
        Box(new Vector3(0f, 0f, -3f), new Vector3(3f, 3f, 0.01f), material);
        setting.rtSize.Override(RtDimensionSize.Percent50);
        for (var i = 0; i < 16; i++)
            Frame.Run();

        var image = Render();
        var row = Enumerable.Range(40, 16).Select(x => (int)image.Rgba[(48 * image.Width + x) * 4]).ToArray();
        Assert.True(row.Max() - row.Min() > 200);
    }

    [Fact]
    public void The_history_follows_a_moving_camera()
    {
        var ramp = new Texture2D(2, 1) { WrapMode = TextureWrapMode.Repeat };
        ramp.SetPixels([Color.Black, Color.White]);
        ramp.Apply();
        var material = Flat(Color.White);
        material.MainTexture = ramp;
        material.SetTextureScale("_MainTex", new Vector2(12f, 1f));
        Box(new Vector3(0f, 0f, -3f), new Vector3(12f, 3f, 0.01f), material);
        for (var i = 0; i < 16; i++)
        {
            Camera.Transform.Position += new Vector3(0.05f, 0f, 0f);
            Frame.Run();
        }
        var moving = Display.Screen.Read();
        feature.Enabled = false;

        // A history that stayed in place would lag by a pixel, which is about 8 levels on these ramps.
        Assert.InRange(MeanDifference(moving, Render()), 0.0, 3.0);
    }

    [Fact]
    public void A_still_texture_does_not_shimmer()
    {
        setting.quality = 1;
        var random = new Random(1);
        var gravel = new Texture2D(64, 64);
        gravel.SetPixels([.. Enumerable.Range(0, 64 * 64).Select(_ => Color.Lerp(Color.Black, Color.White, random.NextSingle()))]);
        gravel.Apply();
        var material = Flat(Color.White);
        material.MainTexture = gravel;
        Box(new Vector3(0f, 0f, -3f), new Vector3(3f, 3f, 0.01f), material);
        RunFrames(40);

        var images = Enumerable.Range(0, 8).Select(_ => Render()).ToArray();
        Assert.InRange(images.Zip(images.Skip(1), MeanDifference).Average(), 0.0, 0.5);
    }

    /// <summary>As the eyes of a figure that walks through a still image.</summary>
    [Fact]
    public void What_moves_keeps_its_small_details()
    {
        setting.quality = 1;
        var lines = new Texture2D(8, 1) { FilterMode = FilterMode.Point, WrapMode = TextureWrapMode.Repeat };
        lines.SetPixels([Color.Black, .. Enumerable.Repeat(Color.White, 7)]);
        lines.Apply();
        var material = Flat(Color.White);
        material.MainTexture = lines;
        material.SetTextureScale("_MainTex", new Vector2(6f, 1f));
        var face = Box(new Vector3(0f, 0f, -3f), new Vector3(3f, 3f, 0.01f), material);
        for (var i = 0; i < 16; i++)
        {
            face.Transform.Position += new Vector3(0.03f, 0f, 0f);
            Frame.Run();
        }
        var image = Display.Screen.Read();
        Assert.InRange(Enumerable.Range(35, 40).Min(x => image.Rgba[(48 * image.Width + x) * 4]), 0, 205);
    }

    [Fact]
    public void Without_a_resolve_the_image_is_not_jittered()
    {
        feature.Enabled = false;
        var plain = Render();
        feature.Enabled = true;
        setting.active = false;

        Assert.True(Difference(plain, Render()) <= 1);
    }

    [Fact]
    public void It_stands_resizing_and_switching() => AssertRobust(on => feature.Enabled = on);

    private static double MeanDifference(ImageData a, ImageData b) => a.Rgba.Zip(b.Rgba, static (x, y) => Math.Abs(x - y)).Average();
}
