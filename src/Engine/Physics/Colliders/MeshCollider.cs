namespace Engine;

/// <summary>The triangles of a mesh, hit from their front only. Colliders with the same mesh use one BVH.</summary>
[ScriptType("Engine.MeshCollider", OnDemand = true)]
public sealed class MeshCollider : Collider
{
    private TriangleBvh? tree;

    /// <summary>Changes to the mesh take effect when it is assigned again.</summary>
    [Saved, ScriptMember] public Mesh? Mesh { get; set => Change(ref field, value); }

    private protected override void Prepare() => Mesh.OrNull()?.StartBvhBuild();

    private protected override bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box)
    {
        shapeToWorld = Transform.LocalToWorld;
        tree = Mesh != null ? Mesh.Bvh : null;
        box = tree?.Bounds ?? default;
        return tree is { Count: > 0 };
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit) => tree!.Cast(ray, limit, out hit);

    // As a trigger, a mesh counts as its bounding box.
    private protected override Double3 NearestOfShape(Double3 point) => Double3.Clamp(point, tree!.Bounds.Min, tree!.Bounds.Max);

    internal override void CollectTriangles(in Bounds area, List<Triangle> found) => tree!.Collect(area, found);
}
