using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Atmosphere;

public sealed class SceneStartupTests : AtmosphereTest
{
    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    private readonly QZFeaturesSettings settings = DataAsset.Create<QZFeaturesSettings>();

    public SceneStartupTests()
    {
        settings.hightFog!.enable = settings.sceneDistortSetting!.enable = true;
        Pipeline.featuresSetting = settings;
    }

    [Fact]
    public void A_projectors_flipbook_keeps_its_rate_however_often_it_is_enabled()
    {
        var startup = AddProjector([.. Enumerable.Range(0, 4).Select(static _ => new Texture2D(1, 1))]);
        var material = startup.GetComponent<Projector>()!.Material!;
        Assert.Equal(0, Shown());
        Pass(seconds: 0.06f);
        Assert.Equal([1, 2, 3, 0], Play());

        startup.Enabled = false;
        Assert.Equal([0, 0, 0, 0], Play());
        startup.Enabled = true;
        startup.Enabled = false;
        startup.Enabled = true;
        Pass(seconds: 0.06f);
        Assert.Equal([3, 0, 1, 2], Play());

        int Shown() => Array.FindIndex(startup.frames, frame => frame == material.GetTexture("_Texture"));

        List<int> Play()
        {
            var shown = new List<int>();
            for (var i = 0; i < 4; i++)
            {
                Pass(seconds: 1f / startup.fps);
                shown.Add(Shown());
            }
            return shown;
        }
    }

    [Fact]
    public void A_projector_brightens_what_is_in_its_first_box_and_not_ignored()
    {
        Allow<ProjectorEx>();
        var receiver = Box(Vector3.Zero, Vector3.One, Flat(Grey));
        var plain = Draw(0.5f, 0.5f).R;
        var projector = AddProjector([Texture2D.White]).GetComponent<Projector>()!;
        Assert.InRange(Draw(0.5f, 0.5f).R, 170, 182);
        projector.IgnoreLayers = 1u << receiver.Layer;
        Assert.Equal(plain, Draw(0.5f, 0.5f).R);
        (projector.IgnoreLayers, projector.OrthographicSize) = (0, 50f);
        projector.Transform.Position += Vector3.UnitX * 3f;
        Assert.Equal(plain, Draw(0.5f, 0.5f).R);
    }

    [Fact]
    public void Height_fog_runs_before_and_after_the_transparents()
    {
        Box(new Vector3(0f, 0f, 80f), new Vector3(200f, 200f, 1f), Flat(Color.Black));
        var fog = Add<HightFogStartup>(static fog => (fog.material1, fog.material2) = (FogOf(new Color(1f, 0f, 0f)), FogOf(new Color(0f, 1f, 0f))));
        Assert.True(Draw(0.5f, 0.3f) is { R: > 130 and < 145, G: > 180 and < 195 }, "Half green over half red.");
        fog.Enabled = false;
        Assert.True(Draw(0.5f, 0.3f) is { R: 0, G: 0 });

        static Material FogOf(Color color)
        {
            var material = MaterialOf("Brennik/HeightFog");
            material.SetColor("_FarColor", color);
            material.SetFloat("_Density", 0.5f);
            return material;
        }
    }

    [Fact]
    public void Distortion_bends_the_image_only_under_its_mask_which_is_resized_on_enabling()
    {
        Box(new Vector3(0f, 0f, 5f), new Vector3(0.6f, 40f, 1f), Flat(Color.White));
        Box(Vector3.Zero, new Vector3(2f, 2f, 0.1f), MaterialOf("SrpEngine/DistortVolume")).GetComponent<Renderer>()!.RenderingLayerMask = (uint)RenderingLayerMask.Distort;
        var material = MaterialOf("SrpEngine/SceneDistort");
        material.SetFloat("_Strength", 0.2f);
        var distort = Add<DistortCom>(distort => distort.material = material);
        Assert.Equal(255, Draw(0.5f, 0.9f).R);
        Assert.Contains(Enumerable.Range(0, 8), static row => At(Display.Screen, 0.5f, 0.42f + 0.02f * row).R < 50);

        var halfWidth = material.GetTexture("_DistortMask")!.Width;
        distort.Enabled = false;
        settings.sceneDistortSetting!.rtSize = RtDimensionSize.Full;
        distort.Enabled = true;
        Frame.Run();
        Assert.Equal(2 * halfWidth, material.GetTexture("_DistortMask")!.Width);
    }

    private static ProjectorStartup AddProjector(Texture2D?[] frames) => Add<ProjectorStartup>(startup =>
    {
        var projector = startup.GameObject.AddComponent<Projector>();
        (projector.OrthographicSize, projector.Material) = (1f, MaterialOf("Brennik/Caustics"));
        projector.Material.SetFloat("_WaterHeight", 5f);
        projector.Transform.SetPositionAndRotation(Vector3.UnitY * 5f, Rotations.Euler(90f, 0f, 0f));
        (startup.fps, startup.frames) = (5f, frames);
    });
}
