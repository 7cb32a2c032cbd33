using System.Numerics;

namespace Engine;

// Conversion between the builder and ordinary meshes.
public sealed partial class UiMeshBuilder
{
    /// <summary>Replaces the content with that of a mesh. Missing channels take their values from <see cref="UiVertex.Simple"/>.</summary>
    public void ReadFrom(Mesh mesh)
    {
        Clear();
        var positions = mesh.Vertices;
        var (normals, tangents, colors) = (mesh.Normals, mesh.Tangents, mesh.Colors);
        var (uv0, uv1, uv2, uv3) = (mesh.Uv, mesh.Uv2, mesh.Uv3, mesh.Uv4);
        for (var i = 0; i < positions.Length; i++)
        {
            vertices.Add(new UiVertex
            {
                Position = positions[i],
                Normal = normals.Length > i ? normals[i] : UiVertex.Simple.Normal,
                Tangent = tangents.Length > i ? tangents[i] : UiVertex.Simple.Tangent,
                Color = colors.Length > i ? colors[i] : Color32.White,
                Uv0 = At(uv0, i),
                Uv1 = At(uv1, i),
                Uv2 = At(uv2, i),
                Uv3 = At(uv3, i),
            });
        }
        indices.AddRange(mesh.Triangles);

        static Vector4 At(Vector2[] uv, int index) => uv.Length > index ? new Vector4(uv[index], 0f, 0f) : Vector4.Zero;
    }

    /// <summary>Replaces the content of a mesh.</summary>
    public void WriteTo(Mesh mesh)
    {
        mesh.Clear();
        mesh.SetVertices([.. vertices.Select(static vertex => vertex.Position)]);
        mesh.SetNormals([.. vertices.Select(static vertex => vertex.Normal)]);
        mesh.SetTangents([.. vertices.Select(static vertex => vertex.Tangent)]);
        mesh.SetColors([.. vertices.Select(static vertex => vertex.Color)]);
        mesh.SetUv(0, [.. vertices.Select(static vertex => vertex.Uv0)]);
        mesh.SetUv(1, [.. vertices.Select(static vertex => vertex.Uv1)]);
        mesh.SetUv(2, [.. vertices.Select(static vertex => vertex.Uv2)]);
        mesh.SetUv(3, [.. vertices.Select(static vertex => vertex.Uv3)]);
        mesh.SetTriangles(Indices, 0);
        mesh.RecalculateBounds();
    }
}
