using System.Numerics;

namespace Engine;

// The renderer's part of the skinning pass.
public sealed partial class SkinnedMeshRenderer
{
    private const long NeverPosed = -1;

    private SkinPose? pose;
    private SkinnedVertices? vertices;
    private long poseFrame = NeverPosed;

    /// <summary>The centre of the pose's bounds in the space of the root bone.</summary>
    private Vector3 centerFromRoot;

    /// <summary>A bit for each material that skins in its own shader.</summary>
    private uint shaderSkinnedMaterials;
    private bool hasReportedBones;

    internal int PassIndex { get; set; }

    /// <summary>The skinned vertices if they were drawn in the last frame, and so probably will be in this one.</summary>
    internal SkinnedVertices? VerticesInUse => vertices is not null && vertices.LastDrawnFrame >= Time.FrameCount - 1 ? vertices : null;

    /// <summary>Follows changes of the mesh and the materials, and tells whether the pose is to be updated.</summary>
    internal bool BeginFrame(bool refreshHidden)
    {
        var mask = 0u;
        var materials = MaterialsState.ShownValue(this);
        for (var i = 0; i < materials.Length; i++)
            mask |= SkinsInShader(materials[i]) ? 1u << i : 0u;
        if (mask != shaderSkinnedMaterials)
            MarkDrawsDirty();
        shaderSkinnedMaterials = mask;
        if (SyncWithMesh() is not { } current)
            return false;
        CheckBoneCount(current.Data);
        return refreshHidden || poseFrame == NeverPosed || VerticesInUse is not null;
    }

    internal void UpdatePose(bool isInJob)
    {
        var (own, root) = (Transform, Root);
        if (isInJob && !(own.TryUpdateFromJob() && root.TryUpdateFromJob()))
            return;
        // A skin without depth has no normals and would be black, so it isn't seen.
        if (pose is null || !pose.TryUpdate(bones, root, own.LocalToWorld.Inverse(), isInJob))
            return;
        centerFromRoot = root.PointToLocal(own.PointToWorld(pose.Bounds.Center));
        poseFrame = Time.FrameCount;
    }

    internal void EnsurePoseIsCurrent()
    {
        if (poseFrame != Time.FrameCount)
            UpdatePose(isInJob: false);
    }

    /// <summary>Does what the job had to leave to the main thread, and hands the new bounds to culling.</summary>
    internal void FinishPose()
    {
        EnsurePoseIsCurrent();
        OnMoved();
    }

    /// <summary>The pose for the mesh as it is now; null if that has no skin.</summary>
    private SkinPose? SyncWithMesh()
    {
        var data = SharedMesh != null ? SharedMesh.SkinData : null;
        if (data == pose?.Data)
            return pose;
        vertices?.Release();
        vertices = null;
        poseFrame = NeverPosed;
        hasReportedBones = false;
        MarkDrawsDirty();
        return pose = data is null ? null : new SkinPose(data);
    }

    /// <summary>Runs in the pass and not in the setters, because mesh and bones are assigned one after the other.</summary>
    private void CheckBoneCount(SkinnedMeshData data)
    {
        if (hasReportedBones || bones.Length >= data.BindPoses.Length || shaderSkinnedMaterials != 0)
            return;
        hasReportedBones = true;
        Log.Warning($"The mesh '{data.Mesh.Name}' needs {data.BindPoses.Length} bones, but has {bones.Length}; the root bone stands in for the rest.", this);
    }
}
