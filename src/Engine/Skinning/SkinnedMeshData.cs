using System.Numerics;

namespace Engine;

/// <summary>
/// What the renderers of one skinned mesh share: its validated vertices, the box around the vertices of each bone, and its GPU
/// buffers. The palette has one entry more than there are bind poses: the identity, for vertices without a valid bone.
/// </summary>
internal sealed class SkinnedMeshData
{
    public const int InfluenceCount = 4;

    private SkinningBatch? batch;

    public SkinnedMeshData(Mesh mesh, BoneWeight[] weights, Matrix4[] bindPoses)
    {
        Mesh = mesh;
        BindPoses = bindPoses;
        Vertices = new SkinVertex[mesh.VertexCount];
        BoneBounds = new Bounds?[bindPoses.Length + 1];
        var positions = mesh.Span<Vector3>(VertexChannel.Position);
        var normals = mesh.Span<Vector3>(VertexChannel.Normal);
        var tangents = mesh.Span<Vector4>(VertexChannel.Tangent);
        for (var i = 0; i < Vertices.Length; i++)
        {
            Vertices[i] = new SkinVertex
            {
                Position = new Vector4(positions[i], 1f),
                Normal = new Vector4(normals.IsEmpty ? Vector3.UnitY : normals[i], 0f),
                Tangent = tangents.IsEmpty ? new Vector4(1f, 0f, 0f, -1f) : tangents[i],
                Influences = Sanitize(weights[i]),
            };
            GrowBoneBounds(Vertices[i]);
        }
    }

    public Mesh Mesh { get; }

    public Matrix4[] BindPoses { get; }

    public SkinVertex[] Vertices { get; }

    /// <summary>For each palette entry, the box in mesh space around the vertices that it influences; null if there are none.</summary>
    public Bounds?[] BoneBounds { get; }

    public SkinningBatch Batch => batch ??= new SkinningBatch(this);

    public void Release() => batch?.Release();

    /// <summary>Skins the vertices on the CPU into another mesh.</summary>
    /// <param name="palette">Three matrix rows for each bone.</param>
    /// <param name="postTransform">Applied after skinning.</param>
    /// <param name="target">Its content is replaced.</param>
    public void Bake(ReadOnlySpan<Vector4> palette, in Matrix4 postTransform, Mesh target)
    {
        var positions = new Vector3[Vertices.Length];
        var normals = new Vector3[Vertices.Length];
        var tangents = new Vector4[Vertices.Length];
        var normalTransform = postTransform.Inverse().Transpose();
        for (var i = 0; i < Vertices.Length; i++)
        {
            ref readonly var vertex = ref Vertices[i];
            var (x, y, z) = (Vector4.Zero, Vector4.Zero, Vector4.Zero);
            for (var influence = 0; influence < InfluenceCount; influence++)
            {
                var rows = palette[(vertex.Bone(influence) * SkinPose.RowsPerBone)..];
                var weight = vertex.Influences.Weights[influence];
                (x, y, z) = (x + rows[0] * weight, y + rows[1] * weight, z + rows[2] * weight);
            }

            Vector3 Skin(Vector4 v) => new(Vector4.Dot(x, v), Vector4.Dot(y, v), Vector4.Dot(z, v));
            positions[i] = postTransform.TransformPoint(Skin(vertex.Position));
            normals[i] = normalTransform.TransformVector(Skin(vertex.Normal).Normalized()).Normalized();
            tangents[i] = new Vector4(postTransform.TransformVector(Skin(vertex.Tangent with { W = 0f })).Normalized(), postTransform.IsMirrored ? -vertex.Tangent.W : vertex.Tangent.W);
        }

        Mesh.CopyDeformedTo(target, positions, normals, tangents, postTransform.IsMirrored);
    }

    private BoneWeight Sanitize(BoneWeight weight)
    {
        var identity = BindPoses.Length;
        var weights = Vector4.Max(weight.Weights, Vector4.Zero);
        var total = Vector4.Sum(weights);
        if (!float.IsNormal(total))
            return new BoneWeight { Bone0 = identity, Weights = Vector4.UnitX };
        return new BoneWeight
        {
            Bone0 = Valid(weight.Bone0),
            Bone1 = Valid(weight.Bone1),
            Bone2 = Valid(weight.Bone2),
            Bone3 = Valid(weight.Bone3),
            Weights = weights / total,
        };

        int Valid(int bone) => (uint)bone < identity ? bone : identity;
    }

    private void GrowBoneBounds(in SkinVertex vertex)
    {
        for (var influence = 0; influence < InfluenceCount; influence++)
        {
            if (vertex.Influences.Weights[influence] <= 0f)
                continue;
            var box = BoneBounds[vertex.Bone(influence)] ?? new Bounds(vertex.Position.Xyz(), default);
            box.Encapsulate(vertex.Position.Xyz());
            BoneBounds[vertex.Bone(influence)] = box;
        }
    }
}
