using System.Numerics;

namespace Engine;

// Screen-point conversions. With a null camera one world unit is one screen pixel, as on overlay canvases.
public partial class RectTransform
{
    /// <summary>The z of ray origins when there is no camera, far in front of any overlay canvas.</summary>
    private const float OverlayDepth = -100000f;

    /// <summary>Projects a screen point onto the rectangle's plane; false if the ray misses the plane.</summary>
    public bool TryScreenToWorld(Vector2 screenPoint, Camera? camera, out Vector3 world)
    {
        var ray = camera == null ? new Ray(new Vector3(screenPoint, OverlayDepth), Vector3.UnitZ) : camera.ScreenToRay(screenPoint);
        var normal = Forward;
        var slope = Vector3.Dot(ray.Direction, normal);
        var distance = MathF.Abs(slope) < 1e-6f ? -1f : Vector3.Dot(Position - ray.Origin, normal) / slope;
        world = distance < 0f ? Vector3.Zero : ray.At(distance);
        return distance >= 0f;
    }

    /// <summary>Projects a screen point into the rectangle's local space; false if the ray misses its plane.</summary>
    public bool TryScreenToLocal(Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        local = Vector2.Zero;
        if (!TryScreenToWorld(screenPoint, camera, out var world))
            return false;
        var point = PointToLocal(world);
        local = new Vector2(point.X, point.Y);
        return true;
    }

    /// <summary>Where a point of the world is seen.</summary>
    internal static Vector2 WorldToScreen(Vector3 world, Camera? camera) => (camera == null ? world : camera.WorldToScreen(world)).AsVector2();

    [ScriptMember]
    public bool ContainsScreenPoint(Vector2 screenPoint, Camera? camera) =>
        TryScreenToLocal(screenPoint, camera, out var local) && Rect.Contains(local);
}
