using System.Numerics;

/// <summary>The downward ray from far above the world by which the ground under a point is found.</summary>
internal static class GroundRay
{
    public const float Height = 10_000f;

    private const float Length = 2f * Height;

    public static bool Cast(float x, float z, int layerMask, out RayHit hit) =>
        Physics.Raycast(new Vector3(x, Height, z), -Vector3.UnitY, out hit, Length, layerMask);
}
