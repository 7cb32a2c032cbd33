/*
 * Carries points, directions and normals through the ray code: a Vector3 widens without loss and
 * so converts silently, while the way back rounds each component to float and needs a cast.
 */
using System.Numerics;

namespace Engine;

/// <summary>A vector in double precision: rays come from far up, where a float is off by a millimetre.</summary>
internal readonly record struct Double3(double X, double Y, double Z)
{
    public double Length => Math.Sqrt(Dot(this, this));

    public static implicit operator Double3(Vector3 v) => new(v.X, v.Y, v.Z);

    public static explicit operator Vector3(Double3 v) => new((float)v.X, (float)v.Y, (float)v.Z);

    public static Double3 operator +(Double3 a, Double3 b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);

    public static Double3 operator -(Double3 a, Double3 b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);

    public static Double3 operator *(Double3 v, double factor) => new(v.X * factor, v.Y * factor, v.Z * factor);

    public static double Dot(Double3 a, Double3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;

    /// <summary>
    /// The order matters: X × Y gives +Z, Y × X gives −Z.
    /// </summary>
    public static Double3 Cross(Double3 a, Double3 b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);

    /// <summary>
    /// Works on each axis alone; Math.Clamp throws if a min exceeds its max.
    /// </summary>
    public static Double3 Clamp(Double3 v, Double3 min, Double3 max) =>
        new(Math.Clamp(v.X, min.X, max.X), Math.Clamp(v.Y, min.Y, max.Y), Math.Clamp(v.Z, min.Z, max.Z));
}
