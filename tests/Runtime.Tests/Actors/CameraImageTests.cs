using System.Numerics;
using Runtime.Tests.Render;
using SrpEngine;

namespace Runtime.Tests.Actors;

/// <summary>The fade and the snapshot of a frame whose left half is white.</summary>
public sealed class CameraImageTests : PipelineTest
{
    private static readonly Color32 White = new(255, 255, 255, 255);

    public CameraImageTests() => Box(new Vector3(-10, 0, 0), new Vector3(20, 20, 0.01f), Flat(Color.White));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fade_goes_to_black_and_back(bool laterCameraNeedsIntermediate)
    {
        var fadeCamera = AddCamera("Untagged", depth: 5, CameraClear.Nothing);
        fadeCamera.CullingMask = 0;
        var fade = fadeCamera.GameObject.AddComponent<CameraFadeInAndOut>();
        if (laterCameraNeedsIntermediate)
        {
            AddCamera("UICamera", depth: 9, CameraClear.Depth).CullingMask = 0;
            Pipeline.quality.uiCameraResolution = RtDimensionSize.Percent90;
        }
        fade.time = 0.08f;
        fade.TriggerFade();
        var levels = Enumerable.Range(0, 10).Select(_ => (int)Draw(0.2f, 0.5f).R).ToArray();
        Assert.InRange(levels[1], 110, 145);
        Assert.True(levels.Min() < 5 && levels[^1] == 255, string.Join(' ', levels));
        Assert.False(fadeCamera.Enabled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_snapshot_is_captured_before_the_camera_stops(bool isBlurred)
    {
        Pipeline.featuresSetting.AddFeatureSetting(isBlurred ? "UIBlur" : "UIGrab", new Switch { enable = true });
        var snapshot = Camera.GameObject.AddComponent<CameraSnapshot>();
        (snapshot.needBlur, snapshot.rtSise) = (isBlurred, RtDimensionSize.Full);
        snapshot.SnapShot();
        Frame.Run();
        Frame.Run();
        Assert.True(Camera.IsActiveAndEnabled, "There is no background yet.");

        var background = new GameObject("SnapShotBackground");
        background.Transform.SetParent(new GameObject("UILayer").Transform);
        background.Transform.Parent!.SetParent(new GameObject("GameRoot").Transform);
        // A window in front of everything has switched it off.
        Camera.Enabled = false;
        snapshot.SnapShot();
        Frame.Run();
        Frame.Run();
        Assert.False(Camera.IsActiveAndEnabled);
        var texture = (RenderTexture)background.GetComponent<RawImage>()!.Texture!;
        Near(White, At(texture, 0.2f, 0.5f));
        Assert.Equal(0, At(texture, 0.8f, 0.5f).R);
        Assert.Equal(isBlurred, At(texture, 0.512f, 0.5f).R > 10);

        // The next window shows the scene again.
        Camera.Enabled = true;
        Frame.Run();
        Assert.True(Camera.Enabled);
        snapshot.DelSnapShotImg();
        Near(White, Draw(0.2f, 0.5f));
    }

    [Fact]
    public void The_blur_feature_softens_the_frame_in_place()
    {
        Pipeline.featuresSetting.AddFeatureSetting("Soft", new Switch { enable = true });
        Assert.Equal(0, Draw(0.52f, 0.5f).R);
        Features.Instance.AddFeature(new Blur { blurFactor = 8f }, Camera, PassEvent.AfterRenderingTransparents, "Soft");
        Assert.InRange(Draw(0.52f, 0.5f).R, 30, 200);
        Near(White, Draw(0.2f, 0.5f));
    }

    [Fact]
    public void A_new_after_image_stays_behind_its_figure()
    {
        Box(new Vector3(-10, 0, 0), new Vector3(20, 20, 0.01f), ActorModels.RoleMaterial("Game/Ghost"));
        Near(White, Draw(0.2f, 0.5f));
    }

    [Fact]
    public void A_spring_chain_is_drawn_along_its_bones()
    {
        using var gizmos = new Gizmos();
        var model = new GameObject("model") { Transform = { Position = new Vector3(1f, 1f, 0f) } }.Transform;
        var root = ActorModels.Child(ActorModels.Child(model, "Bip001"), "Bone071");
        ActorModels.Child(root, "Tip", new(0f, -2f, 0f));
        var chain = model.GameObject.AddComponent<Flexbone>();
        chain.InitFlexbone(RoleType.Woman, 60f, 0.2f, 0.1f, 0f, 0f, 0.05f, 0f, 0f, 0f, 0f, 0f, 0f);
        var before = CountWhite();

        chain.DrawGizmos(gizmos);
        gizmos.Submit();
        Assert.True(CountWhite() > before + 10);

        static int CountWhite()
        {
            Frame.Run();
            return Display.Screen.Read().Rgba.Chunk(4).Count(pixel => pixel is [255, 255, 255, _]);
        }
    }

    [Fact]
    public void Gizmos_are_drawn_for_one_frame()
    {
        using var gizmos = new Gizmos();
        var collider = new GameObject().AddComponent<FlexboneCollider>();
        collider.m_Radius = 2f;
        collider.DrawGizmos(gizmos);
        gizmos.Submit();
        Assert.True(CountYellow() > 100);
        Assert.Equal(0, CountYellow());
    }

    private static int CountYellow()
    {
        Frame.Run();
        return Display.Screen.Read().Rgba.Chunk(4).Count(pixel => pixel is [255, 255, 0, _]);
    }

    private sealed class Switch : BaseFeatureSetting;
}
