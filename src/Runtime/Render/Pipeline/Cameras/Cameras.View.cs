using System.Numerics;

namespace SrpEngine;

// The current camera's frustum and matrices, computed lazily. The returned arrays are valid until the next camera.
public static partial class Cameras
{
    private static readonly Vector4[] frustumPlanes = new Vector4[Frustum.PlaneCount];
    private static readonly Vector3[] frustumCorners = new Vector3[8];
    private static Vector3 frustumBoundsMinPos;
    private static Vector3 frustumBoundsMaxPos;
    private static Matrix4 vpMatrixGpu;
    private static Matrix4 vpMatrixCpu;

    /// <summary>Normal and distance of each plane; normals point inwards.</summary>
    public static Vector4[] GetFrustumPlanes(PipelineContext context)
    {
        if (IsNew(context, CameraCalcedFlag.FrustumPlanes))
            CameraUtility.GetFrustumPlanes(context.camera, frustumPlanes);
        return frustumPlanes;
    }

    /// <summary>Writes as many planes as there is room for.</summary>
    public static void GetFrustumPlanes(PipelineContext context, Span<Vector4> planes)
    {
        var all = GetFrustumPlanes(context);
        all.AsSpan(0, Math.Min(planes.Length, all.Length)).CopyTo(planes);
    }

    /// <summary>Four near and four far corners in camera-local space.</summary>
    public static Vector3[] GetFrustumCorners(PipelineContext context)
    {
        if (IsNew(context, CameraCalcedFlag.FrustumCorners))
            CameraUtility.GetFrustumCorners(context.camera, frustumCorners);
        return frustumCorners;
    }

    /// <summary>The box around the corners, in camera-local space.</summary>
    public static void GetFrustumBounds(PipelineContext context, out Vector3 minPos, out Vector3 maxPos)
    {
        if (IsNew(context, CameraCalcedFlag.FrustumBounds))
            CameraUtility.GetFrustumBounds(context.camera, out frustumBoundsMinPos, out frustumBoundsMaxPos);
        (minPos, maxPos) = (frustumBoundsMinPos, frustumBoundsMaxPos);
    }

    public static Matrix4 GetGpuVpMatrix(PipelineContext context)
    {
        if (IsNew(context, CameraCalcedFlag.GPUVpMatrix))
            vpMatrixGpu = CameraUtility.GetGpuVpMatrix(context.camera, renderIntoTexture: false);
        return vpMatrixGpu;
    }

    public static Matrix4 GetCpuVpMatrix(PipelineContext context)
    {
        if (IsNew(context, CameraCalcedFlag.CPUVpMatrix))
            vpMatrixCpu = CameraUtility.GetCpuVpMatrix(context.camera);
        return vpMatrixCpu;
    }

    private static bool IsNew(PipelineContext context, CameraCalcedFlag value)
    {
        if ((context.calcedFlag & value) != 0)
            return false;
        context.calcedFlag |= value;
        return true;
    }
}
