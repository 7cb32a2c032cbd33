using System.Numerics;

namespace Engine;

/// <summary>The six planes of a view: left, right, bottom, top, near, far; normals point inwards, inside is n·p + d ≥ 0.</summary>
public static class Frustum
{
    public const int PlaneCount = 6;

    /// <summary>Writes the planes of projection × view into the first six entries.</summary>
    public static void Planes(in Matrix4 viewProjection, Span<Plane> planes)
    {
        var x = viewProjection.Row(0);
        var y = viewProjection.Row(1);
        var z = viewProjection.Row(2);
        var w = viewProjection.Row(3);
        planes[0] = Unit(w + x);
        planes[1] = Unit(w - x);
        planes[2] = Unit(w + y);
        planes[3] = Unit(w - y);
        planes[4] = Unit(w + z);
        planes[5] = Unit(w - z);
    }

    /// <summary>False only if the box lies wholly outside one plane.</summary>
    public static bool Touches(ReadOnlySpan<Plane> planes, in Bounds box)
    {
        foreach (ref readonly var plane in planes)
        {
            var reach = Vector3.Dot(Vector3.Abs(plane.Normal), box.Extents);
            if (Vector3.Dot(plane.Normal, box.Center) + plane.D + reach < 0f)
                return false;
        }
        return true;
    }

    private static Plane Unit(Vector4 p)
    {
        var length = p.Xyz().Length();
        return length > 0f ? new Plane(p / length) : new Plane(p);
    }
}
