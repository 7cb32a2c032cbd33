using System.Numerics;

namespace Brennik;

/// <summary>The base of components that keep a UI element over an object in the world.</summary>
[CallbackOrder(FrameOrder.ScreenFollowers)]
public abstract class ScreenFollower : Behaviour
{
    /// <summary>The camera that shows the target; by default the main camera.</summary>
    [Saved] private Camera? gameCamera;

    [Saved("target"), ScriptMember]
    public Transform? Target { get; set; }

    /// <summary>The camera that shows the target; the main camera of the moment unless another one is set.</summary>
    [ScriptMember]
    public Camera? Camera
    {
        get => gameCamera.OrNull() ?? Camera.Main;
        set => gameCamera = value;
    }

    /// <summary>The canvas that the element is on.</summary>
    [Saved("canvas"), ScriptMember]
    public Canvas? Canvas { get; set; }

    public void SyncPosition()
    {
        if (Target != null && Canvas != null && Camera is { } camera && Transform is RectTransform rect)
            rect.Position = Project(Target.Position, camera, Canvas, rect);
    }

    protected abstract Vector3 Project(Vector3 position, Camera camera, Canvas canvas, RectTransform rect);

    /// <summary>The world point on the element's plane under a screen point; zero if there is none.</summary>
    protected static Vector3 ScreenToCanvas(Vector2 screenPoint, Canvas canvas, RectTransform rect) =>
        rect.TryScreenToWorld(screenPoint, canvas.ScreenCamera, out var world) ? world : Vector3.Zero;

    protected override void OnStart() => SyncPosition();

    protected override void OnLateFrame() => SyncPosition();
}
