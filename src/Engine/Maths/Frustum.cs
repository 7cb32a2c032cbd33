using System.Numerics;

namespace Engine;

/// <summary>View frustum planes in the order left, right, bottom, top, near, far; normals point inwards, inside is n·p + d ≥ 0.</summary>
public static class Frustum
{
    public const int PlaneCount = 6;

    /// <summary>Writes the planes of projection × view into the first six entries.</summary>
    public static void ExtractPlanes(in Matrix4 viewProjection, Span<Plane> planes)
    {
        var x = viewProjection.Row(0);
        var y = viewProjection.Row(1);
        var z = viewProjection.Row(2);
        var w = viewProjection.Row(3);
        planes[0] = NormalizedPlane(w + x);
        planes[1] = NormalizedPlane(w - x);
        planes[2] = NormalizedPlane(w + y);
        planes[3] = NormalizedPlane(w - y);
        planes[4] = NormalizedPlane(w + z);
        planes[5] = NormalizedPlane(w - z);
    }

    /// <summary>A conservative test: false only if the box lies entirely outside one plane.</summary>
    public static bool Intersects(ReadOnlySpan<Plane> planes, in Bounds box)
    {
        foreach (ref readonly var plane in planes)
        {
            var radius = Vector3.Dot(Vector3.Abs(plane.Normal), box.Extents);
            if (Vector3.Dot(plane.Normal, box.Center) + plane.D + radius < 0f)
                return false;
        }
        return true;
    }

    private static Plane NormalizedPlane(Vector4 p)
    {
        var length = p.Xyz().Length();
        return length > 0f ? new Plane(p / length) : new Plane(p);
    }
}
