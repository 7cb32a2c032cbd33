using System.Numerics;

namespace Engine;

/// <summary>Cuts a convex hole out of convex polygons by splitting them along each of its edges, so that all pieces stay convex.</summary>
internal static class Carving
{
    /// <summary>With so many holes a polygon is halved before they are cut, since a change to one means cutting all of them again.</summary>
    private const int MaxHoles = 32;

    /// <summary>Polygons that are no longer and no wider stay as they are, in metres.</summary>
    private const float MinSide = 8f;

    /// <summary>The pieces that holes leave of a polygon, or the polygon itself.</summary>
    /// <param name="polygon">The polygon.</param>
    /// <param name="holes">All that reach it.</param>
    public static List<NavPolygon> Subtract(NavPolygon polygon, IReadOnlyList<NavHole> holes)
    {
        List<NavPolygon> pieces = [polygon];
        foreach (var hole in holes)
            pieces = Subtract(pieces, hole.Footprint);
        return pieces;
    }

    /// <summary>Whether a polygon has come to have so many holes that it should be halved.</summary>
    public static bool IsCrowded(NavPolygon polygon, int holeCount) => holeCount > 2 * MaxHoles && IsLarge(polygon);

    /// <summary>Halves a polygon until its parts have few holes each.</summary>
    public static IEnumerable<NavPolygon> Halve(NavPolygon polygon, List<NavHole> holes)
    {
        var own = holes.FindAll(hole => Reaches(hole, polygon));
        if (own.Count <= MaxHoles || !IsLarge(polygon))
            return [polygon];
        var size = polygon.Max - polygon.Min;
        var (left, right) = Split(polygon.Vertices, size.X > size.Y ? Vector2.UnitX : Vector2.UnitY, (polygon.Min + polygon.Max) / 2f);
        return new[] { left, right }
            .Select(outline => NavPolygon.Create(outline, polygon.Height, polygon.Area))
            .OfType<NavPolygon>()
            .SelectMany(half => Halve(half, own));
    }

    public static bool Reaches(NavHole hole, NavPolygon polygon) =>
        polygon.Height >= hole.Bottom && polygon.Height <= hole.Top && polygon.Touches(hole.Footprint.Min, hole.Footprint.Max);

    private static bool IsLarge(NavPolygon polygon) => Vector2.GreaterThanAny(polygon.Max - polygon.Min, new Vector2(MinSide));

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
            (var outside, rest) = Split(rest, hole.Normals[edge], hole.Vertices[edge]);
            if (NavPolygon.Create(outside, polygon.Height, polygon.Area) is { } piece)
                pieces.Add(piece);
        }
    }

    /// <summary>One step of Sutherland-Hodgman clipping that keeps both halves. Vertices near the line go to both, which avoids slivers.</summary>
    private static (List<Vector2> Outside, List<Vector2> Inside) Split(IReadOnlyList<Vector2> outline, Vector2 normal, Vector2 onLine)
    {
        const float near = Planar.Tolerance / 2f;
        var (outside, inside) = (new List<Vector2>(), new List<Vector2>());
        for (var i = 0; i < outline.Count; i++)
        {
            var (vertex, next) = (outline[i], outline[(i + 1) % outline.Count]);
            var (depth, nextDepth) = (Vector2.Dot(normal, vertex - onLine), Vector2.Dot(normal, next - onLine));
            if (depth <= near)
                outside.Add(vertex);
            if (depth >= -near)
                inside.Add(vertex);
            if (MathF.Min(depth, nextDepth) < -near && MathF.Max(depth, nextDepth) > near)
            {
                var crossing = vertex + (next - vertex) * (depth / (depth - nextDepth));
                outside.Add(crossing);
                inside.Add(crossing);
            }
        }
        return (outside, inside);
    }
}
