using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Vertices and the triangles between them. Arrays are copied when they are set and when they are read.</summary>
[ScriptType("Engine.Mesh", HasNew = true)]
public sealed partial class Mesh : EngineObject
{
    private static readonly SortIds Ids = new();

    private readonly VertexStream?[] streams = new VertexStream?[10];
    private int[] indices = [];
    private int indexCount;
    private readonly List<SubMesh> subMeshes = [];

    [ScriptMember] public int VertexCount { get; private set; }

    /// <summary>The bounding box in object space. Set it directly or with <see cref="RecalculateBounds"/>.</summary>
    [ScriptMember]
    public Bounds Bounds
    {
        get;
        set
        {
            field = value;
            NotifyChanged();
        }
    }

    [ScriptMember] public bool IsReadable { get; private set; } = true;

    /// <summary>The object that it was copied for alone.</summary>
    internal MeshFilter? Owner { get; init; }

    /// <summary>A small id for sort keys, unique among live meshes.</summary>
    internal int SortId { get; } = Ids.Take();

    /// <summary>The head of the list of those who must hear of changes to the bounds or sub-meshes.</summary>
    internal MeshSubscription? FirstSubscription { get; set; }

    [ScriptMember, AllowNull]
    public Vector3[] Vertices
    {
        get => Get<Vector3>(VertexChannel.Position);
        set => SetVertices(value);
    }

    [ScriptMember, AllowNull]
    public Vector3[] Normals
    {
        get => Get<Vector3>(VertexChannel.Normal);
        set => SetNormals(value);
    }

    /// <summary>w is the sign of the bitangent, 1 or −1.</summary>
    [ScriptMember, AllowNull]
    public Vector4[] Tangents
    {
        get => Get<Vector4>(VertexChannel.Tangent);
        set => SetTangents(value);
    }

    public Color32[] Colors
    {
        get => streams[(int)VertexChannel.Color] is { Type: VertexAttribType.Float }
            ? Array.ConvertAll(Get<Color>(VertexChannel.Color), Color32.From)
            : Get<Color32>(VertexChannel.Color);
        set => SetColors(value);
    }

    [ScriptMember, AllowNull]
    public Vector2[] Uv
    {
        get => GetUv(0);
        set => SetUv(0, value);
    }

    [ScriptMember, AllowNull]
    public Vector2[] Uv2
    {
        get => GetUv(1);
        set => SetUv(1, value);
    }

    public Vector2[] Uv3
    {
        get => GetUv(2);
        set => SetUv(2, value);
    }

    public Vector2[] Uv4
    {
        get => GetUv(3);
        set => SetUv(3, value);
    }

    /// <summary>The indices of all sub-meshes in order; setting them leaves a single sub-mesh.</summary>
    [ScriptMember, AllowNull]
    public int[] Triangles
    {
        get => Readable(indices.AsSpan(0, indexCount).ToArray());
        set
        {
            subMeshes.Clear();
            indexCount = 0;
            SetTriangles(value, 0);
        }
    }

    [ScriptMember] public int SubMeshCount => subMeshes.Count;

    public SubMesh GetSubMesh(int index) => subMeshes[index];

    [ScriptMember]
    public int[] GetTriangles(int subMesh)
    {
        var part = subMeshes[subMesh];
        return Readable(indices.AsSpan(part.IndexStart, part.IndexCount).ToArray());
    }

    /// <summary>Sets the indices of a sub-mesh; the index after the last sub-mesh adds one.</summary>
    [ScriptMember]
    public void SetTriangles(ReadOnlySpan<int> triangles, int subMesh) => SetIndices(triangles, subMesh, MeshTopology.Triangles);

    public void SetIndices(ReadOnlySpan<int> values, int subMesh, MeshTopology topology)
    {
        foreach (var index in values)
        {
            if ((uint)index >= (uint)VertexCount)
                throw new ArgumentException($"'{Name}' has {VertexCount} vertices, so the index {index} is out of range.");
        }
        if (subMesh > subMeshes.Count || subMesh < 0)
            throw new ArgumentOutOfRangeException(nameof(subMesh), $"'{Name}' has {subMeshes.Count} sub-meshes; sub-mesh {subMesh} can't be the next one.");
        if (subMesh == subMeshes.Count)
        {
            subMeshes.Add(new SubMesh(indexCount, 0));
            NotifyChanged();
        }
        Resize(subMesh, values.Length);
        values.CopyTo(indices.AsSpan(subMeshes[subMesh].IndexStart));
        subMeshes[subMesh] = subMeshes[subMesh] with { Topology = topology };
        indicesChanged = true;
        DropSkinData();
        bvh = null;
    }

    public void SetVertices(ReadOnlySpan<Vector3> values)
    {
        if (values.Length != VertexCount && VertexCount > 0)
            DropOtherStreams(values.Length);
        VertexCount = values.Length;
        Set(VertexChannel.Position, values, 3);
    }

    public void SetNormals(ReadOnlySpan<Vector3> values) => Set(VertexChannel.Normal, values, 3);

