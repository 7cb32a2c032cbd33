using System.Numerics;

namespace Engine;

/// <summary>Baked navigation data: level convex polygons in world space. Polygons whose edges overlap are connected.</summary>
[ScriptType("Engine.Navigation.NavMeshData")]
public sealed class NavMeshData : DataAsset
{
    /// <summary>The vertices of all polygons, one polygon after the other, in either winding.</summary>
    public Vector3[] Vertices = [];

    /// <summary>The number of vertices of each polygon.</summary>
    public int[] VertexCounts = [];

    /// <summary>The index in <see cref="NavAreas"/> of each polygon.</summary>
    public int[] Areas = [];

    /// <exception cref="InvalidDataException">The arrays don't describe polygons.</exception>
    internal List<NavPolygon> ToPolygons()
    {
        if (Vertices is null || VertexCounts is null || Areas is null || VertexCounts.Length != Areas.Length || VertexCounts.Sum(count => (long)count) != Vertices.Length)
            throw Corrupt("its vertices, vertex counts and areas don't match");
        if (VertexCounts.Any(count => count < 3) || Areas.Any(area => area is < 0 or >= NavAreas.Capacity))
            throw Corrupt("a polygon has fewer than three vertices or an unknown area");
        if (Vertices.Any(vertex => !float.IsFinite(vertex.LengthSquared())))
            throw Corrupt("a vertex is not finite");

        var polygons = new List<NavPolygon>(Areas.Length);
        var first = 0;
        for (var i = 0; i < Areas.Length; i++)
        {
            var outline = Array.ConvertAll(Vertices[first..(first + VertexCounts[i])], Planar.Flatten);
            if (NavPolygon.Create(outline, Vertices[first].Y, Areas[i]) is { } polygon)
                polygons.Add(polygon);
            first += VertexCounts[i];
        }
        return polygons;
    }

    private InvalidDataException Corrupt(string problem) => new($"The navigation data '{Name}' is corrupt: {problem}.");
}
