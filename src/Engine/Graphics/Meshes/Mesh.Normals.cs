using System.Numerics;

namespace Engine;

// Normals and tangents computed from the triangles.
public sealed partial class Mesh
{
    /// <summary>Sets each vertex normal to the area-weighted average of its faces' normals.</summary>
    [ScriptMember]
    public void RecalculateNormals()
    {
        var vertices = Span<Vector3>(VertexChannel.Position);
        var normals = new Vector3[vertices.Length];
        for (var i = 0; i + 2 < indexCount; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            // With clockwise winding in a left-handed space, the cross product points out of the front face.
            var normal = Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }
        for (var i = 0; i < normals.Length; i++)
            normals[i] = normals[i].Normalized();
        SetNormals(normals);
    }

    /// <summary>Computes tangents from the first UV set.</summary>
    [ScriptMember]
    public void RecalculateTangents()
    {
        var vertices = Span<Vector3>(VertexChannel.Position);
        var normals = Span<Vector3>(VertexChannel.Normal);
        var uv = GetUv(0);
        if (normals.IsEmpty || uv.Length == 0)
            return;
        var uDirections = new Vector3[vertices.Length];
        var vDirections = new Vector3[vertices.Length];
        for (var i = 0; i + 2 < indexCount; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var (edge1, edge2) = (vertices[b] - vertices[a], vertices[c] - vertices[a]);
            var (uv1, uv2) = (uv[b] - uv[a], uv[c] - uv[a]);
            var area = uv1.X * uv2.Y - uv2.X * uv1.Y;
            if (area == 0f)
                continue;
            var u = (edge1 * uv2.Y - edge2 * uv1.Y) / area;
            var v = (edge2 * uv1.X - edge1 * uv2.X) / area;
            foreach (var vertex in (ReadOnlySpan<int>)[a, b, c])
            {
                uDirections[vertex] += u;
                vDirections[vertex] += v;
            }
        }
        var tangents = new Vector4[vertices.Length];
        for (var i = 0; i < tangents.Length; i++)
        {
            var tangent = uDirections[i].ProjectOnPlane(normals[i]).Normalized();
            var handedness = Vector3.Dot(Vector3.Cross(normals[i], tangent), vDirections[i]) < 0f ? -1f : 1f;
            tangents[i] = new Vector4(tangent, handedness);
        }
        SetTangents(tangents);
    }
}
