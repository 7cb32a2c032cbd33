namespace Engine;

/// <summary>The ground surface of a height field, whose corner lies at the object. It neither turns nor scales.</summary>
[ScriptType("Engine.HeightFieldCollider")]
public sealed class HeightFieldCollider : Collider
{
    [ScriptMember] public HeightField? Field { get; set => Change(ref field, value); }

    private protected override bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box)
    {
        shapeToWorld = Matrix4.Translation(Transform.Position);
        box = Field?.Bounds ?? default;
        return Field is not null;
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit) => Field!.Cast(ray, limit, out hit);

    private protected override Double3 NearestOfShape(Double3 point) => Double3.Clamp(point, Field!.Bounds.Min, Field!.Bounds.Max);

    internal override void CollectTriangles(in Bounds area, List<Triangle> found) => Field!.Collect(area, found);
}
