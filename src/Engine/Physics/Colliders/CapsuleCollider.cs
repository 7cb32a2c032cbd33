using System.Numerics;

namespace Engine;

/// <summary>A cylinder with round ends along one of the object's axes. It stays round whatever the scale.</summary>
[ScriptType("Engine.CapsuleCollider", OnDemand = true)]
public sealed class CapsuleCollider : Collider
{
    private double half; // from the middle to where the round ends begin, in radii

    [Saved, ScriptMember] public Vector3 Center { get; set => Change(ref field, value); }

    [Saved, ScriptMember] public float Radius { get; set => Change(ref field, value); } = 0.5f;

    /// <summary>From end to end; never less than two radii.</summary>
    [Saved, ScriptMember] public float Height { get; set => Change(ref field, value); } = 1f;

    /// <summary>The axis along which it lies: 0 is x, 1 is y, 2 is z.</summary>
    [Saved, ScriptMember] public int Direction { get; set => Change(ref field, Math.Clamp(value, 0, 2)); } = 1;

    // Seen upright, with a radius of 1.
    private protected override bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box)
    {
        var scale = Vector3.Abs(Transform.LossyScale);
        var (length, thickness, axis) = Direction switch
        {
            0 => (scale.X, MathF.Max(scale.Y, scale.Z), Vector3.UnitX),
            1 => (scale.Y, MathF.Max(scale.X, scale.Z), Vector3.UnitY),
            _ => (scale.Z, MathF.Max(scale.X, scale.Y), Vector3.UnitZ),
        };
        var radius = MathF.Abs(Radius) * thickness;
        half = radius > 0f ? Math.Max(MathF.Abs(Height) * length * 0.5f / radius - 1f, 0f) : 0.0;
        shapeToWorld = Matrix4.FromTrs(Transform.PointToWorld(Center), Transform.Rotation * Rotations.FromTo(Vector3.UnitY, axis), new Vector3(radius));
        box = new Bounds(Vector3.Zero, new Vector3(1f, (float)half + 1f, 1f));
        return true;
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit)
    {
        // First the infinite cylinder, measured from the point where the ray is nearest to the middle.
        hit = default;
        var direction = ray.Direction;
        var start = -Double3.Dot(ray.Origin, direction) / Double3.Dot(direction, direction);
        var near = ray.At(start);
        var a = direction.X * direction.X + direction.Z * direction.Z;
        var b = near.X * direction.X + near.Z * direction.Z;
        var c = near.X * near.X + near.Z * near.Z - 1.0;
        var root = b * b - a * c;
        if (root < 0.0 || (a == 0.0 && c > 0.0))
            return false;
        var t = start - (b + Math.Sqrt(root)) / a;
        var point = ray.At(t);
        if (a == 0.0 || Math.Abs(point.Y) > half)
        {
            var end = a == 0.0 ? -Math.Sign(direction.Y) : Math.Sign(point.Y);
            return SphereCollider.CastUnitSphere(ray, new Double3(0.0, end * half, 0.0), limit, out hit);
        }
        if (!(t >= 0.0 && t <= limit))
            return false;
        hit = new ExactHit(t, point, new Double3(point.X, 0.0, point.Z));
        return true;
    }

    internal override void CollectTriangles(in Bounds area, List<Triangle> found) => RoundShapes.AddCapsule((float)half, found);

    private protected override Double3 NearestOfShape(Double3 point)
    {
        var core = new Double3(0.0, Math.Clamp(point.Y, -half, half), 0.0);
        var away = point - core;
        return core + away * (1.0 / Math.Max(away.Length, 1.0));
    }
}
