using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>Draws a mesh whose vertices follow bones. A mesh without bone weights or bind poses is drawn as it is.</summary>
[ScriptType("Engine.SkinnedMeshRenderer")]
public sealed partial class SkinnedMeshRenderer : Renderer
{
    /// <summary>Materials with this keyword skin in their own shader and get the unskinned vertices.</summary>
    public const string ShaderSkinningKeyword = "ENABLE_SKIN_GPU";

    public static readonly Substitutable<SkinnedMeshRenderer, Mesh?> MeshState =
        new(static renderer => ref renderer.mesh, static renderer => renderer.Invalidate());

    private readonly MeshSubscription subscription;
    private Mesh? mesh;
    private Transform?[] bones = [];
    private Transform? watchedRoot;

    public SkinnedMeshRenderer() => subscription = new MeshSubscription(MarkDrawsDirty);

    [Saved("mesh"), ScriptMember, Overridable(State = nameof(MeshState))]
    public Mesh? SharedMesh
    {
        get => mesh;
        set => MeshState.Write(this, value);
    }

    /// <summary>
    /// One bone for each bind pose, from any hierarchy. The array is copied both ways. It may be longer than the bind poses, and
    /// null entries act as the root bone.
    /// </summary>
    [Saved("bones"), ScriptMember, AllowNull]
    public Transform?[] Bones
    {
        get => [.. bones];
        set
        {
            bones = [.. value ?? []];
            Invalidate();
        }
    }

    /// <summary>The bone that the bounds follow; null stands for the renderer's own transform.</summary>
    [Saved("rootBone"), ScriptMember]
    public Transform? RootBone
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    /// <summary>Fixed bounds in the space of the root bone. While their size is zero, the bounds are computed from the pose.</summary>
    [Saved("bounds"), ScriptMember]
    public Bounds LocalBounds
    {
        get;
        set
        {
            field = value;
            OnMoved();
        }
    }

    private Transform Root => RootBone != null ? RootBone : Transform;

    /// <summary>
    /// Skins the current pose on the CPU into a mesh. Drawn at this renderer's world position and rotation with scale 1, that
    /// looks the same as the renderer.
    /// </summary>
    [ScriptMember]
    public void BakeMesh(Mesh target)
    {
        if (target == null || target == SharedMesh)
            throw new ArgumentException("A pose is baked into a mesh other than the renderer's own.", nameof(target));
        var scale = Matrix4.FromTrs(Transform.Position, Transform.Rotation, Vector3.One).Inverse() * Transform.LocalToWorld;
        if (SyncWithMesh() is { } current)
        {
            UpdatePose(isInJob: false);
            current.Data.Bake(current.Palette, scale, target);
        }
        else if (SharedMesh != null)
        {
            var scaled = Mesh.Combine([(SharedMesh, scale)]);
            SharedMesh.CopyDeformedTo(target, scaled.Vertices, scaled.Normals, scaled.Tangents, scale.IsMirrored);
        }
        else
        {
            target.Clear();
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        SkinningPass.Add(this);
        Invalidate();
    }

    protected override void OnDisable()
    {
        SkinningPass.Remove(this);
        vertices?.Release();
        base.OnDisable();
        Invalidate();
    }

    private protected override Bounds WorldBounds()
    {
        if (!LocalBounds.Extents.Equals(Vector3.Zero))
            return Root.LocalToWorld.TransformBounds(LocalBounds);
        if (SyncWithMesh() is not { } current)
            return SharedMesh != null ? Transform.LocalToWorld.TransformBounds(SharedMesh.Bounds) : new Bounds(Transform.Position, default);
        if (poseFrame == NeverPosed || !IsRunning)
            UpdatePose(isInJob: false);

        // Between two updates of the pose, the box moves with the root bone.
        var box = Transform.LocalToWorld.TransformBounds(current.Bounds);
        return box with { Center = Root.PointToWorld(centerFromRoot) };
    }

    private protected override void CollectDraws(List<SubMeshDraw> draws)
    {
        var mesh = SharedMesh;
        if (mesh == null)
            return;
        if (SyncWithMesh() is { } current)
            vertices ??= new SkinnedVertices(this, current);
        var first = draws.Count;
        CollectSubMeshes(mesh, draws);
        for (var i = first; i < draws.Count && vertices is not null; i++)
        {
            if (!SkinsInShader(draws[i].Material))
                draws[i] = draws[i] with { Mesh = vertices.View };
        }
    }

    private static bool SkinsInShader(Material? material) => material != null && material.IsKeywordEnabled(ShaderSkinningKeyword);

    /// <summary>Follows a change of the mesh, the bones or the enabled state.</summary>
    private void Invalidate()
    {
        poseFrame = NeverPosed;
        subscription.Watch(IsRunning ? SharedMesh : null);
        if (!ReferenceEquals(watchedRoot, null))
            watchedRoot.RemoveListener(this);
        watchedRoot = IsRunning && RootBone != null ? RootBone : null;
        watchedRoot.OrNull()?.AddListener(this);
        MarkDrawsDirty();
    }
}
