using System.Numerics;

namespace Brennik;

/// <summary>A bounding sphere; touching counts as intersecting.</summary>
public struct SphereBounds(Vector3 center, float radius)
{
    public Vector3 Center { get; set; } = center;

    public float Radius { get; set; } = radius;

    public readonly bool Intersects(SphereBounds other)
    {
        var reach = Radius + other.Radius;
        return Vector3.DistanceSquared(Center, other.Center) <= reach * reach;
    }

    public readonly bool Intersects(Bounds box) => box.SquaredDistance(Center) <= Radius * Radius;
}
