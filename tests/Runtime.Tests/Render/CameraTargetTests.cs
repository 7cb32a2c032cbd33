using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>Cameras that share a target, the same on every way by which a camera can reach it.</summary>
public sealed class CameraTargetTests : PipelineTest
{
    private static readonly Color32 Red = new(255, 0, 0, 255);
    private static readonly Color32 Green = new(0, 255, 0, 255);
    private static readonly Color32 Blue = new(0, 0, 255, 255);
    private static readonly Color32 Nothing = new(0, 0, 0, 0);

    private readonly RenderTexture texture;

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

    /// <summary>A camera that sees one layer, in which a wide box of this colour stands.</summary>
    private static Camera AddPainter(float depth, CameraClear clear, int layer, Color color, float distance = 0)
    {
        var camera = AddCamera("Untagged", depth, clear);
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.BackgroundColor = Color.Clear;
        camera.CullingMask = 1u << layer;
        Box(new Vector3(0, 0, distance), new Vector3(1, 40, 1), Flat(color)).Layer = layer;
        return camera;
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void Cameras_with_parts_of_one_texture_leave_each_other_alone(Way way)
    {
        Camera.Enabled = false;
        var left = AddPainter(0, CameraClear.Color, 5, new Color(1, 0, 0));
        var right = AddPainter(1, CameraClear.Color, 6, new Color(0, 1, 0));
        (left.TargetTexture, right.TargetTexture) = (texture, texture);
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
            Box(Vector3.Zero, new Vector3(40, 40, 1), Flat(new Color(1, 0, 0))).Layer = 4;
            Camera.CullingMask = 1u << 4;
            var near = AddPainter(1, CameraClear.Nothing, 5, new Color(0, 1, 0), distance: -2);
            var far = AddPainter(2, CameraClear.Nothing, 6, new Color(0, 0, 1), distance: 3);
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
    public void A_texture_can_be_painted_over_several_frames(Way way)
    {
        var brush = AddPainter(-1, CameraClear.Nothing, 5, new Color(1, 0, 0));
        brush.TargetTexture = texture;
        Use(way);
        Frame.Run();
        brush.Transform.Position = new Vector3(2, 0, -5);
        Frame.Run();
        Near(Red, At(texture, 0.5f, 0.5f));
        Near(Red, At(texture, 0.15f, 0.5f));
        Near(Nothing, At(texture, 0.9f, 0.5f));
    }

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_camera_that_clears_depth_draws_over_the_earlier_one_in_a_texture(Way way)
    {
        Camera.Enabled = false;
        var back = AddPainter(0, CameraClear.Color, 5, new Color(1, 0, 0), distance: -2);
        var front = AddPainter(1, CameraClear.Depth, 6, new Color(0, 0, 1), distance: 3);
        (back.TargetTexture, front.TargetTexture) = (texture, texture);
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
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1, 0, 0)));
        Box(new Vector3(0, 0, 3), new Vector3(9, 9, 1), Flat(new Color(0, 1, 0)));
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
        var front = AddPainter(0, CameraClear.Color, 5, new Color(1, 0, 0), distance: -2);
        var behind = AddPainter(1, CameraClear.Nothing, 6, new Color(0, 0, 1), distance: 3);
        (front.TargetTexture, behind.TargetTexture) = (texture, texture);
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
        AddPainter(1, CameraClear.Color, 5, new Color(1, 0, 0)).TargetTexture = depth;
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
        var painter = AddPainter(1, CameraClear.Depth, 5, new Color(1, 0, 0));
        var other = AddPainter(2, CameraClear.Depth, 5, new Color(1, 0, 0));
        painter.BackgroundColor = other.BackgroundColor = new Color(0, 1, 0);
        Use(way);
        (painter.Enabled, other.Enabled) = (false, false);
        var own = new RenderTexture(new RenderTextureDescriptor(64, 64, RenderTextureFormat.Default, 24));
        var inUse = RenderTexturePool.RentedCount;
        foreach (var camera in (Camera[])[painter, other])
        {
            camera.TargetTexture = own;
            camera.Render();
            Near(Green, At(own, 0.1f, 0.5f));
            own.Release();

            camera.TargetTexture = RenderTexture.GetTemporary(32, 32);
            camera.Render();
            Near(Green, At(camera.TargetTexture, 0.1f, 0.5f));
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
        var overlay = AddPainter(1, CameraClear.Nothing, 5, new Color(0, 1, 0));
        var nested = AddPainter(2, CameraClear.Nothing, 6, new Color(1, 0, 0));
        nested.Transform.Position = new Vector3(2, 0, -5);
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
        var painter = AddPainter(1, CameraClear.Color, 5, new Color(0, 1, 0));
        painter.TargetTexture = texture;
        var seen = Box(Vector3.Zero, Vector3.One, Flat(new Color(0, 1, 0)));
        seen.Layer = 5;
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
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1, 0, 0)));
        var painter = AddPainter(3, CameraClear.Color, 5, new Color(0, 1, 0));
        (painter.TargetTexture, Camera.CullingMask) = (texture, ~painter.CullingMask);
        painter.GameObject.AddComponent<BeforeCull>().Act = () => EngineObject.DestroyNow(texture);
        Use(way);
        for (var i = 0; i < 2; i++)
            Near(Red, Draw(0.5f, 0.5f));
        painter.Render();
        Near(Red, At(Display.Screen, 0.5f, 0.5f));
    }
}
