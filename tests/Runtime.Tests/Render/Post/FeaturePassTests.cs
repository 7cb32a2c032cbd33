using System.Numerics;
using SrpEngine;
using SrpEngine.Feature;

namespace Runtime.Tests.Render.Post;

/// <summary>The passes that code or the pipeline asset registers, without a scene component of their own.</summary>
public sealed class FeaturePassTests : EffectTest
{
    private static readonly Vector3 BoxFront = NearBox - new Vector3(0f, 0f, 0.5f);
    private static readonly Vector3 Ground = new(1.5f, -1f, 0f);

    public FeaturePassTests() => Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();

    [Fact]
    public void The_blur_spreads_the_image_along_both_axes()
    {
        var plain = Render();
        Add(new Blur { blurFactor = 10f }, PassEvent.AfterRenderingTransparents);
        var blurred = Render();

        Assert.True(DifferenceAround(BrightLight + new Vector3(0.35f, 0f, 0f), plain, blurred, reach: 0) > 50);
        Assert.True(DifferenceAround(BrightLight + new Vector3(0f, 0.35f, 0f), plain, blurred, reach: 0) > 50);
    }

    [Theory]
    [InlineData("grab")]
    [InlineData("generated")]
    [InlineData("redrawn")]
    public void A_named_texture_is_there_for_the_transparent_queue(string writer)
    {
        if (writer == "grab")
        {
            Add(new Grab(), PassEvent.AfterRenderingOpaques);
        }
        else if (writer == "generated")
        {
            var copy = AddAsset<ScriptableRenderFeature>();
            (copy.material, copy.renderTextureName) = (MaterialOf("WaveDistortion"), "_GrabTexture");
        }
        else
        {
            var redraw = AddAsset<ScriptableRenderObjects>();
            (redraw.isRenderToRT, redraw.renderTextureName, redraw.colorRtForamt) = (true, "_GrabTexture", ColorRtForamt.Default);
        }
        var glass = MaterialOf("Reflective");
        glass.RenderQueue = 3000;
        glass.SetColor("_MainColor", Color.Clear);
        glass.SetKeyword("ENABLE_REFLACT", true);
        Box(new Vector3(0f, 0f, -3f), new Vector3(9f, 9f, 0.01f), glass);

        Render();
        Near(new Color32(204, 51, 51, 255), ColorAt(BoxFront), tolerance: 3);
    }

    [Fact]
    public void A_projector_draws_once_through_its_pass_and_not_at_all_while_that_is_told_not_to()
    {
        var plain = Render();
        var projector = new GameObject("projector").AddComponent<Projector>();
        projector.Material = new Material(Shader.Find("Brennik/Projector"));
        projector.Material.SetColor("_MainColor", new Color(0f, 1f, 0f, 0.5f));
        projector.Transform.SetPositionAndRotation(Ground + Vector3.UnitY * 2f, Quaternion.CreateFromYawPitchRoll(0f, MathF.PI / 2f, 0f));
        var drawnByCamera = Render();
        Assert.True(DifferenceAround(Ground, plain, drawnByCamera, reach: 0) > 30);

        var pass = new Projection();
        pass.SetProjector(projector);
        Add(pass, PassEvent.AfterRenderingOpaques);
        Assert.Equal(0, Difference(drawnByCamera, Render()));
        pass.SetIsDraw(false);
        Assert.Equal(0, Difference(plain, Render()));
    }

    [Fact]
    public void The_visibility_view_draws_only_hidden_renderers()
    {
        var hidden = Box(Ground + Vector3.UnitY, Vector3.One, Lit(Color.Black));
        hidden.GetComponent<MeshRenderer>()!.RenderingLayerMask = (uint)RenderingLayerMask.PVSEditorInVisible;
        var plain = Render();
        Add(new PVSEditorViewFeature { material = MaterialOf("ProjectedShadowCaster") }, PassEvent.AfterRenderingTransparents);

        Assert.InRange(DifferenceAround(BoxFront, plain, Render()), 0, 2);
        Near(Color32.White, ColorAt(hidden.Transform.Position));
    }

    private void Add(IFeature feature, PassEvent passEvent)
    {
        Allow(feature.GetType());
        Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, passEvent);
    }

    private T AddAsset<T>() where T : BaseScriptableRender, new()
    {
        Allow(typeof(T));
        var asset = DataAsset.Create<T>();
        Pipeline.renderFeatures.Add(asset);
        return asset;
    }
}
