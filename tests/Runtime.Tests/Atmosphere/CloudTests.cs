using System.Numerics;
using SRPWeatherSystem;

namespace Runtime.Tests.Atmosphere;

public sealed class CloudTests : AtmosphereTest
{
    [Fact]
    public void Volume_clouds_end_at_the_scene_and_the_radial_pass_brightens_them()
    {
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1f, 0f, 0f)));
        var clouds = AddVolumeClouds();
        clouds.qualityConfig = [new() { downSample = DownSample.Down_8 }];
        Near(new Color32(255, 0, 0, 255), Draw(0.5f, 0.5f));
        var plain = Draw(0.5f, 0.8f);
        Near(new Color32(128, 128, 128, 255), plain, tolerance: 5);

        clouds.qualityConfig = [new() { downSample = DownSample.Down_8, enableRadial = true, radialCenter = new Vector4(0.5f, 0.8f, 0.01f, 1f) }];
        Assert.InRange(Draw(0.5f, 0.8f).G, plain.G + 30, plain.G + 60);
    }

    /// <summary>Their light changes slowly, so each texel has nearly the mean of its neighbours.</summary>
    [Fact]
    public void Volume_clouds_in_shade_show_no_pattern()
    {
        var clouds = AddVolumeClouds();
        (clouds.topColor, clouds.botColor, clouds.cloudAbsIntensity) = (Color.White, Color.Black, 0.3f);
        clouds.qualityConfig = [new() { downSample = DownSample.Down_4 }];
        Frame.Run();
        var image = Display.Screen.Read();
        var reds = Enumerable.Range(0, image.Width).Select(x => (int)image.Rgba[(image.Height / 2 * image.Width + x) * 4]).ToArray();
        Assert.InRange(reds[50], 10, 50);
        Assert.All(Enumerable.Range(40, 40), x => Assert.InRange(2 * reds[x] - reds[x - 4] - reds[x + 4], -10, 10));
    }

    [Fact]
    public void Volume_clouds_follow_the_frame_rate_only_in_their_first_frames()
    {
        var clouds = AddVolumeClouds();
        clouds.Transform.LocalScale = Vector3.Zero;
        (Vector2Int tooSlow, Vector2Int fastEnough) = (new(1000, 2000), new(1, 2));
        clouds.qualityAD = fastEnough;
        RunFrames(2);
        Assert.Equal((QualityConfigType.Quality_Perfect, DownSample.Down_4, true), (clouds.currentQuality, clouds.downSample, clouds.enableRadial));

        clouds.qualityAD = tooSlow;
        Frame.Run();
        Assert.Equal(QualityConfigType.Quality_Good, clouds.currentQuality);
        RunFrames(57);
        clouds.qualityAD = fastEnough;
        Frame.Run();
        Assert.Equal((QualityConfigType.Quality_Low, DownSample.Down_8, false), (clouds.currentQuality, clouds.downSample, clouds.enableRadial));
    }

    [Fact]
    public void Marched_clouds_visit_every_texel_of_a_block_and_take_a_new_colour_at_once()
    {
        var clouds = AddMarchedClouds();
        var material = clouds.mat!;
        material.SetFloat("_Coverage", 2f);
        var jitters = Enumerable.Range(0, 16).Select(_ =>
        {
            Frame.Run();
            return material.GetVector("_uJitter");
        });
        Assert.Equal(16, jitters.Distinct().Count());
        Assert.All(BlockAtZenith(), static texel => Assert.True(texel.B > 50));

        material.SetColor("_uCloudsColor", Color.Black);
        Frame.Run();
        Assert.All(BlockAtZenith(), static texel => Assert.Equal((0, 255), (texel.R, texel.A)));

        IEnumerable<Color32> BlockAtZenith() =>
            Enumerable.Range(0, 16).Select(i => At((RenderTexture)clouds.matRender!.MainTexture!, 0.5f + i % 4 / 63f, 0.5f + i / 4 / 63f));
    }

    // A dense, grey box behind the origin.
    private VolumeCloudSetting AddVolumeClouds()
    {
        Allow<VolumeCloudSetting>();
        var grey = new Color(0.5f, 0.5f, 0.5f);
        return Add<VolumeCloudSetting>(clouds =>
        {
            (clouds.Transform.Position, clouds.Transform.LocalScale) = (Vector3.UnitZ * 60f, new Vector3(200f, 200f, 100f));
            (clouds.cloudMaterial, clouds.topColor, clouds.botColor) = (MaterialOf("Brennik/VolumeCloud"), grey, grey);
            (clouds.baseShapeOffset, clouds.cloudAbsIntensity) = (40f, 0f);
        });
    }
}
