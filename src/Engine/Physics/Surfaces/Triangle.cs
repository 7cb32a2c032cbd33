using System.Numerics;

namespace Engine;

/// <summary>Three vertices, clockwise as seen from the front.</summary>
internal struct Triangle(Vector3 a, Vector3 b, Vector3 c)
{
    public Vector3 A = a, B = b, C = c;

    public readonly Vector3 Min => Vector3.Min(Vector3.Min(A, B), C);

    public readonly Vector3 Max => Vector3.Max(Vector3.Max(A, B), C);

    /// <summary>Transforms triangles in place and makes them relative to an origin. Their fronts stay outside under a mirroring.</summary>
    public static void ToWorld(Span<Triangle> triangles, in Matrix4 toWorld, Vector3 origin)
    {
        var isMirrored = toWorld.IsMirrored;
        foreach (ref var triangle in triangles)
        {
            var (a, b, c) = (toWorld.TransformPoint(triangle.A) - origin, toWorld.TransformPoint(triangle.B) - origin, toWorld.TransformPoint(triangle.C) - origin);
            triangle = isMirrored ? new Triangle(a, c, b) : new Triangle(a, b, c);
        }
    }

    /// <summary>Whether a point lies over or under the triangle, seen along its normal.</summary>
    public readonly bool IsUnder(Vector3 point, Vector3 normal) =>
        Vector3.Dot(Vector3.Cross(B - A, point - A), normal) >= 0f &&
        Vector3.Dot(Vector3.Cross(C - B, point - B), normal) >= 0f &&
        Vector3.Dot(Vector3.Cross(A - C, point - C), normal) >= 0f;
}
