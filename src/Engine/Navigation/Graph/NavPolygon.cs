using System.Numerics;

namespace Engine;

/// <summary>An immutable level convex polygon. Its inside lies to the left of each edge.</summary>
internal sealed class NavPolygon
{
    private const float MinDoubleArea = 1e-7f; // square metres
    private const float MinEdgeLength = 1e-5f; // metres

    private NavPolygon(Vector2[] vertices, float height, int area)
    {
        Vertices = vertices;
        Height = height;
        Area = area;
        Normals = new Vector2[vertices.Length];
        (Min, Max) = (vertices[0], vertices[0]);
        for (var i = 0; i < vertices.Length; i++)
        {
            var edge = EdgeEnd(i) - vertices[i];
            Normals[i] = new Vector2(-edge.Y, edge.X) / edge.Length();
            (Min, Max) = (Vector2.Min(Min, vertices[i]), Vector2.Max(Max, vertices[i]));
        }
    }

    public Vector2[] Vertices { get; }

    /// <summary>The inward unit normal of the edge that starts at each vertex.</summary>
    public Vector2[] Normals { get; }

    public float Height { get; }

    public int Area { get; }

    public Vector2 Min { get; }

    public Vector2 Max { get; }

    /// <summary>Makes a polygon from an outline in either winding; null if it has no area.</summary>
    public static NavPolygon? Create(IReadOnlyList<Vector2> outline, float height, int area)
    {
        var vertices = new List<Vector2>(outline.Count);
        var doubleArea = 0f;
        for (var i = 0; i < outline.Count; i++)
        {
            var next = outline[(i + 1) % outline.Count];
            doubleArea += Vector2.Cross(outline[i] - outline[0], next - outline[0]);
            if (Vector2.Distance(outline[i], next) > MinEdgeLength)
                vertices.Add(outline[i]);
        }
        if (vertices.Count < 3 || !(MathF.Abs(doubleArea) >= MinDoubleArea))
            return null;
        if (doubleArea < 0f)
            vertices.Reverse();
        return new NavPolygon([.. vertices], height, area);
    }

    public Vector2 EdgeEnd(int edge) => Vertices[edge + 1 == Vertices.Length ? 0 : edge + 1];

    /// <summary>The signed distance from an edge's line, positive on the inner side.</summary>
    public float Depth(int edge, Vector2 point) => Vector2.Dot(Normals[edge], point - Vertices[edge]);

    /// <summary>The point itself if it lies inside.</summary>
    public Vector2 ClosestPoint(Vector2 point)
    {
        var (closest, least) = (point, float.PositiveInfinity);
        for (var edge = 0; edge < Vertices.Length; edge++)
        {
            if (Depth(edge, point) >= 0f)
                continue;
            var candidate = Planar.ClosestOnSegment(point, Vertices[edge], EdgeEnd(edge));
            var distance = Vector2.DistanceSquared(candidate, point);
            if (distance < least)
                (closest, least) = (candidate, distance);
        }
        return closest;
    }

    /// <summary>Clips a segment to the polygon widened by the tolerance (Cyrus-Beck); enter and leave are fractions of the segment.</summary>
    public bool Clip(Vector2 start, Vector2 direction, out float enter, out float leave)
    {
        (enter, leave) = (0f, 1f);
        for (var edge = 0; edge < Vertices.Length && enter <= leave; edge++)
        {
            var depth = Depth(edge, start) + Planar.Tolerance;
            var slope = Vector2.Dot(Normals[edge], direction);
            if (slope > 0f)
                enter = MathF.Max(enter, -depth / slope);
            else if (slope < 0f)
                leave = MathF.Min(leave, -depth / slope);
            else if (depth < 0f)
                return false;
        }
        return enter <= leave;
    }

    /// <summary>Whether a box comes within twice the tolerance, by the separating axis test.</summary>
    public bool Touches(Vector2 min, Vector2 max)
    {
        var center = (min + max) / 2f;
        var extents = (max - min) / 2f + new Vector2(2f * Planar.Tolerance);
        if (center.X + extents.X < Min.X || center.X - extents.X > Max.X || center.Y + extents.Y < Min.Y || center.Y - extents.Y > Max.Y)
            return false;
        for (var edge = 0; edge < Vertices.Length; edge++)
        {
            if (Depth(edge, center) + Vector2.Dot(Vector2.Abs(Normals[edge]), extents) < 0f)
                return false;
        }
        return true;
    }
}
