using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The vertices and triangles of a graphic while it is being built.</summary>
[ScriptType("Engine.UI.UiMeshBuilder")]
public sealed class UiMeshBuilder
{
    /// <summary>A mesh of so many vertices is handed over and not copied.</summary>
    private const int LargeMesh = 4096;

    private List<UiVertex> vertices = [];
    private List<int> indices = [];

    [ScriptMember]
    public int VertexCount => vertices.Count;

    [ScriptMember]
    public int IndexCount => indices.Count;

    /// <summary>Valid until vertices are added or removed.</summary>
    public Span<UiVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    internal ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(indices);

    [ScriptMember]
    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
    }

    public void AddVertex(Vector3 position, Color32 color, Vector2 uv) =>
        vertices.Add(UiVertex.Simple with { Position = position, Color = color, Uv0 = new Vector4(uv, 0f, 0f) });

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>Adds four corners and the triangles 0 1 2 and 2 3 0 between them.</summary>
    public void AddQuad(ReadOnlySpan<UiVertex> corners)
    {
        var first = vertices.Count;
        vertices.AddRange(corners[..4]);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Adds an axis-aligned quad, clockwise from its lower left corner.</summary>
    public void AddRect(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color32 color)
    {
        var first = vertices.Count;
        AddVertex(new Vector3(min, 0f), color, uvMin);
        AddVertex(new Vector3(min.X, max.Y, 0f), color, new Vector2(uvMin.X, uvMax.Y));
        AddVertex(new Vector3(max, 0f), color, uvMax);
        AddVertex(new Vector3(max.X, min.Y, 0f), color, new Vector2(uvMax.X, uvMin.Y));
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    [ScriptMember]
    public UiVertex GetVertex(int index) => vertices[index];

    [ScriptMember]
    public void SetVertex(int index, UiVertex vertex) => vertices[index] = vertex;

    /// <summary>Makes room for so many more calls of <see cref="AddQuad"/>, which a long text would find by growing again and again.</summary>
    internal void ReserveQuads(int count)
    {
        vertices.EnsureCapacity(vertices.Count + count * 4);
        indices.EnsureCapacity(indices.Count + count * 6);
    }

    /// <summary>Replaces the content of two lists by the mesh, which is gone then. The builder goes on with their memory if the mesh is large.</summary>
    internal void MoveTo(ref List<UiVertex> targetVertices, ref List<int> targetIndices)
    {
        if (vertices.Count >= LargeMesh)
        {
            (vertices, targetVertices) = (targetVertices, vertices);
            (indices, targetIndices) = (targetIndices, indices);
        }
        else
        {
            Copy(vertices, targetVertices);
            Copy(indices, targetIndices);
        }
        Clear();
    }

    /// <summary>Replaces the list's content by three vertices for each triangle.</summary>
    public void GetTriangleStream(List<UiVertex> stream)
    {
        stream.Clear();
        stream.EnsureCapacity(indices.Count);
        foreach (var index in indices)
            stream.Add(vertices[index]);
    }

    /// <summary>Replaces the mesh by triangles that share no vertices.</summary>
    public void SetTriangleStream(List<UiVertex> stream)
    {
        Clear();
        vertices.AddRange(stream);
        for (var i = 0; i + 2 < stream.Count; i += 3)
            AddTriangle(i, i + 1, i + 2);
    }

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

    private static void Copy<T>(List<T> source, List<T> target)
    {
        target.Clear();
        if (target.Capacity < source.Count || target.Capacity > source.Count * 4 + 64)
            target.Capacity = source.Count;
        target.AddRange(source);
    }
}
