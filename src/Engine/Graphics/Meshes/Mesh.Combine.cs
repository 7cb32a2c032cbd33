using System.Numerics;

namespace Engine;

// Merging of meshes.
public sealed partial class Mesh
{
    /// <summary>
    /// Merges readable triangle meshes into one sub-mesh, each transformed by its matrix. Vertices keep their order; a channel that only
    /// some of the meshes have is filled with defaults. Bone weights are left to the caller, who knows the merged skeleton.
    /// </summary>
    public static Mesh Combine(IReadOnlyList<(Mesh Mesh, Matrix4 Transform)> parts)
    {
        var combined = new Mesh
        {
            Vertices = Concatenate(parts, static mesh => mesh.Vertices, default, static (matrix, position) => matrix.TransformPoint(position)),
            Normals = Concatenate(parts, static mesh => mesh.Normals, Vector3.UnitY, TransformNormal),
            Tangents = Concatenate(parts, static mesh => mesh.Tangents, new Vector4(1f, 0f, 0f, -1f), TransformTangent),
            Colors = Concatenate(parts, static mesh => mesh.Colors, Color32.White),
            Uv = Concatenate(parts, static mesh => mesh.Uv, default),
            Uv2 = Concatenate(parts, static mesh => mesh.Uv2, default),
        };
        var triangles = new List<int>();
        var firstVertex = 0;
        foreach (var (mesh, transform) in parts)
        {
            var own = mesh.Triangles;
            // A mirroring transform would turn the faces inside out.
            var (second, third) = transform.IsMirrored ? (2, 1) : (1, 2);
            for (var i = 0; i + 2 < own.Length; i += 3)
                triangles.AddRange(firstVertex + own[i], firstVertex + own[i + second], firstVertex + own[i + third]);
            firstVertex += mesh.VertexCount;
        }

        combined.Triangles = [.. triangles];
        combined.RecalculateBounds();
        return combined;
    }

    private static T[] Concatenate<T>(IReadOnlyList<(Mesh Mesh, Matrix4 Transform)> parts, Func<Mesh, T[]> channel, T fallback,
        Func<Matrix4, T, T>? transform = null)
    {
        var all = new List<T>();
        var isUsed = false;
        foreach (var (mesh, matrix) in parts)
        {
            var values = channel(mesh);
            isUsed |= values.Length > 0;
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var value = values.Length > 0 ? values[i] : fallback;
                all.Add(transform is null ? value : transform(matrix, value));
            }
        }

        return isUsed ? [.. all] : [];
    }

    /// <summary>Multiplies by the cofactor matrix, which keeps normals perpendicular under non-uniform scale.</summary>
    private static Vector3 TransformNormal(Matrix4 matrix, Vector3 normal)
    {
        var (x, y, z) = (matrix.TransformVector(Vector3.UnitX), matrix.TransformVector(Vector3.UnitY), matrix.TransformVector(Vector3.UnitZ));
        var transformed = Vector3.Cross(y, z) * normal.X + Vector3.Cross(z, x) * normal.Y + Vector3.Cross(x, y) * normal.Z;
        return (matrix.IsMirrored ? -transformed : transformed).Normalized();
    }

    private static Vector4 TransformTangent(Matrix4 matrix, Vector4 tangent) =>
        new(matrix.TransformVector(tangent.AsVector3()).Normalized(), matrix.IsMirrored ? -tangent.W : tangent.W);
}
