using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SrpEngine.Cluster;

namespace Packer;

/// <summary>Builds the mesh blob: packs each mesh once, as cluster.glsl unpacks it, and cuts its sub-meshes into clusters.</summary>
internal sealed class ClusterGeometry(IReadOnlyList<Mesh> meshes)
{
    private readonly float positionScale = LargestOf(meshes.SelectMany(mesh => mesh.Vertices).SelectMany(v => new[] { v.X, v.Y, v.Z }));
    private readonly float uvScale = LargestOf(meshes.SelectMany(mesh => mesh.Uv).SelectMany(uv => new[] { uv.X, uv.Y }));
    private readonly List<uint> words = [];
    private readonly List<int> indices = [];
    private readonly Dictionary<Mesh, int> wordOffsets = [];
    private readonly Dictionary<(Mesh, int), Part> parts = [];

    public byte[] ToBlob() => ClusterFileStreamReader.Write(CollectionsMarshal.AsSpan(indices), CollectionsMarshal.AsSpan(words), positionScale, uvScale);

    public Part PartOf(Mesh mesh, int subMesh)
    {
        if (wordOffsets.TryAdd(mesh, words.Count))
            PackVertices(mesh);
        if (parts.TryGetValue((mesh, subMesh), out var known))
            return known;

        var part = parts[(mesh, subMesh)] = new Part(wordOffsets[mesh], indices.Count, []);
        var positions = mesh.Vertices;
        foreach (var cluster in Split([.. mesh.GetTriangles(subMesh).Chunk(3).Select(corners => new Face(corners, positions))]))
        {
            part.Clusters.Add(Measure(cluster, positions));
            indices.AddRange(cluster.SelectMany(face => face.Corners));

            // Degenerate triangles fill the last cluster.
            indices.AddRange(Enumerable.Repeat(cluster[0].Corners[0], ClusterCore.ClusterIndicesCount - cluster.Length * 3));
        }
        return part;
    }

    private static float LargestOf(IEnumerable<float> values) => values.Select(MathF.Abs).Append(1f).Max();

    /// <summary>Splits at the median along the widest spread of position or normal, so that clusters are compact and face one way.</summary>
    private static IEnumerable<Face[]> Split(Face[] faces)
    {
        const int size = ClusterCore.ClusterTriangleCount, axisCount = 6;
        if (faces.Length <= size)
            return faces.Length > 0 ? [faces] : [];
        var spreads = Enumerable.Range(0, axisCount).Select(axis => faces.Max(face => face[axis]) - faces.Min(face => face[axis])).ToArray();

        // Opposite normals weigh as much as opposite ends of the faces.
        var normalWeight = spreads[..3].Max() * 0.6f;
        var widest = Enumerable.Range(0, axisCount).MaxBy(axis => spreads[axis] * (axis < 3 ? 1f : normalWeight));
        Face[] sorted = [.. faces.OrderBy(face => face[widest])];
        var middle = (faces.Length + size - 1) / size / 2 * size;
        return Split(sorted[..middle]).Concat(Split(sorted[middle..]));
    }

    private static uint Snorm16(float low, float high) => (ushort)Quantize(low, short.MaxValue) | ((uint)(ushort)Quantize(high, short.MaxValue) << 16);

    private static uint Snorm8(Vector4 value) =>
        Enumerable.Range(0, 4).Aggregate(0u, (word, i) => word | ((uint)(byte)Quantize(value[i], sbyte.MaxValue) << (8 * i)));

    private static int Quantize(float value, int one) => Maths.RoundToInt(Math.Clamp(value, -1f, 1f) * one);

    private ClusterPerClusterDataCS Measure(Face[] faces, Vector3[] positions)
    {
        var points = faces.SelectMany(face => face.Corners).Select(corner => positions[corner]).ToArray();
        var bounds = Bounds.FromMinMax(points.Aggregate(Vector3.Min), points.Aggregate(Vector3.Max));
        var axis = faces.Aggregate(Vector3.Zero, (sum, face) => sum + face.Normal).Normalized();
        var cosine = faces.Min(face => Vector3.Dot(face.Normal, axis));
        return new ClusterPerClusterDataCS
        {
            center = bounds.Center,
            extents = bounds.Extents + new Vector3(positionScale / short.MaxValue),
            coneNormal = axis,
            sinConeAngle = cosine > 0f ? MathF.Sqrt(MathF.Max(0f, 1f - cosine * cosine)) : 1f,
        };
    }

    private void PackVertices(Mesh mesh)
    {
        var (normals, tangents, uvs, lightmapUvs, colors) = (mesh.Normals, mesh.Tangents, mesh.Uv, mesh.Uv2, mesh.Colors);
        foreach (var (i, vertex) in mesh.Vertices.Index())
        {
            var (position, normal) = (vertex / positionScale, normals.ElementAtOrDefault(i));
            var (uv, lightmapUv) = (uvs.ElementAtOrDefault(i) / uvScale, lightmapUvs.ElementAtOrDefault(i));
            words.Add(Snorm16(position.X, position.Y));
            words.Add(Snorm16(position.Z, normal.X));
            words.Add(Snorm16(normal.Y, normal.Z));
            words.Add(Snorm8(tangents.ElementAtOrDefault(i)));
            words.Add(Snorm16(uv.X, uv.Y));
            words.Add(Snorm16(lightmapUv.X, lightmapUv.Y));
            words.Add(Unsafe.BitCast<Color32, uint>(colors.Length > 0 ? colors[i] : Color32.White));
        }
    }

    /// <summary>A sub-mesh in the blob. Its clusters have only their bounds and cones.</summary>
    internal sealed record Part(int WordOffset, int IndexOffset, List<ClusterPerClusterDataCS> Clusters);

    private sealed class Face(int[] corners, Vector3[] positions)
    {
        private readonly Vector3 center = (positions[corners[0]] + positions[corners[1]] + positions[corners[2]]) / 3f;

        public int[] Corners { get; } = corners;

        public Vector3 Normal { get; } = Vector3.Cross(positions[corners[1]] - positions[corners[0]], positions[corners[2]] - positions[corners[0]]).Normalized();

        /// <summary>The coordinates of the centre, then those of the normal.</summary>
        public float this[int axis] => axis < 3 ? center[axis] : Normal[axis - 3];
    }
}
