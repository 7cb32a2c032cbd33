using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Finds the nearest front face that one ray hits, by the watertight ray-triangle test (Woop, Benthin and Wald): neighbours
/// evaluate their common edge from the same numbers, so no ray slips through between them.
/// </summary>
internal struct TriangleCaster
{
    private readonly ExactRay ray;
    private readonly double shearX, shearY, scaleZ;
    private readonly double originX, originY, originZ;
    private readonly int x, y, z;
    private double weightA, weightB, weightC;
    private Triangle hit;

    public TriangleCaster(in ExactRay ray, double limit)
    {
        this.ray = ray;
        Limit = limit;
        // The vertices are looked at along the ray, by shearing its longest axis onto the ray. Which axis that is doesn't matter.
        var (dx, dy, dz) = (Math.Abs(ray.Direction.X), Math.Abs(ray.Direction.Y), Math.Abs(ray.Direction.Z));
        z = dx > dy && dx > dz ? 0 : dy > dz ? 1 : 2;
        x = (z + 1) % 3;
        y = (z + 2) % 3;
        var depth = Component(ray.Direction, z);
        if (depth < 0.0)
            (x, y) = (y, x);
        shearX = Component(ray.Direction, x) / depth;
        shearY = Component(ray.Direction, y) / depth;
        scaleZ = 1.0 / depth;
        (originX, originY, originZ) = (Component(ray.Origin, x), Component(ray.Origin, y), Component(ray.Origin, z));
    }

    /// <summary>Triangles beyond this distance don't count; a hit brings it nearer.</summary>
    public double Limit { get; private set; }

    public bool HasHit { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Cast(ref readonly Triangle triangle)
    {
        ref var vertices = ref Unsafe.As<Vector3, float>(ref Unsafe.AsRef(in triangle.A));
        var az = Unsafe.Add(ref vertices, z) - originZ;
        var bz = Unsafe.Add(ref vertices, 3 + z) - originZ;
        var cz = Unsafe.Add(ref vertices, 6 + z) - originZ;
        var ax = Unsafe.Add(ref vertices, x) - originX - shearX * az;
        var ay = Unsafe.Add(ref vertices, y) - originY - shearY * az;
        var bx = Unsafe.Add(ref vertices, 3 + x) - originX - shearX * bz;
        var by = Unsafe.Add(ref vertices, 3 + y) - originY - shearY * bz;
        var cx = Unsafe.Add(ref vertices, 6 + x) - originX - shearX * cz;
        var cy = Unsafe.Add(ref vertices, 6 + y) - originY - shearY * cz;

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
        (weightA, weightB, weightC) = (a / sum, b / sum, c / sum);
    }

    /// <summary>The nearest hit. Its point comes from the triangle: far from the origin of the ray, that is more exact.</summary>
    public readonly ExactHit Result()
    {
        Double3 a = hit.A, b = hit.B, c = hit.C;
        return new ExactHit(Limit, a * weightA + b * weightB + c * weightC, Double3.Cross(b - a, c - a));
    }

    private static double Component(Double3 v, int axis) => axis == 0 ? v.X : axis == 1 ? v.Y : v.Z;
}
