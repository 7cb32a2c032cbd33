using System.Numerics;

namespace SrpEngine;

/// <summary>The smallest sphere around a set of points, by Welzl's algorithm: a point found outside has to lie on the sphere.</summary>
public sealed class EnclocingSphere
{
    private const float RadiusEpsilon = 1.00001f;

    private float _radius;
    private Vector3 _center;

    public record struct Sphere(Vector3 center, float radius);

    public Sphere GetEnclosingSphere(List<Vector3> points)
    {
        CalculateWelzl([.. points], points.Count, 0, 0);
        return new Sphere(_center, _radius);
    }

    /// <param name="points">All points; those on the sphere stand before the index.</param>
    /// <param name="length">How many points from the index on have to be inside.</param>
    /// <param name="supportCount">How many points lie on the sphere.</param>
    /// <param name="index">Where the other points begin.</param>
    private void CalculateWelzl(Vector3[] points, int length, int supportCount, int index)
    {
        switch (supportCount)
        {
            case 0: (_center, _radius) = (Vector3.Zero, 0f); break;
            case 1: (_center, _radius) = (points[index - 1], 1f - RadiusEpsilon); break;
            case 2: SetSphere(points[index - 1], points[index - 2]); break;
            case 3: SetSphere(points[index - 1], points[index - 2], points[index - 3]); break;
            default:
                SetSphere(points[index - 1], points[index - 2], points[index - 3], points[index - 4]);
                return;
        }
        for (var i = 0; i < length; i++)
        {
            var point = points[index + i];
            if (Vector3.DistanceSquared(point, _center) - _radius * _radius <= RadiusEpsilon - 1f)
                continue;
            for (var j = index + i; j > index; j--)
                points[j] = points[j - 1];
            points[index] = point;
            CalculateWelzl(points, i, supportCount + 1, index + 1);
        }
    }

    private void SetSphere(Vector3 o, Vector3 a) =>
        (_center, _radius) = ((o + a) / 2f, MathF.Sqrt(Vector3.DistanceSquared(a, o) / 4f) + RadiusEpsilon - 1f);

    private void SetSphere(Vector3 o, Vector3 a, Vector3 b)
    {
        var (toA, toB) = (a - o, b - o);
        var normal = Vector3.Cross(toA, toB);
        SetSphere(o, toB.LengthSquared() * Vector3.Cross(normal, toA) + toA.LengthSquared() * Vector3.Cross(toB, normal), 2f * normal.LengthSquared());
    }

    private void SetSphere(Vector3 o, Vector3 a, Vector3 b, Vector3 c)
    {
        var (toA, toB, toC) = (a - o, b - o, c - o);
        var offset = toC.LengthSquared() * Vector3.Cross(toA, toB)
            + toB.LengthSquared() * Vector3.Cross(toC, toA)
            + toA.LengthSquared() * Vector3.Cross(toB, toC);
        SetSphere(o, offset, 2f * Vector3.Dot(toA, Vector3.Cross(toB, toC)));
    }

    /// <summary>The sphere through a point whose centre lies an offset away from it; empty if the points are collinear or coplanar.</summary>
    private void SetSphere(Vector3 point, Vector3 offset, float divisor)
    {
        if (divisor == 0f)
        {
            (_center, _radius) = (Vector3.Zero, 0f);
            return;
        }
        offset /= divisor;
        (_center, _radius) = (point + offset, offset.Length() * RadiusEpsilon);
    }
}
