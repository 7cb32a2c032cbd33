using System.Numerics;

namespace Engine;

/// <summary>Three vertices, clockwise as seen from the front.</summary>
internal struct Triangle(Vector3 a, Vector3 b, Vector3 c)
{
    public Vector3 A = a, B = b, C = c;

    public readonly Vector3 Min => Vector3.Min(Vector3.Min(A, B), C);

    public readonly Vector3 Max => Vector3.Max(Vector3.Max(A, B), C);

    /// <summary>Whether a point lies over or under the triangle, seen along its normal.</summary>
    public readonly bool IsUnder(Vector3 point, Vector3 normal) =>
        Vector3.Dot(Vector3.Cross(B - A, point - A), normal) >= 0f &&
        Vector3.Dot(Vector3.Cross(C - B, point - B), normal) >= 0f &&
        Vector3.Dot(Vector3.Cross(A - C, point - C), normal) >= 0f;
}
