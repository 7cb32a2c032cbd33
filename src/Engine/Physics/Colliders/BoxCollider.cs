using System.Numerics;

namespace Engine;

/// <summary>A box along the object's own axes.</summary>
[ScriptType("Engine.BoxCollider", OnDemand = true)]
public sealed class BoxCollider : Collider
{
    [Saved, ScriptMember] public Vector3 Center { get; set => Change(ref field, value); }

    [Saved, ScriptMember] public Vector3 Size { get; set => Change(ref field, value); } = Vector3.One;

    // Seen as a cube from -1 to 1. A flat one keeps a trace of thickness, so that it still has two sides.
    private protected override bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box)
    {
        shapeToWorld = Transform.LocalToWorld * Matrix4.FromTrs(Center, Quaternion.Identity, Vector3.Max(Vector3.Abs(Size) * 0.5f, new Vector3(1e-5f)));
        box = new Bounds(Vector3.Zero, Vector3.One);
        return true;
    }

    private protected override bool CastShape(in ExactRay ray, double limit, out ExactHit hit)
    {
        hit = default;
        var (enter, leave) = (0.0, limit);
        var normal = default(Double3);
        if (!Clip(ray.Origin.X, ray.Direction.X, new Double3(1, 0, 0), ref enter, ref leave, ref normal) ||
            !Clip(ray.Origin.Y, ray.Direction.Y, new Double3(0, 1, 0), ref enter, ref leave, ref normal) ||
            !Clip(ray.Origin.Z, ray.Direction.Z, new Double3(0, 0, 1), ref enter, ref leave, ref normal))
            return false;
        hit = new ExactHit(enter, ray.At(enter), normal);
        return normal.Length > 0.0;
    }

    private protected override Double3 NearestOfShape(Double3 point) => Double3.Clamp(point, -Vector3.One, Vector3.One);

    internal override void CollectTriangles(in Bounds area, List<Triangle> found)
    {
        // Each face by its centre and two of its directions, in the order that shows it from outside.
        ReadOnlySpan<(Vector3 Out, Vector3 U)> faces =
        [
            (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, Vector3.UnitZ),
            (-Vector3.UnitY, Vector3.UnitZ), (Vector3.UnitZ, Vector3.UnitX), (-Vector3.UnitZ, Vector3.UnitX),
        ];
        foreach (var (outward, u) in faces)
        {
            var v = Vector3.Cross(outward, u);
            found.Add(new Triangle(outward - u - v, outward + u - v, outward + u + v));
            found.Add(new Triangle(outward - u - v, outward + u + v, outward - u + v));
        }
    }

    private static bool Clip(double origin, double direction, Double3 axis, ref double enter, ref double leave, ref Double3 normal)
    {
        if (direction == 0.0)
            return Math.Abs(origin) <= 1.0;
        var side = direction > 0.0 ? -1.0 : 1.0;
        var near = (side - origin) / direction;
        leave = Math.Min(leave, (-side - origin) / direction);
        if (near >= enter)
        {
            enter = near;
            normal = axis * side;
        }
        return enter <= leave;
    }
}
