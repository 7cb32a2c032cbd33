using System.Numerics;

namespace SrpEngine;

/// <summary>Screen-size estimates of bounds, for reflections.</summary>
public static class SrpBoundsCal
{
    /// <inheritdoc cref="CPUCullingUtility.CalcBoundsScreenSizePercent"/>
    public static Vector2 CalcBoundsScreenUV(Vector3 center, Vector3 extent, in Matrix4 vpMatrix) =>
        CPUCullingUtility.CalcBoundsScreenSizePercent(center, extent, vpMatrix);

    /// <inheritdoc cref="CPUCullingUtility.CalucRelativeHeight"/>
    public static float SizeTestInEvalute(Vector3 cameraPos, float fov, Vector3 center, Vector3 extents) =>
        CPUCullingUtility.CalucRelativeHeight(cameraPos, fov, center, extents);
}
