using System.Numerics;

namespace Engine;

/// <summary>The slab test of one ray against many axis-aligned boxes.</summary>
internal readonly struct SlabTest(in ExactRay ray)
{
    private readonly Double3 origin = ray.Origin;
    private readonly Double3 inverse = new(Inverse(ray.Direction.X), Inverse(ray.Direction.Y), Inverse(ray.Direction.Z));

    /// <summary>Where the ray enters the box, 0 if it starts inside; infinity if it doesn't hit it before the limit.</summary>
    public double Enter(Vector3 min, Vector3 max, double limit)
    {
        var (x0, x1) = ((min.X - origin.X) * inverse.X, (max.X - origin.X) * inverse.X);
        var (y0, y1) = ((min.Y - origin.Y) * inverse.Y, (max.Y - origin.Y) * inverse.Y);
        var (z0, z1) = ((min.Z - origin.Z) * inverse.Z, (max.Z - origin.Z) * inverse.Z);
        var enter = Math.Max(Math.Max(Math.Min(x0, x1), Math.Min(y0, y1)), Math.Max(Math.Min(z0, z1), 0.0));
        var leave = Math.Min(Math.Min(Math.Max(x0, x1), Math.Max(y0, y1)), Math.Min(Math.Max(z0, z1), limit));
        return enter <= leave ? enter : double.PositiveInfinity;
    }

    // Finite, so that 0 times it is still 0.
    private static double Inverse(double direction) => Math.CopySign(Math.Min(1.0 / Math.Abs(direction), 1e200), direction);
}
