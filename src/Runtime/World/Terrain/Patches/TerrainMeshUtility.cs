using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Builds the flat grids that the terrain's shader lifts to the heights.</summary>
public static class TerrainMeshUtility
{
    [OutlivesRestart] private static readonly Dictionary<(int Size, int Resolution), Mesh> Cache = [];

    /// <summary>A square of so many metres and quads along each side. A cached mesh is shared and outlives scenes.</summary>
    public static Mesh GetPatchMesh(int size, int resolution, bool isCache)
    {
        var key = (Size: Math.Max(size, 1), Resolution: Math.Max(resolution, 1));
        if (isCache && Cache.TryGetValue(key, out var cached) && cached != null)
            return cached;
        var mesh = Build(key.Size, key.Resolution);
        mesh.Upload(keepReadable: false);
        if (isCache)
        {
            mesh.HideFlags = HideFlags.DontUnload;
            Cache[key] = mesh;
        }
        return mesh;
    }

    /// <summary>
    /// A border vertex carries its 1-based position along the border in its colour: red at +z, green at −z, blue at −x, alpha at +x.
    /// Shaders stitch patches of different LODs by it.
    /// </summary>
    private static Mesh Build(int size, int resolution)
    {
        var side = resolution + 1;
        var positions = new Vector3[side * side];
        var uvs = new Vector2[side * side];
        var borders = new Color[side * side];
        var triangles = new List<int>(resolution * resolution * 6);
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
            {
                var vertex = row * side + column;
                positions[vertex] = new Vector3(column, 0f, row) * ((float)size / resolution);
                uvs[vertex] = new Vector2(column, row) / resolution;
                borders[vertex] = new Color(
                    row == resolution ? column + 1 : 0,
                    row == 0 ? column + 1 : 0,
                    column == 0 ? row + 1 : 0,
                    column == resolution ? row + 1 : 0);
                if (row < resolution && column < resolution)
                    triangles.AddRange([vertex, vertex + side + 1, vertex + 1, vertex, vertex + side, vertex + side + 1]);
            }
        }

        var mesh = new Mesh { Name = $"PatchMesh_{size}_{resolution}" };
        mesh.SetVertices(positions);
        mesh.SetColors(borders);
        mesh.SetUv(0, uvs);
        mesh.SetUv(1, uvs);
        mesh.SetTriangles([.. triangles], 0);
        mesh.RecalculateBounds();
        return mesh;
    }
}
