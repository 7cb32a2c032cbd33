using System.Numerics;

namespace SrpEngine;

/// <summary>Tests a camera against the area that a water's collider covers as seen from above.</summary>
internal static class WaterArea
{
    private const float RayHeight = 1000f; // metres above the camera
    private const float RayLength = 10_000f;

    public static bool Contains(Collider area, Camera camera) =>
        area.Raycast(new Ray(camera.ViewPosition + Vector3.UnitY * RayHeight, -Vector3.UnitY), out _, RayLength);
}
