using System.Numerics;

namespace Engine;

/// <summary>A sphere. It stays round whatever the scale; its longest side counts.</summary>
[ScriptType("Engine.SphereCollider", OnDemand = true)]
public sealed class SphereCollider : Collider
{
    [Saved, ScriptMember] public Vector3 Center { get; set => Change(ref field, value); }

    [Saved, ScriptMember] public float Radius { get; set => Change(ref field, value); } = 0.5f;

    // Seen as a sphere of radius 1.
    private protected override bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box)
    {
        var scale = Vector3.Abs(Transform.LossyScale);
        var radius = MathF.Abs(Radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        shapeToWorld = Matrix4.FromTrs(Transform.PointToWorld(Center), Quaternion.Identity, new Vector3(radius));
        box = new Bounds(Vector3.Zero, Vector3.One);
        return true;
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit) =>
        CastUnitSphere(ray, default, limit, out hit);

    private protected override Double3 NearestOfShape(Double3 point) => point * (1.0 / Math.Max(point.Length, 1.0));

    internal override void CollectTriangles(in Bounds area, List<Triangle> found) => RoundShapes.AddCapsule(0f, found);

    /// <summary>Casts a ray at a sphere of radius 1, which it can only hit from outside.</summary>
    internal static bool CastUnitSphere(in ExactRay ray, Double3 center, double limit, out ExactHit hit)
    {
        // Measured from the point where the ray is nearest to the centre: so a far origin costs no precision.
        var speed = Double3.Dot(ray.Direction, ray.Direction);
        var nearest = Double3.Dot(center - ray.Origin, ray.Direction) / speed;
        var away = ray.At(nearest) - center;
        var t = nearest - Math.Sqrt((1.0 - Double3.Dot(away, away)) / speed);
        var isHit = t >= 0.0 && t <= limit;
        var point = ray.At(t);
        hit = isHit ? new ExactHit(t, point, point - center) : default;
        return isHit;
    }
}
