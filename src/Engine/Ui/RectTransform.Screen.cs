using System.Numerics;

namespace Engine;

// From the screen to the rectangle. Without a camera a unit of the world is a screen pixel, as it is on overlay canvases.
public partial class RectTransform
{
    /// <summary>Far enough before any overlay canvas.</summary>
    private const float OverlayDepth = -100000f;

    /// <summary>Finds the place on the rectangle's plane that is seen at a point of the screen; false if there is none.</summary>
    public bool TryScreenToWorld(Vector2 screenPoint, Camera? camera, out Vector3 world)
    {
        var ray = camera == null ? new Ray(new Vector3(screenPoint, OverlayDepth), Vector3.UnitZ) : camera.ScreenToRay(screenPoint);
        var normal = Forward;
        var slope = Vector3.Dot(ray.Direction, normal);
        var distance = MathF.Abs(slope) < 1e-6f ? -1f : Vector3.Dot(Position - ray.Origin, normal) / slope;
        world = distance < 0f ? Vector3.Zero : ray.At(distance);
        return distance >= 0f;
    }

    /// <summary>The same in the rectangle's own space.</summary>
    public bool TryScreenToLocal(Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        local = Vector2.Zero;
        if (!TryScreenToWorld(screenPoint, camera, out var world))
            return false;
        var point = PointToLocal(world);
        local = new Vector2(point.X, point.Y);
        return true;
    }

    [ScriptMember]
    public bool ContainsScreenPoint(Vector2 screenPoint, Camera? camera) =>
        TryScreenToLocal(screenPoint, camera, out var local) && Rect.Contains(local);
}
