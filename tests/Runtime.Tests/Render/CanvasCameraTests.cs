using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class CanvasCameraTests : PipelineTest
{
    /// <summary>Masks need a stencil, whatever the camera draws into.</summary>
    [Theory]
    [InlineData(RtDimensionSize.Full)]
    [InlineData(RtDimensionSize.Percent50)]
    public void A_canvas_with_a_mask_lies_over_the_world(RtDimensionSize size)
    {
        Pipeline.quality.uiCameraResolution = size;
        Camera.CullingMask = 1;
        Box(Vector3.Zero, new Vector3(100, 100, 1), Flat(new Color(1, 0, 0)));
        var ui = AddCamera("UICamera", depth: 1, CameraClear.Depth);
        ui.CullingMask = 1 << 5;
        var canvas = new GameObject("canvas") { Layer = 5 }.AddComponent<Canvas>();
        canvas.Mode = CanvasMode.Camera;
        canvas.WorldCamera = ui;
        var frame = Add<Image>(canvas.Transform, new Vector2(0.25f), new Vector2(0.75f));
        frame.GameObject.AddComponent<Mask>().ShowMaskGraphic = false;
        Add<Image>(frame.Transform, new Vector2(-5), new Vector2(0.5f, 6)).Color = new Color(0, 1, 0);
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), Draw(0.4f, 0.5f));
        Near(new Color32(255, 0, 0, 255), At(Display.Screen, 0.6f, 0.5f));
        Near(new Color32(255, 0, 0, 255), At(Display.Screen, 0.1f, 0.5f));
    }

    [Fact]
    public void Fog_covers_the_world_but_not_the_models_of_the_UI()
    {
        (SceneEnvironment.Fog, SceneEnvironment.FogEnd, SceneEnvironment.FogColor) = (true, 1f, new Color(0, 1, 0));
        var ui = AddCamera("UICamera", depth: 1, CameraClear.Depth);
        (Camera.CullingMask, ui.CullingMask, ui.Transform.Position) = (1, 1 << 5, Camera.Transform.Position);
        Box(new Vector3(-50, 0, 0), new Vector3(100, 100, 1), Flat(new Color(1, 0, 0)));
        Box(new Vector3(50, 0, 0), new Vector3(100, 100, 1), Flat(new Color(1, 0, 0), queue: 3000)).Layer = 5;
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), Draw(0.25f, 0.5f));
        Near(new Color32(255, 0, 0, 255), At(Display.Screen, 0.75f, 0.5f));
    }

    private static T Add<T>(Transform parent, Vector2 from, Vector2 to) where T : Component
    {
        var part = new GameObject("part", typeof(RectTransform)) { Layer = 5 }.AddComponent<T>();
        var rect = (RectTransform)part.GameObject.Transform;
        rect.SetParent(parent, keepWorldTransform: false);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (from, to, Vector2.Zero, Vector2.Zero);
        return part;
    }
}
