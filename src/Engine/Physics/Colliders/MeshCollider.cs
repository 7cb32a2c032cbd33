using System.Numerics;

namespace Engine;

/// <summary>The triangles of a mesh, met from their front. Colliders with the same mesh share the work of sorting them.</summary>
[ScriptType("Engine.MeshCollider", OnDemand = true)]
public sealed class MeshCollider : Collider
{
    private TriangleTree? tree;

    /// <summary>A mesh that has changed is met as it was until it is set again.</summary>
    [Saved, ScriptMember] public Mesh? Mesh { get; set => Change(ref field, value); }

    private protected override void Prepare()
    {
        if (Mesh != null)
            Mesh.PrepareSurface();
    }

    private protected override bool TryPlace(out Matrix4 shapeToWorld, out Bounds box)
    {
        shapeToWorld = Transform.LocalToWorld;
        tree = Mesh != null ? Mesh.Surface : null;
        box = tree?.Bounds ?? default;
        return tree is { Count: > 0 };
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit) => tree!.Cast(ray, limit, out hit);

    // As a trigger, a mesh counts as the box round it.
    private protected override Double3 NearestOfShape(Double3 point) => Double3.Clamp(point, tree!.Bounds.Min, tree!.Bounds.Max);

    internal override void CollectTriangles(in Bounds area, List<Triangle> found) => tree!.Collect(area, found);
}
