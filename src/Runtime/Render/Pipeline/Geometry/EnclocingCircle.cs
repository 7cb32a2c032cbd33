using System.Numerics;

namespace SrpEngine;

/// <summary>The smallest circle on the ground around a set of points, found by trying all that go through two or three of them.</summary>
public static class EnclocingCircle
{
    /// <summary>A circle a little larger than the radius it is given, so that points on its edge count as inside.</summary>
    public readonly struct Circle(Vector3 center, float radius)
    {
        private const float Margin = 0.1f;

        public readonly Vector3 center = center;
        public readonly float radius = radius + Margin;
    }

    /// <summary>The smallest circle around all points; an empty one of no size if there are none.</summary>
    public static Circle GetEnclosingCircle(List<Vector3> points)
    {
        if (points.Count == 0)
            return default;
        Circle? best = null;
        for (var i = 0; i < points.Count; i++)
        {
            for (var j = i + 1; j < points.Count; j++)
                Try(CalcCircle(points[i], points[j]));
        }
        for (var i = 0; i < points.Count; i++)
        {
            for (var j = i + 1; j < points.Count; j++)
            {
                for (var k = j + 1; k < points.Count; k++)
                    Try(CalcCircle(points[i], points[j], points[k]));
            }
        }
        return best ?? AroundCentroid(points);

        void Try(Circle circle)
        {
            if ((best is not { } known || circle.radius < known.radius) && isValidCircle(circle, points))
                best = circle;
        }
    }

    /// <summary>The circle between two points.</summary>
    public static Circle CalcCircle(Vector3 pt1, Vector3 pt2) => new((pt1 + pt2) / 2f, Vector3.Distance(pt1, pt2) / 2f);

    /// <summary>The circle through three points, seen from above, at the height of the first.</summary>
    public static Circle CalcCircle(Vector3 pt1, Vector3 pt2, Vector3 pt3)
    {
        var center = pt1 + GetCircleCenter(pt2.X - pt1.X, pt2.Z - pt1.Z, pt3.X - pt1.X, pt3.Z - pt1.Z);
        return new Circle(center, Vector3.Distance(center, pt1));
    }

    public static bool IsInside(Circle circle, Vector3 point) => Vector3.Distance(circle.center, point) <= circle.radius;

    /// <summary>True if all points are inside.</summary>
    public static bool isValidCircle(Circle circle, List<Vector3> points) => points.TrueForAll(point => IsInside(circle, point));

    /// <summary>For single points, and for points at heights so different that no circle through some of them encloses the others.</summary>
    private static Circle AroundCentroid(List<Vector3> points)
    {
        var centroid = Vector3.Zero;
        foreach (var point in points)
            centroid += point / points.Count;
        return new Circle(centroid, points.Max(point => Vector3.Distance(point, centroid)));
    }

    /// <summary>The centre of the circle through the origin and two points.</summary>
    public static Vector3 GetCircleCenter(float bx, float by, float cx, float cy)
    {
        var b = bx * bx + by * by;
        var c = cx * cx + cy * cy;
        var d = 2f * (bx * cy - by * cx);
        return new Vector3((cy * b - by * c) / d, 0f, (bx * c - cx * b) / d);
    }
}
