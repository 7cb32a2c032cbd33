using System.Numerics;

namespace Engine;

/// <summary>An immutable snapshot of the navigation mesh: its polygons, a spatial index and the portals between them.</summary>
internal sealed partial class NavGraph
{
    public const int NoPolygon = -1;

    /// <summary>Metres beyond half its width within which the end of a link finds the mesh.</summary>
    private const float LinkReach = 0.5f;

    private readonly PolygonGrid grid;

    public NavGraph(NavPolygon[] polygons, IEnumerable<NavMeshLinkData> links)
    {
        Polygons = polygons;
        grid = new PolygonGrid(polygons);
        var portals = FindSharedEdges();
        foreach (var link in links)
            Attach(link, portals);

        Portals = [.. portals.OrderBy(portal => portal.From)];
        FirstPortals = new int[polygons.Length + 1];
        foreach (var portal in Portals)
            FirstPortals[portal.From + 1]++;
        for (var i = 1; i < FirstPortals.Length; i++)
            FirstPortals[i] += FirstPortals[i - 1];
        Search = new PathSearch(this);
    }

    public NavPolygon[] Polygons { get; }

    /// <summary>Ordered by the polygon that they leave.</summary>
    public Portal[] Portals { get; }

    /// <summary>The index of each polygon's first portal, and the number of portals at the end.</summary>
    public int[] FirstPortals { get; }

    public PathSearch Search { get; }

    /// <summary>Edges are matched by geometry, so T-junctions from carving and the borders between data sets connect as well.</summary>
    private List<Portal> FindSharedEdges()
    {
        var portals = new List<Portal>();
        var testedAgainst = new int[Polygons.Length];
        var margin = new Vector2(Planar.Tolerance);
        for (var index = 0; index < Polygons.Length; index++)
        {
            var (first, last) = (grid.CellOf(Polygons[index].Min - margin), grid.CellOf(Polygons[index].Max + margin));
            for (var row = first.Row; row <= last.Row; row++)
            {
                foreach (var other in grid.InRow(row, first.Column, last.Column))
                {
                    if (other <= index || testedAgainst[other] == index + 1)
                        continue;
                    testedAgainst[other] = index + 1;
                    Connect(index, other, portals);
                }
            }
        }
        return portals;
    }

    private void Connect(int first, int second, List<Portal> portals)
    {
        var (a, b) = (Polygons[first], Polygons[second]);
        if (MathF.Abs(a.Height - b.Height) > Planar.Tolerance || !a.Touches(b.Min, b.Max))
            return;
        for (var i = 0; i < a.Vertices.Length; i++)
        {
            for (var j = 0; j < b.Vertices.Length; j++)
            {
                if (!FindOverlap(a, i, b, j, out var start, out var end))
                    continue;
                portals.Add(new Portal(first, second, end, start, 1 << b.Area));
                portals.Add(new Portal(second, first, start, end, 1 << a.Area));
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

    private void Attach(NavMeshLinkData link, List<Portal> portals)
    {
        var reach = MathF.Abs(link.Width) / 2f + LinkReach;
        var from = FindNearest(link.StartPosition, reach, NavAreas.All, out var start);
        var to = FindNearest(link.EndPosition, reach, NavAreas.All, out var end);
        if (from == NoPolygon || to == NoPolygon)
            return;
        portals.Add(new Portal(from, to, Planar.Flatten(start), Planar.Flatten(end), 1 << link.Area | 1 << Polygons[to].Area, IsLink: true));
        if (link.Bidirectional)
            portals.Add(new Portal(to, from, Planar.Flatten(end), Planar.Flatten(start), 1 << link.Area | 1 << Polygons[from].Area, IsLink: true));
    }
}
