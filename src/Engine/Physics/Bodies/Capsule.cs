using System.Numerics;

namespace Engine;

/// <summary>All points within a radius of the segment from A to B.</summary>
internal readonly record struct Capsule(Vector3 A, Vector3 B, float Radius)
{
    /// <summary>Metres. What looks up pushes until it has passed the middle by this much, so a lift that comes down on somebody lets go before the ground does.</summary>
    private const float GroundHold = 0.05f;

    public Bounds Bounds => Bounds.FromMinMax(Vector3.Min(A, B) - new Vector3(Radius), Vector3.Max(A, B) + new Vector3(Radius));

    public Vector3 Middle => (A + B) / 2f;

    /// <summary>The largest upright capsule that fits into a box.</summary>
    public static Capsule Inside(in Bounds box)
    {
        var radius = MathF.Min(box.Extents.X, box.Extents.Z);
        var reach = new Vector3(0f, MathF.Max(box.Extents.Y - radius, 0f), 0f);
        return new Capsule(box.Center - reach, box.Center + reach, radius);
    }

    public Capsule Moved(Vector3 offset) => new(A + offset, B + offset, Radius);

    /// <summary>The penetration depth of a triangle's front face, and the contact normal; 0 if they don't overlap.</summary>
    /// <param name="triangle">The triangle.</param>
    /// <param name="oldHeight">
    /// The height of the middle before anything pushed. It decides what is above and what is below, so no bar of a gate pushes the capsule on to the next one, or
    /// through the ground.
    /// </param>
    /// <param name="contactNormal">Points from the contact to the capsule.</param>
    public float DepthOf(in Triangle triangle, float oldHeight, out Vector3 contactNormal)
    {
        var normal = Vector3.Cross(triangle.B - triangle.A, triangle.C - triangle.A).Normalized();
        contactNormal = normal;
        var (heightA, heightB) = (Vector3.Dot(A - triangle.A, normal), Vector3.Dot(B - triangle.A, normal));
        var lowest = MathF.Min(heightA, heightB);
        if (Vector3.Dot((Middle with { Y = oldHeight }) - triangle.A, normal) < -MathF.Max(normal.Y, 0f) * GroundHold || lowest >= Radius)
            return 0f;
        if (triangle.IsUnder(heightA < heightB ? A : B, normal) ||
            (lowest < 0f && triangle.IsUnder(A + (B - A) * (heightA / (heightA - heightB)), normal)))
            return Radius - lowest;

        var away = Shorter(Shorter(OffsetFrom(triangle.A, triangle.B), OffsetFrom(triangle.B, triangle.C)), OffsetFrom(triangle.C, triangle.A));
        var distance = away.Length();
        if (distance >= Radius)
            return 0f;
        if (distance > 0f)
            contactNormal = away / distance;
        return Radius - distance;
    }

    private static Vector3 Shorter(Vector3 a, Vector3 b) => a.LengthSquared() <= b.LengthSquared() ? a : b;

    /// <summary>The shortest vector from an edge to the capsule's segment (closest points of two segments).</summary>
    private Vector3 OffsetFrom(Vector3 start, Vector3 end)
    {
        var (line, edge, between) = (B - A, end - start, A - start);
        var (lineLength, edgeLength, both) = (line.LengthSquared(), edge.LengthSquared(), Vector3.Dot(line, edge));
        var (alongLine, alongEdge) = (Vector3.Dot(line, between), Vector3.Dot(edge, between));
        var spread = lineLength * edgeLength - both * both;
        var onLine = spread > 0f ? Maths.Clamp01((both * alongEdge - alongLine * edgeLength) / spread) : 0f;
        var onEdge = Maths.Clamp01((both * onLine + alongEdge) / edgeLength);
        if (lineLength > 0f)
            onLine = Maths.Clamp01((both * onEdge - alongLine) / lineLength);
        return between + line * onLine - edge * onEdge;
    }
}
