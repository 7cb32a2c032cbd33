/*
 * Stores a box as centre and half extents, so that the containment, overlap and distance tests
 * need only the absolute offset from the centre on each axis. Corners and size are derived on each
 * read, and both Encapsulate methods rebuild the box from its corners through FromMinMax. Nothing
 * here checks that extents aren't negative.
 */
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned bounding box (AABB), given by its centre and half extents.</summary>
[ScriptType("Engine.Bounds")]
[method: ScriptMember]
public struct Bounds(Vector3 center, Vector3 extents) : IEquatable<Bounds>
{
    [ScriptMember] public Vector3 Center = center;
    public Vector3 Extents = extents;

    [ScriptMember] public readonly Vector3 Min => Center - Extents;

    [ScriptMember] public readonly Vector3 Max => Center + Extents;

    [ScriptMember] public readonly Vector3 Size => Extents * 2f;

    /// <summary>
    /// The corners must be in order: a min above max gives a negative extent, and Contains is then
    /// false for every point.
    /// </summary>
    [ScriptMember]
    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, (max - min) * 0.5f);

    /// <summary>
    /// Grows from the present box, so a default one keeps the origin inside; begin with a box at
    /// the first point to avoid that.
    /// </summary>
    [ScriptMember]
    public void Encapsulate(Vector3 point) => this = FromMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));

    [ScriptMember]
    public void Encapsulate(in Bounds box) => this = FromMinMax(Vector3.Min(Min, box.Min), Vector3.Max(Max, box.Max));

    [ScriptMember]
    public readonly bool Contains(Vector3 point)
    {
        var distance = Vector3.Abs(point - Center);
        return distance.X <= Extents.X && distance.Y <= Extents.Y && distance.Z <= Extents.Z;
    }

    [ScriptMember]
    public readonly bool Intersects(in Bounds other)
    {
        // Boxes meet on an axis if their centres are no further apart than the two half extents
        // together; touching faces count.
        var distance = Vector3.Abs(other.Center - Center);
        var combinedExtents = Extents + other.Extents;
        return distance.X <= combinedExtents.X && distance.Y <= combinedExtents.Y && distance.Z <= combinedExtents.Z;
    }

    /// <summary>
    /// An axis on which the point is within the box adds 0, so a point inside gives 0. Offsets (4,
    /// 5, 0) with extents of 1 leave (3, 4, 0), which gives 25.
    /// </summary>
    [ScriptMember]
    public readonly float SquaredDistance(Vector3 point) =>
        Vector3.Max(Vector3.Abs(point - Center) - Extents, Vector3.Zero).LengthSquared();

    public readonly bool Equals(Bounds other) => Center.Equals(other.Center) && Extents.Equals(other.Extents);

    public override readonly bool Equals(object? obj) => obj is Bounds other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"Center: ({Center.X}, {Center.Y}, {Center.Z}), Extents: ({Extents.X}, {Extents.Y}, {Extents.Z})");
}
