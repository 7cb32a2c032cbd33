using System.Numerics;

namespace Engine;

/// <summary>Cuts a convex hole out of convex polygons by splitting them along each of its edges, so that all pieces stay convex.</summary>
internal static class Carving
{
    /// <summary>The pieces that holes leave of a polygon, or the polygon itself.</summary>
    public static List<NavPolygon> Subtract(NavPolygon polygon, IReadOnlyList<NavHole> holes)
    {
        List<NavPolygon> pieces = [polygon];
        foreach (var hole in holes)
        {
            if (Reaches(hole, polygon))
                pieces = Subtract(pieces, hole.Footprint);
        }
        return pieces;
    }

    public static bool Reaches(NavHole hole, NavPolygon polygon) =>
        polygon.Height >= hole.Bottom && polygon.Height <= hole.Top && polygon.Touches(hole.Footprint.Min, hole.Footprint.Max);

    private static List<NavPolygon> Subtract(List<NavPolygon> polygons, NavPolygon hole)
    {
        var remaining = new List<NavPolygon>(polygons.Count);
        foreach (var polygon in polygons)
        {
            if (polygon.Touches(hole.Min, hole.Max))
                AddOuterPieces(polygon, hole, remaining);
            else
                remaining.Add(polygon);
        }
        return remaining;
    }

    private static void AddOuterPieces(NavPolygon polygon, NavPolygon hole, List<NavPolygon> pieces)
    {
        IReadOnlyList<Vector2> rest = polygon.Vertices;
        for (var edge = 0; edge < hole.Vertices.Length && rest.Count > 0; edge++)
        {
            (var outside, rest) = Split(rest, hole, edge);
            if (NavPolygon.Create(outside, polygon.Height, polygon.Area) is { } piece)
                pieces.Add(piece);
        }
    }

    /// <summary>One step of Sutherland-Hodgman clipping that keeps both halves. Vertices near the line go to both, which avoids slivers.</summary>
    private static (List<Vector2> Outside, List<Vector2> Inside) Split(IReadOnlyList<Vector2> outline, NavPolygon hole, int edge)
    {
        const float onLine = Planar.Tolerance / 2f;
        var (outside, inside) = (new List<Vector2>(), new List<Vector2>());
        for (var i = 0; i < outline.Count; i++)
        {
            var (vertex, next) = (outline[i], outline[(i + 1) % outline.Count]);
            var (depth, nextDepth) = (hole.Depth(edge, vertex), hole.Depth(edge, next));
            if (depth <= onLine)
                outside.Add(vertex);
            if (depth >= -onLine)
                inside.Add(vertex);
            if (MathF.Min(depth, nextDepth) < -onLine && MathF.Max(depth, nextDepth) > onLine)
            {
                var crossing = vertex + (next - vertex) * (depth / (depth - nextDepth));
                outside.Add(crossing);
                inside.Add(crossing);
            }
        }
        return (outside, inside);
    }
}
