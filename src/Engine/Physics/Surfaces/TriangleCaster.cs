using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Finds the nearest triangle that one ray meets from its front. No ray slips through between two triangles: both see the
/// edge that they share from the same numbers, so one of them always counts it as its own.
/// </summary>
internal struct TriangleCaster
{
    private readonly ExactRay ray;
    private readonly double shearX, shearY, scaleZ;
    private readonly double originX, originY, originZ;
    private readonly int x, y, z;
    private double shareA, shareB, shareC;
    private Triangle hit;

    public TriangleCaster(in ExactRay ray, double limit)
    {
        this.ray = ray;
        Limit = limit;
        // The corners are looked at along the ray, by shearing its longest axis onto the ray. Which axis that is doesn't matter.
        var (dx, dy, dz) = (Math.Abs(ray.Direction.X), Math.Abs(ray.Direction.Y), Math.Abs(ray.Direction.Z));
        z = dx > dy && dx > dz ? 0 : dy > dz ? 1 : 2;
        x = (z + 1) % 3;
        y = (z + 2) % 3;
        var depth = Part(ray.Direction, z);
        if (depth < 0.0)
            (x, y) = (y, x);
        shearX = Part(ray.Direction, x) / depth;
        shearY = Part(ray.Direction, y) / depth;
        scaleZ = 1.0 / depth;
        (originX, originY, originZ) = (Part(ray.Origin, x), Part(ray.Origin, y), Part(ray.Origin, z));
    }

    /// <summary>Triangles beyond this place don't count; a hit brings it nearer.</summary>
    public double Limit { get; private set; }

    public bool HasHit { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Cast(ref readonly Triangle triangle)
    {
        ref var corners = ref Unsafe.As<Vector3, float>(ref Unsafe.AsRef(in triangle.A));
        var az = Unsafe.Add(ref corners, z) - originZ;
        var bz = Unsafe.Add(ref corners, 3 + z) - originZ;
        var cz = Unsafe.Add(ref corners, 6 + z) - originZ;
        var ax = Unsafe.Add(ref corners, x) - originX - shearX * az;
        var ay = Unsafe.Add(ref corners, y) - originY - shearY * az;
        var bx = Unsafe.Add(ref corners, 3 + x) - originX - shearX * bz;
        var by = Unsafe.Add(ref corners, 3 + y) - originY - shearY * bz;
        var cx = Unsafe.Add(ref corners, 6 + x) - originX - shearX * cz;
        var cy = Unsafe.Add(ref corners, 6 + y) - originY - shearY * cz;

        var a = cx * by - cy * bx;
        var b = ax * cy - ay * cx;
        var c = bx * ay - by * ax;
        if (a < 0.0 || b < 0.0 || c < 0.0)
            return;
        var sum = a + b + c;
        var t = (a * az + b * bz + c * cz) * scaleZ;
        if (!(sum > 0.0 && t >= 0.0 && t <= Limit * sum))
            return;
        Limit = t / sum;
        HasHit = true;
        hit = triangle;
        (shareA, shareB, shareC) = (a / sum, b / sum, c / sum);
    }

    /// <summary>The nearest hit. Its point comes from the triangle: far from the origin of the ray, that is more exact.</summary>
    public readonly ExactHit Result()
    {
        Double3 a = hit.A, b = hit.B, c = hit.C;
        return new ExactHit(Limit, a * shareA + b * shareB + c * shareC, Double3.Cross(b - a, c - a));
    }

    private static double Part(Double3 v, int axis) => axis == 0 ? v.X : axis == 1 ? v.Y : v.Z;
}
