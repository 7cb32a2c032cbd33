using System.Numerics;
using NetTopologySuite.Geometries;
using NetTopologySuite.Triangulate.Polygon;

namespace Packer;

/// <summary>Cuts regions into convex polygons: a constrained Delaunay triangulation, then Hertel-Mehlhorn merging.</summary>
public static class NavMeshBaker
{
    public static NavMeshData Bake(IEnumerable<NavRegion> regions)
    {
        var polygons = regions.SelectMany(region => Partition(region.Outline), (region, outline) => (Region: region, Outline: outline)).ToList();
        return new NavMeshData
        {
            Vertices = [.. polygons.SelectMany(polygon => polygon.Outline.Select(point => new Vector3((float)point.X, polygon.Region.Height, (float)point.Y)))],
            VertexCounts = [.. polygons.Select(polygon => polygon.Outline.Count)],
            Areas = [.. polygons.Select(polygon => polygon.Region.Area)],
        };
    }

    private static List<List<Coordinate>> Partition(Outline outline)
    {
        var triangulation = ConstrainedDelaunayTriangulator.Triangulate(outline.ToGeometry());
        var polygons = new List<List<Coordinate>>();
        var owners = new Dictionary<(Coordinate From, Coordinate To), List<Coordinate>>();
        for (var i = 0; i < triangulation.NumGeometries; i++)
        {
            var triangle = triangulation.GetGeometryN(i).Coordinates.Take(3).ToList();
            if (triangle.Count < 3)
                continue;
            if (Turn(triangle[0], triangle[1], triangle[2]) < 0)
                triangle.Reverse();
            polygons.Add(triangle);
            ClaimEdges(triangle, owners);
        }

        // Removing the longest diagonals first leaves compact polygons.
        foreach (var (from, to) in owners.Keys.Where(edge => edge.From.CompareTo(edge.To) < 0).OrderByDescending(edge => edge.From.Distance(edge.To)).ToList())
        {
            if (owners.TryGetValue((to, from), out var other) && TryMerge(owners[(from, to)], other, from, to))
                ClaimEdges(owners[(from, to)], owners);
        }
        return polygons.FindAll(polygon => polygon.Count > 0);
    }

    private static void ClaimEdges(List<Coordinate> polygon, Dictionary<(Coordinate, Coordinate), List<Coordinate>> owners)
    {
        for (var i = 0; i < polygon.Count; i++)
            owners[(polygon[i], polygon[(i + 1) % polygon.Count])] = polygon;
    }

    /// <summary>Moves a polygon into its neighbour across their common edge, if the result is convex.</summary>
    private static bool TryMerge(List<Coordinate> polygon, List<Coordinate> other, Coordinate from, Coordinate to)
    {
        if (polygon == other)
            return false;
        var (first, second) = (StartingAt(polygon, to), StartingAt(other, from));
        if (Turn(first[^2], from, second[1]) < 0 || Turn(second[^2], to, first[1]) < 0)
            return false;
        polygon.Clear();
        polygon.AddRange([.. first[..^1], .. second[..^1]]);
        other.Clear();
        return true;
    }

    private static List<Coordinate> StartingAt(List<Coordinate> polygon, Coordinate vertex)
    {
        var index = polygon.IndexOf(vertex);
        return [.. polygon[index..], .. polygon[..index]];
    }

    /// <summary>Positive for a left turn.</summary>
    private static double Turn(Coordinate a, Coordinate b, Coordinate c) => (b.X - a.X) * (c.Y - b.Y) - (b.Y - a.Y) * (c.X - b.X);
}
