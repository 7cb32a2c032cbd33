using System.Numerics;

namespace SrpEngine;

/// <summary>
/// Sets the inputs of culling compute shaders. With "isSceneViewDebug" they see what the main camera sees, whichever camera
/// is drawn.
/// </summary>
public static class GPUCullingUtility
{
    /// <summary>Passed as a size, this selects the value from the settings.</summary>
    private const float UseSettingsSize = -1f;

    private static readonly int frustumPlanesId = Shader.Id("_FrustumPlanes");
    private static readonly int boundsMinId = Shader.Id("_FrusutmBoundsMinPos");
    private static readonly int boundsMaxId = Shader.Id("_FrusutmBoundsMaxPos");
    private static readonly int useFrustumId = Shader.Id("_IsUseFrustumCulling");
    private static readonly int lastViewProjectionId = Shader.Id("_LastCameraVPMatrix");
    private static readonly int hizSizeId = Shader.Id("_HizResParams");
    private static readonly int hizMipmapId = Shader.Id("_HizMipmap");
    private static readonly int useHizId = Shader.Id("_IsUseHizCulling");
    private static readonly int viewProjectionId = Shader.Id("_CameraVPMatrix");
    private static readonly int cameraParamsId = Shader.Id("_CameraParams");
    private static readonly int cameraPositionId = Shader.Id("_CameraPosition");
    private static readonly int sizeParamsId = Shader.Id("_CullingSizeParams");
    private static readonly int useSizeId = Shader.Id("_IsUseSizeCulling");
    private static readonly int cameraDirectionId = Shader.Id("_CameraDir");
    private static readonly int useBackfaceId = Shader.Id("_IsUseBackfaceCulling");

    private static readonly Vector4[] frustumPlanes = new Vector4[Frustum.PlaneCount];
    private static readonly Vector3[] corners = new Vector3[8];

    public static void UseFrustumCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        var useFrustum = pipelineContext.cullingSetting.useFrustum;
        var box = default(Bounds);
        if (useFrustum)
        {
            var camera = GetCamera(pipelineContext, isSceneViewDebug);
            CameraUtility.GetFrustumPlanes(camera, frustumPlanes);
            box = GetViewBounds(camera);
        }
        cmd.SetComputeVectorArray(cullingCS, frustumPlanesId, frustumPlanes);
        cmd.SetComputeVector(cullingCS, boundsMinId, new Vector4(box.Min, 0f));
        cmd.SetComputeVector(cullingCS, boundsMaxId, new Vector4(box.Max, 0f));
        cmd.SetComputeInt(cullingCS, useFrustumId, useFrustum ? 1 : 0);
    }

    /// <summary>Sets up Hi-Z occlusion culling against the previous frame's depth.</summary>
    public static void UseHizCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, int kernelIndex, bool isSceneViewDebug)
    {
        var pyramid = pipelineContext.lastHizMipmap;
        var useHiz = pipelineContext.cullingSetting.hiz.useHiz && pyramid != null && IsEligible(pipelineContext, isSceneViewDebug);
        if (useHiz)
        {
            cmd.SetComputeMatrix(cullingCS, lastViewProjectionId, pipelineContext.lastVpMatrix);
            cmd.SetComputeVector(cullingCS, hizSizeId, new Vector4(pyramid!.Width, pyramid.Height, pyramid.MipCount, 0f));
        }
        cmd.SetComputeTexture(cullingCS, kernelIndex, hizMipmapId, pyramid);
        cmd.SetComputeInt(cullingCS, useHizId, useHiz ? 1 : 0);
    }

    /// <summary>Sets up screen-size culling.</summary>
    /// <returns>Whether size culling is enabled.</returns>
    public static bool UseSizeCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug,
        float cullingSize = UseSettingsSize, float cullingNear = UseSettingsSize)
    {
        var setting = pipelineContext.cullingSetting.sizeCulling;
        var useSize = setting.useSize && IsEligible(pipelineContext, isSceneViewDebug);
        if (useSize)
        {
            SetView(pipelineContext, cmd, cullingCS, isSceneViewDebug);
            var (size, near) = cullingSize == UseSettingsSize ? (setting.screenSizeCulling, setting.cullingNear) : (cullingSize, cullingNear);
            cmd.SetComputeVector(cullingCS, sizeParamsId, new Vector4(size, near, 0f, 0f));
        }
        cmd.SetComputeInt(cullingCS, useSizeId, useSize ? 1 : 0);
        return useSize;
    }

    /// <summary>Sets up back-face culling.</summary>
    public static void UseBackfaceCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        var isEligible = IsEligible(pipelineContext, isSceneViewDebug);
        if (isEligible)
            SetDirection(pipelineContext, cmd, cullingCS, isSceneViewDebug);
        cmd.SetComputeInt(cullingCS, useBackfaceId, isEligible ? 1 : 0);
    }

    /// <summary>Sets the camera values that LOD selection needs.</summary>
    public static void UseLodCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        if (!IsEligible(pipelineContext, isSceneViewDebug))
            return;
        SetView(pipelineContext, cmd, cullingCS, isSceneViewDebug);
        SetDirection(pipelineContext, cmd, cullingCS, isSceneViewDebug);
    }

    private static bool IsEligible(PipelineContext context, bool isSceneViewDebug) => isSceneViewDebug || context.isMainCamera;

    private static Camera GetCamera(PipelineContext context, bool isSceneViewDebug) =>
        isSceneViewDebug && Cameras.mainCamera is { } main && main != null ? main : context.camera;

    private static void SetView(PipelineContext context, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        var camera = GetCamera(context, isSceneViewDebug);
        var size = isSceneViewDebug
            ? new Vector4(Cameras.mainCameraWidth, Cameras.mainCamerHeight, 0f, 0f)
            : new Vector4(Cameras.cameraWidth, Cameras.camerHeight, 0f, 0f);
        cmd.SetComputeMatrix(cullingCS, viewProjectionId, CameraUtility.GetGpuVpMatrix(camera, renderIntoTexture: false));
        cmd.SetComputeVector(cullingCS, cameraParamsId, size);
        cmd.SetComputeVector(cullingCS, cameraPositionId, new Vector4(Cameras.GetCameraCullingPosition(camera), 0f));
    }

    private static void SetDirection(PipelineContext context, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug) =>
        cmd.SetComputeVector(cullingCS, cameraDirectionId, new Vector4(GetCamera(context, isSceneViewDebug).Transform.Forward, 0f));

    /// <summary>The world-space bounds of a camera's frustum.</summary>
    private static Bounds GetViewBounds(Camera camera)
    {
        CameraUtility.GetFrustumCorners(camera, corners);
        var (position, rotation) = (camera.Transform.Position, camera.Transform.Rotation);
        var box = new Bounds(position + Vector3.Transform(corners[0], rotation), Vector3.Zero);
        foreach (var corner in corners)
            box.Encapsulate(position + Vector3.Transform(corner, rotation));
        return box;
    }
}
