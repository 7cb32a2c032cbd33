using System.Numerics;

namespace Engine;

/// <summary>Accumulates vertices in one array per channel, as a mesh takes them. The arrays are reused from mesh to mesh.</summary>
internal sealed class VertexStreams
{
    private readonly Vector4[][] uvs = [[], [], [], []];
    private Vector3[] positions = [];
    private Vector3[] normals = [];
    private Vector4[] tangents = [];
    private Color32[] colors = [];
    private int[] indices = [];
    private int vertexCount;
    private int indexCount;

    public int VertexCount => vertexCount;

    public UiVertex this[int index] => new()
    {
        Position = positions[index],
        Normal = normals[index],
        Tangent = tangents[index],
        Color = colors[index],
        Uv0 = uvs[0][index],
        Uv1 = uvs[1][index],
        Uv2 = uvs[2][index],
        Uv3 = uvs[3][index],
    };

    public void Clear() => vertexCount = indexCount = 0;

    /// <summary>Ensures capacity for this many more vertices and indices.</summary>
    public void Reserve(int vertices, int triangleIndices)
    {
        if (positions.Length < vertexCount + vertices)
        {
            var size = (int)BitOperations.RoundUpToPowerOf2((uint)(vertexCount + vertices));
            Array.Resize(ref positions, size);
            Array.Resize(ref normals, size);
            Array.Resize(ref tangents, size);
            Array.Resize(ref colors, size);
            for (var set = 0; set < uvs.Length; set++)
                Array.Resize(ref uvs[set], size);
        }
        if (indices.Length < indexCount + triangleIndices)
            Array.Resize(ref indices, (int)BitOperations.RoundUpToPowerOf2((uint)(indexCount + triangleIndices)));
    }

    /// <summary>Adds a vertex; capacity must have been reserved.</summary>
    public void Add(in UiVertex vertex, Vector3 position, Vector3 normal, Color32 color)
    {
        positions[vertexCount] = position;
        normals[vertexCount] = normal;
        tangents[vertexCount] = vertex.Tangent;
        colors[vertexCount] = color;
        uvs[0][vertexCount] = vertex.Uv0;
        uvs[1][vertexCount] = vertex.Uv1;
        uvs[2][vertexCount] = vertex.Uv2;
        uvs[3][vertexCount] = vertex.Uv3;
        vertexCount++;
    }

    /// <summary>Adds an index; capacity must have been reserved.</summary>
    public void AddIndex(int vertex) => indices[indexCount++] = vertex;

    public void AddTriangle(int a, int b, int c)
    {
        AddIndex(a);
        AddIndex(b);
        AddIndex(c);
    }

    /// <summary>Replaces the content of a mesh.</summary>
    public void WriteTo(Mesh mesh)
    {
        // A mesh reallocates when its vertex count changes, so the count is padded with spare vertices.
        var capacity = vertexCount <= mesh.VertexCount && vertexCount * 4 >= mesh.VertexCount ? mesh.VertexCount : vertexCount + vertexCount / 4;
        Reserve(capacity - vertexCount, 0);
        positions.AsSpan(vertexCount, capacity - vertexCount).Clear();
        mesh.SetVertices(positions.AsSpan(0, capacity));
        mesh.SetNormals(normals.AsSpan(0, capacity));
        mesh.SetTangents(tangents.AsSpan(0, capacity));
        mesh.SetColors(colors.AsSpan(0, capacity));
        for (var set = 0; set < uvs.Length; set++)
            mesh.SetUv(set, uvs[set].AsSpan(0, capacity));
        mesh.SetTriangles(indices.AsSpan(0, indexCount), 0);
        mesh.Bounds = Box();
    }

    private Bounds Box()
    {
        if (vertexCount == 0)
            return default;
        var min = positions[0];
        var max = min;
        foreach (var point in positions.AsSpan(0, vertexCount))
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return Bounds.FromMinMax(min, max);
    }
}
