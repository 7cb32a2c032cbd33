using System.Numerics;

namespace Engine;

/// <summary>Geometry in the ground plane, where a vector's X and Y are the world's x and z.</summary>
internal static class Planar
{
    /// <summary>Metres within which points and edges count as coincident.</summary>
    public const float Tolerance = 1e-3f;

    public static Vector2 Flatten(Vector3 point) => new(point.X, point.Z);

    public static Vector3 Lift(Vector2 point, float height) => new(point.X, height, point.Y);

    public static Vector2 ClosestOnSegment(Vector2 point, Vector2 start, Vector2 end)
    {
        var edge = end - start;
        var squaredLength = edge.LengthSquared();
        return squaredLength > 0f ? start + edge * Maths.Clamp01(Vector2.Dot(point - start, edge) / squaredLength) : start;
    }

    public static bool Coincide(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) <= Tolerance * Tolerance;
}
