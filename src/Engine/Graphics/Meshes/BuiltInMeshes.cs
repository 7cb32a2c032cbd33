using System.Numerics;

namespace Engine;

/// <summary>The few meshes that the engine itself draws.</summary>
public static class BuiltInMeshes
{
    /// <summary>A full-screen quad in clip space.</summary>
    public static Mesh FullScreen => field = field.OrNull() ?? MakeFullScreen();

    /// <summary>A unit cube around the origin with flat normals.</summary>
    public static Mesh Cube => field = field.OrNull() ?? MakeCube();

    private static Mesh MakeFullScreen()
    {
        var mesh = new Mesh { Name = "Fullscreen Quad", HideFlags = HideFlags.DontUnload };
        mesh.SetVertices([new Vector3(-1, -1, 0), new Vector3(-1, 1, 0), new Vector3(1, -1, 0), new Vector3(1, 1, 0)]);
        mesh.SetUv(0, [new Vector2(0, 0), new Vector2(0, 1), new Vector2(1, 0), new Vector2(1, 1)]);
        mesh.SetTriangles([0, 1, 2, 2, 1, 3], 0);
        mesh.RecalculateBounds();
        return mesh;
    }

    private static Mesh MakeCube()
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uv = new List<Vector2>();
        var triangles = new List<int>();
        foreach (var normal in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var up = MathF.Abs(normal.Y) > 0.5f ? Vector3.UnitZ : Vector3.UnitY;
            // Seen from outside, right is the cross product of the view direction's opposite and up.
            var right = Vector3.Cross(normal, up);
            var first = vertices.Count;
            foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 0), new(0, 1), new(1, 1), new(1, 0)])
            {
                vertices.Add(normal * 0.5f + right * (corner.X - 0.5f) + up * (corner.Y - 0.5f));
                normals.Add(normal);
                uv.Add(corner);
            }
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        var mesh = new Mesh { Name = "Cube", HideFlags = HideFlags.DontUnload };
        mesh.SetVertices([.. vertices]);
        mesh.SetNormals([.. normals]);
        mesh.SetUv(0, [.. uv]);
        mesh.SetTriangles([.. triangles], 0);
        mesh.RecalculateBounds();
        return mesh;
    }
}
