using System.Numerics;

namespace Brennik;

/// <summary>An invisible graphic that blocks the pointer inside the polygon collider on its object; without one it blocks nothing.</summary>
public sealed class UIBlockPolygon : RaycastArea, IRaycastFilter
{
    [Saved] private PolygonCollider2D? polygon;

    private PolygonCollider2D? Polygon => polygon != null ? polygon : polygon = GetComponent<PolygonCollider2D>();

    public bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera)
    {
        var collider = Polygon;
        if (collider == null)
            return false;
        if (eventCamera == null)
            return collider.OverlapPoint(screenPoint);
        return RectTransform.TryScreenToWorld(screenPoint, eventCamera, out var world) && collider.OverlapPoint(new Vector2(world.X, world.Y));
    }
}
