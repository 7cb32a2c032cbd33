using System.Numerics;

namespace Engine;

// Bone weights and bind poses, and views of a mesh whose vertices come from the skinning pass.
public sealed partial class Mesh
{
    private BoneWeight[] boneWeights = [];
    private Matrix4[] bindPoses = [];
    private SkinnedMeshData? skinData;

    /// <summary>Set on a view, which has no data of its own.</summary>
    private SkinnedVertices? viewOf;

    /// <summary>One for each vertex. Shaders that do their own skinning read them as "boneIndices" and "boneWeights".</summary>
    public BoneWeight[] BoneWeights
    {
        get => Readable((BoneWeight[])boneWeights.Clone());
        set
        {
            var attributes = value.Length == VertexCount ? value : [];
            Set<Vector4>(VertexChannel.BoneIndices, Array.ConvertAll(attributes, static w => new Vector4(w.Bone0, w.Bone1, w.Bone2, w.Bone3)), 4);
            Set<Vector4>(VertexChannel.BoneWeights, Array.ConvertAll(attributes, static w => w.Weights), 4);
            boneWeights = (BoneWeight[])value.Clone();
        }
    }

    /// <summary>For each bone, the matrix from the mesh's space to the bone's space in the pose in which the mesh was modelled.</summary>
    public Matrix4[] BindPoses
    {
        get => (Matrix4[])bindPoses.Clone();
        set
        {
            bindPoses = (Matrix4[])value.Clone();
            DropSkinData();
        }
    }

    /// <summary>What all renderers of this mesh share for skinning; null if it has no skin. It is replaced when the mesh changes.</summary>
    internal SkinnedMeshData? SkinData => bindPoses.Length > 0 && VertexCount > 0 && boneWeights.Length >= VertexCount
        ? skinData ??= new SkinnedMeshData(this, boneWeights, bindPoses)
        : null;

    /// <summary>A mesh with the sub-meshes of this one that draws one renderer's skinned vertices.</summary>
    internal Mesh CreateView(SkinnedVertices vertices)
    {
        var view = new Mesh { Name = Name, viewOf = vertices, hasWideIndices = VertexCount > ushort.MaxValue };
        view.subMeshes.AddRange(subMeshes);
        return view;
    }

    /// <summary>Makes a vertex array read this mesh's indices and all of its attributes.</summary>
    internal void AttachBuffers(uint target)
    {
        Prepare();
        GraphicsDevice.Gl.VertexArrayElementBuffer(target, indexBuffer);
        AttachStreams(target);
    }

    /// <summary>A deep copy, which needs the mesh to be readable.</summary>
    public Mesh Copy(string name) => Copy(name, owner: null);

    internal Mesh Copy(string name, MeshFilter? owner)
    {
        var copy = new Mesh { Name = name, Owner = owner };
        CopyDeformedTo(copy, Vertices, Normals, Tangents, isMirrored: false);
        (copy.BoneWeights, copy.BindPoses, copy.Bounds) = (boneWeights, bindPoses, Bounds);
        copy.bvh = bvh ??= new SharedBvh();
        return copy;
    }

    /// <summary>Replaces the content of another mesh with this one's, but with other positions, normals and tangents, which may be mirrored.</summary>
    internal void CopyDeformedTo(Mesh target, ReadOnlySpan<Vector3> positions, ReadOnlySpan<Vector3> normals, ReadOnlySpan<Vector4> tangents, bool isMirrored)
    {
        target.Clear();
        target.boneWeights = [];
        target.bindPoses = [];
        target.SetVertices(positions);
        target.SetNormals(normals);
        target.SetTangents(tangents);
        for (var channel = VertexChannel.Color; channel <= VertexChannel.Uv3; channel++)
        {
            if (streams[(int)channel] is { } stream)
                (target.streams[(int)channel] = new VertexStream(stream.Components, stream.Type, stream.Normalized)).Set(stream.Bytes);
        }

        for (var i = 0; i < subMeshes.Count; i++)
        {
            int[] corners = [.. indices.AsSpan(subMeshes[i].IndexStart, subMeshes[i].IndexCount)];
            // The faces would be inside out.
            for (var third = 2; isMirrored && subMeshes[i].Topology == MeshTopology.Triangles && third < corners.Length; third += 3)
                (corners[third - 1], corners[third]) = (corners[third], corners[third - 1]);
            target.SetIndices(corners, i, subMeshes[i].Topology);
        }
        target.RecalculateBounds();
    }

    private void DropSkinData()
    {
        skinData?.Release();
        skinData = null;
    }
}
