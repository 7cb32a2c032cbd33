using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A mesh as bundles store it, with one packed array for each channel. Missing channels are empty.</summary>
[Saved]
internal sealed class StoredMesh
{
    public Vector3[] Vertices = [];
    public Vector3[] Normals = [];
    public Vector4[] Tangents = [];

    /// <summary>Red, green, blue and alpha of each vertex.</summary>
    public byte[] Colors = [];
    public Vector2[] Uv = [];
    public Vector2[] Uv2 = [];

    /// <summary>The indices of all sub-meshes in order.</summary>
    public int[] Triangles = [];

    /// <summary>The index count of each sub-mesh.</summary>
    public int[] Parts = [];

    /// <summary>Four bones for each vertex; empty for a mesh without a skin.</summary>
    public ushort[] BoneIndices = [];
    public Vector4[] BoneWeights = [];
    public Matrix4[] BindPoses = [];

    public Mesh ToMesh()
    {
        var mesh = new Mesh { Vertices = Vertices, Normals = Normals, Tangents = Tangents, Uv = Uv, Uv2 = Uv2 };
        mesh.SetColors(MemoryMarshal.Cast<byte, Color32>(Colors));
        var start = 0;
        for (var part = 0; part < Parts.Length; part++)
        {
            mesh.SetTriangles(Triangles.AsSpan(start, Parts[part]), part);
            start += Parts[part];
        }
        if (BoneIndices.Length != BoneWeights.Length * 4)
            throw new InvalidDataException("its bone indices don't match its bone weights");
        mesh.BoneWeights = [.. BoneWeights.Select(ToBoneWeight)];
        mesh.BindPoses = BindPoses;
        mesh.RecalculateBounds();
        return mesh;
    }

    private BoneWeight ToBoneWeight(Vector4 weights, int vertex)
    {
        var bones = BoneIndices.AsSpan(vertex * 4, 4);
        return new BoneWeight { Bone0 = bones[0], Bone1 = bones[1], Bone2 = bones[2], Bone3 = bones[3], Weights = weights };
    }

    /// <summary>Computes the normals and tangents that a model file lacks, all or those of some vertices.</summary>
    public void Complete()
    {
        var mesh = ToMesh();
        if (Normals.Length == 0 || Normals.Contains(default))
        {
            mesh.RecalculateNormals();
            mesh.Normals = Normals = Complete(Normals, mesh.Normals);
        }
        if (Uv.Length > 0 && (Tangents.Length == 0 || Tangents.Contains(default)))
        {
            mesh.RecalculateTangents();
            Tangents = Complete(Tangents, mesh.Tangents);
        }
    }

    private static T[] Complete<T>(T[] given, T[] computed) where T : struct, IEquatable<T> =>
        given.Length == 0 ? computed : [.. given.Zip(computed, static (own, other) => own.Equals(default) ? other : own)];

    /// <summary>Whether most triangles clearly face away from their normals. Those of leaves and grass may point anywhere, mostly up.</summary>
    public bool IsInsideOut()
    {
        const float clearly = -0.5f;
        var away = 0;
        for (var i = 0; i < Triangles.Length && Normals.Length > 0; i += 3)
        {
            var (a, b, c) = (Triangles[i], Triangles[i + 1], Triangles[i + 2]);
            var face = Vector3.Cross(Vertices[b] - Vertices[a], Vertices[c] - Vertices[a]).Normalized();
            if (Vector3.Dot(face, (Normals[a] + Normals[b] + Normals[c]).Normalized()) < clearly)
                away++;
        }
        return away > Triangles.Length / 3 / 2;
    }
}
