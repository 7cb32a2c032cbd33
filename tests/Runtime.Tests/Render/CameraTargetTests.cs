using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>Cameras that share a target, the same on every way by which a camera can reach it.</summary>
public sealed class CameraTargetTests : PipelineTest
{
    private const int UserLayer = 4;

    private static readonly Color32 Red = new(255, 0, 0, 255);
    private static readonly Color32 Green = new(0, 255, 0, 255);
    private static readonly Color32 Blue = new(0, 0, 255, 255);
    private static readonly Color32 Nothing = new(0, 0, 0, 0);

    private readonly RenderTexture texture;
    private int painterCount;

    public CameraTargetTests() => texture = new RenderTexture(new RenderTextureDescriptor(64, 64));

    public enum Way { Direct, Intermediate, HalfSize, BuiltIn, BuiltInWithEffects }

    public static TheoryData<Way> Ways => [.. Enum.GetValues<Way>()];

    private void Use(Way way)
    {
        Pipeline.depthmap = way == Way.Intermediate ? DepthMapOption.DelayBlit : DepthMapOption.Auto;
        if (way == Way.HalfSize)
            Pipeline.quality.mainCameraResolution = RtDimensionSize.Percent50;
        if (way >= Way.BuiltIn)
            GraphicsSettings.PipelineAsset = null;
        if (way == Way.BuiltInWithEffects)
        {
            foreach (var camera in Camera.All)
                camera.AddCommandBuffer(CameraEvent.BeforeImageEffects, new CommandBuffer());
        }
    }

