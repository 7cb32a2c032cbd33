using System.Numerics;

namespace SrpEngine;

/// <summary>
/// Culling tests shared by all render modules. Boxes are centre and extents, planes normal and
/// distance with normals pointing inwards. Safe on worker threads.
/// </summary>
public static class CPUCullingUtility
{
    private const float DegToRad = MathF.PI / 180f;

    /// <summary>False only if the box lies wholly outside one of the first six planes.</summary>
    public static bool TestPlanesAABB(ReadOnlySpan<Vector4> frustumPlanes, Vector3 center, Vector3 extent)
    {
        foreach (var plane in frustumPlanes[..Frustum.PlaneCount])
        {
            var normal = plane.Xyz();
            if (Vector3.Dot(normal, center) + plane.W + Vector3.Dot(Vector3.Abs(normal), extent) < 0f)
                return false;
        }
        return true;
    }

    /// <summary>True if the box covers more than that fraction of the viewport's width or height.</summary>
    public static bool SizeTest(Vector3 center, Vector3 extents, in Matrix4 vpMatrix, float minScreenSizePercent)
    {
        var size = CalcBoundsScreenSizePercent(center, extents, vpMatrix);
        return MathF.Max(size.X, size.Y) > minScreenSizePercent;
    }

    /// <summary>The box's screen size as fractions of the viewport. A box that reaches behind the camera counts as covering all of it.</summary>
    public static Vector2 CalcBoundsScreenSizePercent(Vector3 center, Vector3 extent, in Matrix4 vpMatrix)
    {
        var min = Vector2.One;
        var max = -Vector2.One;
        var behind = 0;
        for (var corner = 0; corner < 8; corner++)
        {
            var sign = new Vector3((corner & 4) == 0 ? 1f : -1f, (corner & 2) == 0 ? 1f : -1f, (corner & 1) == 0 ? 1f : -1f);
            var clip = vpMatrix * new Vector4(center + extent * sign, 1f);
            if (clip.W <= 0f)
            {
                behind++;
                continue;
            }
            var ndc = new Vector2(clip.X, clip.Y) / clip.W;
            min = Vector2.Min(min, ndc);
            max = Vector2.Max(max, ndc);
        }
        if (behind is > 0 and < 8)
            return Vector2.One;
        if (behind == 8)
            return Vector2.Zero;
        return ToViewport(max) - ToViewport(min);
    }

    /// <summary>The largest extent divided by half the frustum height at the box's distance.</summary>
    public static float CalucRelativeHeight(Vector3 cameraPos, float fov, Vector3 center, Vector3 extents) =>
        MathF.Max(MathF.Max(extents.X, extents.Y), extents.Z) / (Vector3.Distance(cameraPos, center) * MathF.Tan(fov * DegToRad * 0.5f));

    /// <summary>True if the relative height is larger than that.</summary>
    public static bool SizeTestInEvalute(Vector3 cameraPos, float fov, Vector3 center, Vector3 extents, float minScreenSizePercent) =>
        CalucRelativeHeight(cameraPos, fov, center, extents) > minScreenSizePercent;

    /// <summary>The world-space bounds of an object-space box.</summary>
    public static void CalcBoundsWS(Vector3 centerOS, Vector3 extentsOS, in Matrix4 localToWorldMatrix, out Vector3 posWS, out Vector3 extentsWS)
    {
        var box = localToWorldMatrix.TransformBounds(new Bounds(centerOS, extentsOS));
        (posWS, extentsWS) = (box.Center, box.Extents);
    }

    private static Vector2 ToViewport(Vector2 ndc) => Vector2.Clamp(ndc * 0.5f + new Vector2(0.5f), Vector2.Zero, Vector2.One);
}
