using System.Numerics;

namespace Engine;

/// <summary>Overlap tests of simple polygons, convex or not.</summary>
internal static class Polygons
{
    /// <summary>The even-odd rule: a ray from a point inside crosses the outline an odd number of times.</summary>
    public static bool Contains(ReadOnlySpan<Vector2> polygon, Vector2 point)
    {
        var isInside = false;
        for (int i = 0, previous = polygon.Length - 1; i < polygon.Length; previous = i++)
        {
            var (a, b) = (polygon[previous], polygon[i]);
            if ((a.Y > point.Y) != (b.Y > point.Y) && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y))
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Two polygons overlap if their outlines meet or one lies inside the other.</summary>
    public static bool Overlap(ReadOnlySpan<Vector2> first, ReadOnlySpan<Vector2> second)
    {
        if (first.Length < 3 || second.Length < 3)
            return false;
        for (var i = 0; i < first.Length; i++)
        {
            for (var j = 0; j < second.Length; j++)
            {
                var (a, b, c, d) = (first[i], first[(i + 1) % first.Length], second[j], second[(j + 1) % second.Length]);
                if (Side(a, b, c) != Side(a, b, d) && Side(c, d, a) != Side(c, d, b))
                    return true;
            }
        }
        return Contains(first, second[0]) || Contains(second, first[0]);
    }

    /// <summary>Which side of a line a point is on: 1, −1, or 0 on the line.</summary>
    private static int Side(Vector2 from, Vector2 to, Vector2 point) => Vector2.Cross(to - from, point - from).CompareTo(0f);
}