    /// <summary>
    /// A camera that draws into the texture, after the earlier ones, and sees one layer, in which a wide box of this colour stands.
    /// </summary>
    private Camera AddPainter(CameraClear clear, Color32 color, float distance = 0)
    {
        var number = ++painterCount;
        var camera = AddCamera("Untagged", number, clear);
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.BackgroundColor = Color.Clear;
        camera.TargetTexture = texture;
        camera.CullingMask = 1u << (UserLayer + number);
        Box(new Vector3(0, 0, distance), new Vector3(1, 40, 1), Flat(color.ToColor())).Layer = UserLayer + number;
        return camera;
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void Cameras_with_parts_of_one_texture_leave_each_other_alone(Way way)
    {
        Camera.Enabled = false;
        var left = AddPainter(CameraClear.Color, Red);
        var right = AddPainter(CameraClear.Color, Green);
        (left.Viewport, right.Viewport) = (new Rect(0, 0, 0.5f, 1), new Rect(0.5f, 0, 0.5f, 1));
        Use(way);
        Frame.Run();
        Near(Red, At(texture, 0.25f, 0.5f));
        Near(Green, At(texture, 0.75f, 0.5f));

        // Rendered by a script, one part after the other; the rest of the texture stays.
        (left.Enabled, right.Enabled) = (false, false);
        right.Viewport = new Rect(0, 0, 0.5f, 0.5f);
        right.Render();
        Near(Green, At(texture, 0.25f, 0.25f));
        Near(Red, At(texture, 0.25f, 0.75f));
        Near(Green, At(texture, 0.75f, 0.75f));
    }

    /// <summary>The second box stands in front of the first camera's, the third behind it.</summary>
    [Theory]
    [MemberData(nameof(Ways))]
    public void A_camera_that_clears_nothing_draws_among_what_is_there(Way way)
    {
        TestDisplay.Resize(64, 64);
        foreach (var target in (RenderTexture?[])[null, texture])
        {
            Box(Vector3.Zero, new Vector3(40, 40, 1), Flat(Red.ToColor())).Layer = UserLayer;
            Camera.CullingMask = 1u << UserLayer;
            var near = AddPainter(CameraClear.Nothing, Green, distance: -2);
            var far = AddPainter(CameraClear.Nothing, Blue, distance: 3);
            near.Transform.Position = new Vector3(1, 0, -5);
            far.Transform.Position = new Vector3(-1, 0, -5);
            (Camera.TargetTexture, near.TargetTexture, far.TargetTexture) = (target, target, target);
            Use(way);
            for (var i = 0; i < 2; i++)
                Frame.Run();
            var drawn = target != null ? target : Display.Screen;
            Near(Green, At(drawn, 0.5f - 0.5f * 1f / 3f * MathF.Sqrt(3), 0.5f));
            Near(Red, At(drawn, 0.5f + 0.5f * 1f / 8f * MathF.Sqrt(3), 0.5f));
            EngineObject.DestroyNow(near.GameObject);
            EngineObject.DestroyNow(far.GameObject);
        }
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_target_can_be_painted_over_several_frames(Way way)
    {
        Camera.Enabled = false;
        TestDisplay.Resize(64, 64);
        foreach (var target in (RenderTexture?[])[texture, null])
        {
            var brush = AddPainter(CameraClear.Nothing, Red);
            brush.TargetTexture = target;
            Use(way);
            Frame.Run();
            brush.Transform.Position = new Vector3(2, 0, -5);
            for (var i = 0; i < 2; i++)
                Frame.Run();
            var drawn = target != null ? target : Display.Screen;
            Near(Red, At(drawn, 0.5f, 0.5f));
            Near(Red, At(drawn, 0.15f, 0.5f));
            Assert.Equal(0, At(drawn, 0.9f, 0.5f).R);
            brush.Enabled = false;
        }
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_camera_that_clears_depth_draws_over_the_earlier_one_in_a_texture(Way way)
    {
        Camera.Enabled = false;
        var back = AddPainter(CameraClear.Color, Red, distance: -2);
        var front = AddPainter(CameraClear.Depth, Blue, distance: 3);
        Use(way);
        for (var i = 0; i < 2; i++)
            Frame.Run();
        Near(Blue, At(texture, 0.5f, 0.5f));
        Near(Red, At(texture, 0.35f, 0.5f));
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void Near_objects_hide_far_ones_in_a_texture_without_a_depth_buffer(Way way)
    {
        Box(Vector3.Zero, Vector3.One, Flat(Red.ToColor()));
        Box(new Vector3(0, 0, 3), new Vector3(9, 9, 1), Flat(Green.ToColor()));
        Camera.TargetTexture = RenderTexture.GetTemporary(48, 48);
        Use(way);
        Frame.Run();
        Near(Red, At(Camera.TargetTexture, 0.5f, 0.5f));
        Near(Green, At(Camera.TargetTexture, 0.2f, 0.5f));
        RenderTexture.ReleaseTemporary(Camera.TargetTexture);
    }

    private sealed class BeforeCull : Behaviour
    {
        public Action? Act;

        protected override void OnBeforeCull() => Act?.Invoke();
    }

    private sealed class WhenSeen : Behaviour
    {
        public Action? Act;

        protected override void OnWillRender() => Act?.Invoke();
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_script_can_render_a_disabled_camera_among_what_a_texture_shows(Way way)
    {
        var front = AddPainter(CameraClear.Color, Red, distance: -2);
        var behind = AddPainter(CameraClear.Nothing, Blue, distance: 3);
        Use(way);
        behind.Enabled = false;
        Frame.Run();
        behind.Render();
        Near(Red, At(texture, 0.5f, 0.5f));
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_camera_can_draw_into_a_depth_texture(Way way)
    {
        var depth = new RenderTexture(new RenderTextureDescriptor(64, 64, RenderTextureFormat.Depth, 24));
        AddPainter(CameraClear.Color, Red).TargetTexture = depth;
        Use(way);
        Frame.Run();
        Graphics.Blit(depth, texture);
        Near(Red, At(texture, 0.1f, 0.5f));
        Assert.InRange(At(texture, 0.5f, 0.5f).R, 200, 252);
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_released_texture_starts_anew(Way way)
    {
        Camera.Enabled = false;
        var painter = AddPainter(CameraClear.Depth, Red);
        var other = AddPainter(CameraClear.Depth, Red);
        (painter.BackgroundColor, other.BackgroundColor) = (Green.ToColor(), Blue.ToColor());
        Use(way);
        (painter.Enabled, other.Enabled) = (false, false);
        var own = new RenderTexture(new RenderTextureDescriptor(64, 64, RenderTextureFormat.Default, 24));
        var inUse = RenderTexturePool.RentedCount;
        foreach (var (camera, background) in ((Camera, Color32)[])[(painter, Green), (other, Blue)])
        {
            camera.TargetTexture = own;
            camera.Render();
            Near(background, At(own, 0.1f, 0.5f));
            own.Release();

            camera.TargetTexture = RenderTexture.GetTemporary(32, 32);
            camera.Render();
            Near(background, At(camera.TargetTexture, 0.1f, 0.5f));
            RenderTexture.ReleaseTemporary(camera.TargetTexture);
        }
        Assert.Equal(inUse, RenderTexturePool.RentedCount);
    }

    /// <summary>The main camera's image may still wait off-screen when the next camera's callback comes.</summary>
    [Theory]
    [MemberData(nameof(Ways))]
    public void Callbacks_between_cameras_can_render_to_the_screen_and_change_targets(Way way)
    {
        Camera.CullingMask = 0;
        var overlay = AddPainter(CameraClear.Nothing, Green);
        var nested = AddPainter(CameraClear.Nothing, Red);
        nested.Transform.Position = new Vector3(2, 0, -5);
        overlay.TargetTexture = nested.TargetTexture = null;
        var callback = overlay.GameObject.AddComponent<BeforeCull>();
        callback.Act = nested.Render;
        Use(way);
        nested.Enabled = false;
        TestDisplay.Resize(64, 64);
        Frame.Run();
        Near(Green, At(Display.Screen, 0.5f, 0.5f));
        Near(Red, At(Display.Screen, 0.15f, 0.5f));

        callback.Act = () => overlay.TargetTexture = texture;
        Frame.Run();
        Near(new Color32(0, 0, 127, 255), At(Display.Screen, 0.5f, 0.5f));
        Near(Green, At(texture, 0.5f, 0.5f));
        Near(Nothing, At(texture, 0.15f, 0.5f));
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_texture_that_is_destroyed_during_culling_is_not_drawn_on_the_screen(Way way)
    {
        Camera.Enabled = false;
        var painter = AddPainter(CameraClear.Color, Green);
        painter.CullingMask = ~0u;
        var seen = Box(Vector3.Zero, Vector3.One, Flat(Green.ToColor()));
        seen.AddComponent<WhenSeen>().Act = () => EngineObject.DestroyNow(texture);
        Use(way);
        painter.Render();
        Assert.True(texture == null);
        Assert.Equal(0, At(Display.Screen, 0.5f, 0.5f).G);
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_camera_whose_texture_was_destroyed_draws_nowhere(Way way)
    {
        Box(Vector3.Zero, Vector3.One, Flat(Red.ToColor()));
        var painter = AddPainter(CameraClear.Color, Green);
        Camera.CullingMask = ~painter.CullingMask;
        painter.GameObject.AddComponent<BeforeCull>().Act = () => EngineObject.DestroyNow(texture);
        Use(way);
        for (var i = 0; i < 2; i++)
            Near(Red, Draw(0.5f, 0.5f));
        painter.Render();
        Near(Red, At(Display.Screen, 0.5f, 0.5f));
    }
}
