using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class CameraTests : PipelineTest
{
    private static readonly Color32 Red = new(255, 0, 0, 255);
    private static readonly Color32 Green = new(0, 255, 0, 255);
    private static readonly Color32 Yellow = new(255, 255, 0, 255);

    [Fact]
    public void The_screen_is_black_while_the_engine_is_stopped_and_shows_the_world_again_after_a_restart()
    {
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1, 0, 0)));
        SRPEngine.CheckRuntimeInstance();
        Near(Red, Draw(0.5f, 0.5f));
        SRPEngine.DisposeEngine();
        Assert.Same(Pipeline, GraphicsSettings.PipelineAsset);
        Near(new Color32(0, 0, 0, 255), Draw(0.5f, 0.5f));
        SRPEngine.StartUpEngine();
        Near(Red, Draw(0.5f, 0.5f));
    }

    /// <summary>Whichever cameras draw into intermediate textures, all cameras end up composited in order.</summary>
    [Theory]
    [InlineData(RtDimensionSize.Full, RtDimensionSize.Full)]
    [InlineData(RtDimensionSize.Percent50, RtDimensionSize.Full)]
    [InlineData(RtDimensionSize.Full, RtDimensionSize.Percent50)]
    [InlineData(RtDimensionSize.Percent50, RtDimensionSize.Percent30)]
    public void Later_cameras_draw_over_the_earlier_ones(RtDimensionSize main, RtDimensionSize ui)
    {
        Pipeline.quality.mainCameraResolution = main;
        Pipeline.quality.uiCameraResolution = ui;
        Box(new Vector3(-2, 0, 0), Vector3.One, Flat(new Color(1, 0, 0)));
        AddUi("UICamera", 1, layer: 5, new Vector3(0, 0, 0), new Color(0, 1, 0));
        AddUi("UICamera", 2, layer: 6, new Vector3(2, 0, 0), new Color(1, 1, 0));
        Near(Red, Draw(0.25f, 0.5f));
        Near(Green, At(Display.Screen, 0.5f, 0.5f));
        Near(Yellow, At(Display.Screen, 0.75f, 0.5f));
        Near(new Color32(0, 0, 128, 255), At(Display.Screen, 0.05f, 0.1f));
    }

    /// <summary>Outside the later camera's viewport the frame is unchanged, and the earlier camera shows wherever the later draws nothing.</summary>
    [Theory]
    [InlineData(RtDimensionSize.Full, DepthMapOption.Auto)]
    [InlineData(RtDimensionSize.Percent50, DepthMapOption.Auto)]
    [InlineData(RtDimensionSize.Percent50, DepthMapOption.DelayBlit)]
    public void A_later_camera_may_fill_a_corner(RtDimensionSize size, DepthMapOption depth)
    {
        Pipeline.quality.mainCameraResolution = size;
        Pipeline.depthmap = depth;
        Box(new Vector3(-2, 0, 0), Vector3.One, Flat(new Color(1, 0, 0)));
        Box(new Vector3(3, 2, 0), Vector3.One, Flat(new Color(1, 1, 0)));
        AddUi("Untagged", 1, layer: 5, Vector3.Zero, new Color(0, 1, 0)).Viewport = new Rect(0.5f, 0.5f, 0.5f, 0.5f);
        Near(Red, Draw(0.25f, 0.5f));
        Near(Green, At(Display.Screen, 0.75f, 0.75f));
        Near(Yellow, At(Display.Screen, 0.89f, 0.85f));
        Near(new Color32(0, 0, 128, 255), At(Display.Screen, 0.52f, 0.98f));
    }

    public enum Failure { AtOnce, WithTargetBound, WithImageSwapped, WhenAskedForNeeds, InTrigger }

    private sealed class Broken(Failure failure) : IFeature, IFeatureTrigger
    {
        public void Execute(PassEvent passEvent, PipelineContext context)
        {
            Graphics.InvertCulling = true;
            if (failure == Failure.WithTargetBound)
                RenderTarget.Instance.PushColorRt(context, RenderTexture.GetTemporary(8, 8), RenderBufferAction.ColorOnlyStoreClearAll);
            else if (failure == Failure.WithImageSwapped && RenderTarget.Instance.GetIntermediateColorRT() != null && passEvent != PassEvent.BeforeEarlyDrawPass)
                RenderTarget.Instance.NextIntermediateColorRT(context, RenderBufferAction.ColorOnlyStoreClearAll);
            throw new InvalidOperationException("broken");
        }

        public AttributeFlag GetAttributeFlag(PipelineContext context) =>
            failure == Failure.WhenAskedForNeeds ? throw new InvalidOperationException("broken") : AttributeFlag.None;

        public bool OnCheckTrigger(PipelineContext context) =>
            failure == Failure.InTrigger ? throw new InvalidOperationException("broken") : true;
    }

    public static TheoryData<Failure, RtDimensionSize> Failures =>
        new MatrixTheoryData<Failure, RtDimensionSize>(Enum.GetValues<Failure>(), [RtDimensionSize.Full, RtDimensionSize.Percent50]);

    [Theory]
    [MemberData(nameof(Failures))]
    public void A_failing_feature_costs_only_itself(Failure failure, RtDimensionSize size)
    {
        Pipeline.quality.mainCameraResolution = size;
        Box(new Vector3(-2, 0, 0), Vector3.One, Flat(new Color(1, 0, 0)));
        Box(new Vector3(2, 0, 0), Vector3.One, Flat(new Color(1, 1, 0), queue: 3000));
        AddUi("UICamera", 1, layer: 5, Vector3.Zero, new Color(0, 1, 0));
        Frame.Run();
        var expected = Display.Screen.Read();
        var broken = new Broken(failure);
        Feature.Allow(Pipeline, broken);
        foreach (var pass in Enum.GetValues<PassEvent>())
        {
            Features.Instance.AddFeature(broken, CameraTagFlag.MainCamera | CameraTagFlag.UICamera, pass, featureTrigger: broken);
            Frame.Run();
            Features.Instance.RemoveFeature(broken);
            Assert.All(TakeErrors(), static error => Assert.Contains("broken", error));
            Assert.True(expected.Rgba.AsSpan().SequenceEqual(Display.Screen.Read().Rgba), $"The frame changes with a failure at {pass}.");
        }
    }

    [Fact]
    public void A_camera_with_a_target_texture_draws_only_into_it()
    {
        Pipeline.quality.mainCameraResolution = RtDimensionSize.Percent50;
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1, 0, 0)));
        var mirror = AddCamera("UISceneCamera", -1, CameraClear.Color);
        mirror.BackgroundColor = new Color(0, 1, 0);
        mirror.CullingMask = 0;
        mirror.TargetTexture = new RenderTexture(new RenderTextureDescriptor(16, 16, DepthBits: 24));
        Near(Red, Draw(0.5f, 0.5f));
        Near(Green, At(mirror.TargetTexture, 0.5f, 0.5f));
    }

    [Fact]
    public void Scaled_sizes_are_truncated_in_single_precision()
    {
        Assert.Equal((1535, 863), RtDimensionSize.Percent80.Of(1920, 1080));
        Assert.Equal((1344, 756), RtDimensionSize.Percent70.Of(1920, 1080));
        Assert.Equal((960, 540), RtDimensionSize.Percent50.Of(1920, 1080));
    }

    private static Camera AddUi(string tag, float depth, int layer, Vector3 position, Color color)
    {
        var camera = AddCamera(tag, depth, CameraClear.Depth);
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.CullingMask = 1u << layer;
        Box(position, Vector3.One, Flat(color, queue: 3000)).Layer = layer;
        foreach (var other in Camera.All)
        {
            if (!ReferenceEquals(other, camera))
                other.CullingMask &= ~(1u << layer);
        }
        return camera;
    }
}
