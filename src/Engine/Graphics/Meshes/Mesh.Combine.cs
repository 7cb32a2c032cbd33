using System.Numerics;

namespace Engine;

// Merging meshes.
public sealed partial class Mesh
{
    /// <summary>
    /// Replaces the content with the triangles of other meshes, each transformed by its matrix, as one sub-mesh. The vertices keep
    /// their input order. Bone weights aren't merged, since their indices depend on the skeleton.
    /// </summary>
    public void Combine(IReadOnlyList<(Mesh Mesh, Matrix4 Matrix)> parts)
    {
        var positions = Concatenate(parts, static mesh => mesh.Vertices, static (matrix, position) => matrix.TransformPoint(position), Vector3.Zero);
        var normals = Concatenate(parts, static mesh => mesh.Normals, static (matrix, normal) => matrix.TransformVector(normal).Normalized(), Vector3.UnitY, NormalMatrix);
        var tangents = Concatenate(parts, static mesh => mesh.Tangents, TransformTangent, new Vector4(1f, 0f, 0f, 1f));
        var colors = Concatenate(parts, static mesh => mesh.Colors, static (_, color) => color, Color32.White);
        var uv = Concatenate(parts, static mesh => mesh.Uv, static (_, coordinates) => coordinates, Vector2.Zero);
        var uv2 = Concatenate(parts, static mesh => mesh.Uv2, static (_, coordinates) => coordinates, Vector2.Zero);
        var triangles = new List<int>();
        var first = 0;
        foreach (var (mesh, matrix) in parts)
        {
            // Mirroring reverses the winding, which reversing the indices undoes.
            var own = mesh.Triangles;
            if (matrix.IsMirrored)
                Array.Reverse(own);
            triangles.AddRange(own.Select(index => index + first));
            first += mesh.VertexCount;
        }

        Clear();
        (Vertices, Normals, Tangents, Colors, Uv, Uv2) = (positions, normals, tangents, colors, uv, uv2);
        Triangles = [.. triangles];
        RecalculateBounds();
    }

    private static Matrix4 NormalMatrix(Matrix4 matrix) => matrix.Inverse().Transpose();

    private static Vector4 TransformTangent(Matrix4 matrix, Vector4 tangent) =>
        new(matrix.TransformVector(tangent.Xyz()).Normalized(), matrix.IsMirrored ? -tangent.W : tangent.W);

    /// <summary>One attribute of all meshes; those that lack it get the fallback, and it is empty if all do.</summary>
    private static T[] Concatenate<T>(
        IReadOnlyList<(Mesh Mesh, Matrix4 Matrix)> parts, Func<Mesh, T[]> read, Func<Matrix4, T, T> transform, T fallback, Func<Matrix4, Matrix4>? convertMatrix = null)
    {
        var result = new List<T>();
        var isPresent = false;
        foreach (var (mesh, placement) in parts)
        {
            var values = read(mesh);
            var matrix = convertMatrix?.Invoke(placement) ?? placement;
            isPresent |= values.Length > 0;
            result.AddRange(values.Length > 0 ? values.Select(value => transform(matrix, value)) : Enumerable.Repeat(fallback, mesh.VertexCount));
        }

        return isPresent ? [.. result] : [];
    }
}