    public void SetTangents(ReadOnlySpan<Vector4> values) => Set(VertexChannel.Tangent, values, 4);

    public void SetColors(ReadOnlySpan<Color32> values) => Set(VertexChannel.Color, values, 4, VertexAttribType.UnsignedByte, normalized: true);

    /// <summary>Sets vertex colours as floats, which shaders receive unchanged: not clamped, quantised or converted.</summary>
    public void SetColors(ReadOnlySpan<Color> values) => Set(VertexChannel.Color, values, 4);

    /// <param name="set">Which of the four sets, from 0.</param>
    /// <param name="values">One for each vertex; empty removes the channel.</param>
    public void SetUv(int set, ReadOnlySpan<Vector2> values) => Set(VertexChannel.Uv0 + set, values, 2);

    /// <inheritdoc cref="SetUv(int, ReadOnlySpan{Vector2})"/>
    public void SetUv(int set, ReadOnlySpan<Vector4> values) => Set(VertexChannel.Uv0 + set, values, 4);

    /// <summary>Empties the mesh but keeps its memory for new content.</summary>
    [ScriptMember]
    public void Clear()
    {
        DropOtherStreams(0);
        streams[0]?.Set<byte>([]);
        VertexCount = 0;
        indexCount = 0;
        subMeshes.Clear();
        NotifyChanged();
        verticesChanged = indicesChanged = true;
        DropSkinData();
        bvh = null;
    }

    [ScriptMember]
    public void RecalculateBounds()
    {
        var vertices = Span<Vector3>(VertexChannel.Position);
        if (vertices.IsEmpty)
        {
            Bounds = default;
            return;
        }
        var min = vertices[0];
        var max = vertices[0];
        foreach (var vertex in vertices)
        {
            min = Vector3.Min(min, vertex);
            max = Vector3.Max(max, vertex);
        }
        Bounds = Bounds.FromMinMax(min, max);
    }

    private void NotifyChanged() => FirstSubscription?.NotifyAll();

    internal ReadOnlySpan<T> Span<T>(VertexChannel channel) where T : unmanaged
    {
        var stream = streams[(int)channel];
        return stream is null ? [] : stream.As<T>();
    }

    private T[] Get<T>(VertexChannel channel) where T : unmanaged => Readable(Span<T>(channel).ToArray());

    private Vector2[] GetUv(int set)
    {
        var stream = streams[(int)VertexChannel.Uv0 + set];
        if (stream is null)
            return Readable(Array.Empty<Vector2>());
        if (stream.Components == 2)
            return Readable(stream.As<Vector2>().ToArray());
        var wide = stream.As<Vector4>();
        var narrow = new Vector2[wide.Length];
        for (var i = 0; i < wide.Length; i++)
            narrow[i] = new Vector2(wide[i].X, wide[i].Y);
        return Readable(narrow);
    }

    private T[] Readable<T>(T[] data) => IsReadable
        ? data
        : throw new InvalidOperationException($"The data of the mesh '{Name}' was dropped when it was uploaded.");

    private void Set<T>(VertexChannel channel, ReadOnlySpan<T> values, int components,
        VertexAttribType type = VertexAttribType.Float, bool normalized = false) where T : unmanaged
    {
        if (!IsReadable)
            throw new InvalidOperationException($"The mesh '{Name}' is no longer readable and can't be changed.");
        if (values.Length != VertexCount && values.Length > 0)
            throw new ArgumentException($"'{Name}' has {VertexCount} vertices, but gets {values.Length} values for {channel}.");
        ref var stream = ref streams[(int)channel];
        if (values.IsEmpty && channel != VertexChannel.Position)
            stream?.Set<byte>([]);
        else if (stream is null || stream.Components != components || stream.Type != type)
            stream = new VertexStream(components, type, normalized);
        stream?.Set(values);
        verticesChanged = true;
        DropSkinData();
        if (channel == VertexChannel.Position)
            bvh = null;
    }

    private void DropOtherStreams(int newCount)
    {
        for (var i = 1; i < streams.Length; i++)
            streams[i]?.Set<byte>([]);
        if (newCount < VertexCount)
        {
            subMeshes.Clear();
            indexCount = 0;
        }
    }

    private void Resize(int subMesh, int length)
    {
        var part = subMeshes[subMesh];
        var growth = length - part.IndexCount;
        if (growth == 0)
            return;
        if (indices.Length < indexCount + growth)
            Array.Resize(ref indices, Math.Max(indexCount + growth, indices.Length * 2));
        var end = part.IndexStart + part.IndexCount;
        indices.AsSpan(end, indexCount - end).CopyTo(indices.AsSpan(end + growth));
        indexCount += growth;
        subMeshes[subMesh] = part with { IndexCount = length };
        for (var i = subMesh + 1; i < subMeshes.Count; i++)
            subMeshes[i] = subMeshes[i] with { IndexStart = subMeshes[i].IndexStart + growth };
    }
}
