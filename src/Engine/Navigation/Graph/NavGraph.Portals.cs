using System.Numerics;

namespace Engine;

// The portals between neighbouring polygons. Edges are matched by geometry, so T-junctions from carving and the borders between data sets
// connect as well.
internal sealed partial class NavGraph
{
    private readonly List<Portal> foundPortals = [];

    /// <summary>The number of the comparison in which an uncut polygon was last compared with something: it is listed in several cells.</summary>
    private readonly int[] comparedWith;
    private int comparison;

    /// <summary>Null where no search has been since the last change.</summary>
    private Portal[]?[] portals;

    /// <summary>The ways out of a polygon, links included.</summary>
    public Portal[] PortalsOf(int polygon) => portals[polygon] ??= FindPortals(polygon);

    private Portal[] FindPortals(int index)
    {
        foundPortals.Clear();
        comparison++;
        var polygon = polygons[index]!;
        var (first, last) = CellsAround(polygon);
        for (var row = first.Row; row <= last.Row; row++)
        {
            foreach (var neighbour in grid.InRow(row, first.Column, last.Column))
            {
                if (comparedWith[neighbour] == comparison)
                    continue;
                comparedWith[neighbour] = comparison;
                for (var piece = neighbour; piece != NoPolygon; piece = nextPieces[piece])
                {
                    if (piece != index && polygons[piece] is not null)
                        Connect(index, piece);
                }
            }
        }
        foreach (var link in links)
            AddPortals(link, index);
        return [.. foundPortals];
    }

    /// <summary>Forgets the portals of a polygon's pieces and of those around it.</summary>
    private void Disconnect(NavPolygon polygon)
    {
        var (first, last) = CellsAround(polygon);
        for (var row = first.Row; row <= last.Row; row++)
        {
            foreach (var neighbour in grid.InRow(row, first.Column, last.Column))
            {
                for (var piece = neighbour; piece != NoPolygon; piece = nextPieces[piece])
                    portals[piece] = null;
            }
        }
    }

    private ((int Column, int Row) First, (int Column, int Row) Last) CellsAround(NavPolygon polygon)
    {
        var margin = new Vector2(Planar.Tolerance);
        return (grid.CellOf(polygon.Min - margin), grid.CellOf(polygon.Max + margin));
    }

    private void Connect(int from, int to)
    {
        // The same edges are compared in the same order from both sides, so that a way in is always a way out.
        var (a, b) = from < to ? (polygons[from]!, polygons[to]!) : (polygons[to]!, polygons[from]!);
        if (MathF.Abs(a.Height - b.Height) > Planar.Tolerance || !a.Touches(b.Min, b.Max))
            return;
        for (var i = 0; i < a.Vertices.Length; i++)
        {
            for (var j = 0; j < b.Vertices.Length; j++)
            {
                if (FindOverlap(a, i, b, j, out var start, out var end))
                    foundPortals.Add(from < to ? new Portal(from, to, end, start, 1 << b.Area) : new Portal(from, to, start, end, 1 << a.Area));
            }
        }
    }

    /// <summary>The stretch that two opposed collinear edges share, in the direction of the first.</summary>
    private static bool FindOverlap(NavPolygon a, int edgeA, NavPolygon b, int edgeB, out Vector2 start, out Vector2 end)
    {
        const float opposed = -0.9f; // a cosine
        (start, end) = (a.Vertices[edgeA], a.EdgeEnd(edgeA));
        var normal = a.Normals[edgeA];
        if (Vector2.Dot(normal, b.Normals[edgeB]) > opposed)
            return false;
        var direction = new Vector2(normal.Y, -normal.X);
        if (Vector2.Dot(b.EdgeEnd(edgeB) - start, direction) > 0f)
            start = b.EdgeEnd(edgeB);
        if (Vector2.Dot(b.Vertices[edgeB] - end, direction) < 0f)
            end = b.Vertices[edgeB];
        return Vector2.Dot(end - start, direction) > 2f * Planar.Tolerance && IsOnBoth(start) && IsOnBoth(end);

        bool IsOnBoth(Vector2 point) => MathF.Abs(a.Depth(edgeA, point)) <= Planar.Tolerance && MathF.Abs(b.Depth(edgeB, point)) <= Planar.Tolerance;
    }
}
