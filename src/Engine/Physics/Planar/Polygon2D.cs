using System.Numerics;

namespace Engine;

/// <summary>Containment and overlap tests for simple polygons.</summary>
internal static class Polygon2D
{
    /// <summary>The even-odd rule: counts the edges that a ray towards +x crosses.</summary>
    public static bool Contains(ReadOnlySpan<Vector2> polygon, Vector2 point)
    {
        var isInside = false;
        for (var i = 0; i < polygon.Length; i++)
        {
            var (from, to) = (polygon[i], polygon[(i + 1) % polygon.Length]);
            if ((from.Y > point.Y) != (to.Y > point.Y) && point.X < float.Lerp(from.X, to.X, (point.Y - from.Y) / (to.Y - from.Y)))
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Two polygons overlap if their edges meet, or if one lies entirely inside the other.</summary>
    public static bool Overlap(ReadOnlySpan<Vector2> a, ReadOnlySpan<Vector2> b)
    {
        if (a.IsEmpty || b.IsEmpty)
            return false;
        for (var i = 0; i < a.Length; i++)
        {
            for (var j = 0; j < b.Length; j++)
            {
                if (SegmentsMeet(a[i], a[(i + 1) % a.Length], b[j], b[(j + 1) % b.Length]))
                    return true;
            }
        }
        return Contains(a, b[0]) || Contains(b, a[0]);
    }

    private static bool SegmentsMeet(Vector2 aFrom, Vector2 aTo, Vector2 bFrom, Vector2 bTo)
    {
        var (a, b, between) = (aTo - aFrom, bTo - bFrom, bFrom - aFrom);
        var determinant = Vector2.Cross(a, b);
        return determinant != 0f
            && Vector2.Cross(between, b) / determinant is >= 0f and <= 1f
            && Vector2.Cross(between, a) / determinant is >= 0f and <= 1f;
    }
}
