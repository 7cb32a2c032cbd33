using System.Numerics;

namespace SrpEngine;

/// <summary>Frustum and matrix helpers for a single camera.</summary>
public static class CameraUtility
{
    private static readonly Plane[] planes = new Plane[Frustum.PlaneCount];
    private static readonly Vector3[] frustumCorners = new Vector3[8];

    /// <summary>Writes the four corners at the near distance, then those at the far one, in camera-local space.</summary>
    public static void GetFrustumCorners(Camera camera, Vector3[]? corners)
    {
        if (corners is not { Length: 8 })
        {
            Log.Error("[CameraUtility] GetFrustumCorners, frustumCorners参数不对，长度必须为8");
            return;
        }
        var fullViewport = new Rect(0f, 0f, 1f, 1f);
        camera.GetFrustumCorners(fullViewport, camera.Near, corners);
        camera.GetFrustumCorners(fullViewport, camera.Far, corners.AsSpan(4));
    }

    /// <summary>Writes the six planes as normal and distance; normals point inwards.</summary>
    public static void GetFrustumPlanes(Camera camera, Vector4[]? frustumPlanes)
    {
        if (frustumPlanes is not { Length: Frustum.PlaneCount })
        {
            Log.Error("[CameraUtility] GetFrustumPlanes, frustumPlanes参数不对，长度必须为6");
            return;
        }
        GetFrustumPlanes(camera, frustumPlanes.AsSpan());
    }

    /// <summary>Writes as many planes as there is room for.</summary>
    public static void GetFrustumPlanes(Camera camera, Span<Vector4> frustumPlanes)
    {
        camera.GetFrustumPlanes(planes);
        for (var i = 0; i < Math.Min(frustumPlanes.Length, planes.Length); i++)
            frustumPlanes[i] = new Vector4(planes[i].Normal, planes[i].D);
    }

    /// <summary>The bounds of the frustum corners, in camera-local space.</summary>
    public static void GetFrustumBounds(Camera camera, out Vector3 minPos, out Vector3 maxPos)
    {
        GetFrustumCorners(camera, frustumCorners);
        minPos = maxPos = frustumCorners[0];
        foreach (var corner in frustumCorners)
        {
            minPos = Vector3.MinNumber(minPos, corner);
            maxPos = Vector3.MaxNumber(maxPos, corner);
        }
    }

    /// <summary>The view-projection matrix for the GPU, which is the same for textures and the screen.</summary>
    public static Matrix4 GetGpuVpMatrix(Camera camera, bool renderIntoTexture) => GetCpuVpMatrix(camera);

    public static Matrix4 GetGpuInvVpMatrix(Camera camera, bool renderIntoTexture) =>
        camera.WorldToCamera.Inverse() * camera.Projection.Inverse();

    public static Matrix4 GetCpuVpMatrix(Camera camera) => camera.Projection * camera.WorldToCamera;
}
