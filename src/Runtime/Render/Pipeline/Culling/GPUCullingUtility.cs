/*
 * Records the inputs that culling compute shaders read into a command buffer, one method per test:
 * frustum, previous-frame depth, screen size, back faces and LOD. All but the LOD method also
 * write an on/off integer that tells the shader whether to apply the test. IsEligible limits every
 * test but the frustum one to the main camera or the debug view, and GetCamera picks whose view is
 * used. Methods that take an origin move planes, matrices and positions into the boxes' space, so
 * the boxes stay untouched. Nothing is dispatched here; these calls must be recorded before the
 * dispatch that needs them.
 */
using System.Numerics;
using SrpEngine.Culling;

namespace SrpEngine;

/// <summary>
/// Sets the inputs of culling compute shaders. With "isSceneViewDebug" they see what the main camera sees, whichever camera
/// is drawn. An origin says where the space of the tested boxes lies in the world, for objects that move as one.
/// </summary>
public static class GPUCullingUtility
{
    /// <summary>Passed as a size, this selects the value from the settings.</summary>
    private const float UseSettingsSize = -1f;

    /// <summary>A camera that moves this far in a frame, in metres, may see what was hidden from it in the last one.</summary>
    private const float MaxHizStep = 1f;

    /// <summary>
    /// Scratch space, overwritten by each call that uses it, so these methods must not run on
    /// several threads at once.
    /// </summary>
    private static readonly Vector4[] frustumPlanes = new Vector4[Frustum.PlaneCount];
    private static readonly Vector3[] corners = new Vector3[8];

    /// <summary>
    /// The setting alone decides here: this test also works for cameras that the other tests turn
    /// away.
    /// </summary>
    public static void UseFrustumCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug, Vector3 origin = default)
    {
        var useFrustum = pipelineContext.cullingSetting.useFrustum;
        var box = default(Bounds);
        if (useFrustum)
        {
            var camera = GetCamera(pipelineContext, isSceneViewDebug);
            CameraUtility.GetFrustumPlanes(camera, frustumPlanes);
            // A world point is the local point plus the origin, so the distance grows by the dot
            // product of normal and origin. With normal (1,0,0), distance -5 and origin (10,0,0),
            // W becomes 5: local x = -4 is world x = 6, and both forms give 1.
            foreach (ref var plane in frustumPlanes.AsSpan())
                plane.W += Vector3.Dot(plane.Xyz(), origin);
            box = GetViewBounds(camera);
            // Moving the centre is enough, since a shift leaves the extents as they are.
            box.Center -= origin;
        }
        cmd.SetComputeVectorArray(cullingCS, CullingShaderID.FrustumPlanes, frustumPlanes);
        cmd.SetComputeVector(cullingCS, CullingShaderID.FrusutmBoundsMinPos, new Vector4(box.Min, 0f));
        cmd.SetComputeVector(cullingCS, CullingShaderID.FrusutmBoundsMaxPos, new Vector4(box.Max, 0f));
        cmd.SetComputeInt(cullingCS, CullingShaderID.IsUseFrustumCulling, useFrustum ? 1 : 0);
    }

    /// <summary>Sets up Hi-Z occlusion culling against the previous frame's depth.</summary>
    public static void UseHizCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, int kernelIndex, bool isSceneViewDebug,
        Vector3 origin = default)
    {
        var pyramid = pipelineContext.lastHizMipmap;
        // The depth must be at most one frame old and seen from less than MaxHizStep away, or
        // objects that have just come into view could be culled as hidden. The pyramid itself can
        // be null.
        var useHiz = pipelineContext.cullingSetting.hiz.useHiz && pyramid != null && IsEligible(pipelineContext, isSceneViewDebug)
            && Time.FrameCount - pipelineContext.lastHizFrame <= 1
            && Vector3.Distance(GetCamera(pipelineContext, isSceneViewDebug).ViewPosition, pipelineContext.lastHizPosition) < MaxHizStep;
        if (useHiz)
        {
            // Boxes are projected with the stored matrix of the last view, not the current one, to
            // match the old depth. The translation is on the right, so it applies first and takes
            // a box from its own space to the world.
            cmd.SetComputeMatrix(cullingCS, CullingShaderID.LastCameraVPMatrix, pipelineContext.lastVpMatrix * Matrix4.Translation(origin));
            cmd.SetComputeVector(cullingCS, CullingShaderID.HizResParams, new Vector4(pyramid!.Width, pyramid.Height, pyramid.MipCount, 0f));
        }
        cmd.SetComputeTexture(cullingCS, kernelIndex, CullingShaderID.HizMipmap, pyramid);
        cmd.SetComputeInt(cullingCS, CullingShaderID.IsUseHizCulling, useHiz ? 1 : 0);
    }

    /// <summary>Sets up screen-size culling.</summary>
    /// <returns>Whether size culling is enabled.</returns>
    public static bool UseSizeCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug,
        float cullingSize = UseSettingsSize, float cullingNear = UseSettingsSize, Vector3 origin = default)
    {
        var setting = pipelineContext.cullingSetting.sizeCulling;
        var useSize = setting.useSize && IsEligible(pipelineContext, isSceneViewDebug);
        if (useSize)
        {
            SetView(pipelineContext, cmd, cullingCS, isSceneViewDebug, origin);
            // The size alone decides where both values come from: if it is -1, near is read from
            // the settings too, whatever was passed.
            var (size, near) = cullingSize == UseSettingsSize ? (setting.screenSizeCulling, setting.cullingNear) : (cullingSize, cullingNear);
            cmd.SetComputeVector(cullingCS, CullingShaderID.CullingSizeParams, new Vector4(size, near, 0f, 0f));
        }
        // Written even when the test is off, because a 1 set for an earlier camera would otherwise
        // stay on the shader.
        cmd.SetComputeInt(cullingCS, CullingShaderID.IsUseSizeCulling, useSize ? 1 : 0);
        return useSize;
    }

    /// <summary>Sets up back-face culling.</summary>
    public static void UseBackfaceCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        var isEligible = IsEligible(pipelineContext, isSceneViewDebug);
        if (isEligible)
            SetDirection(pipelineContext, cmd, cullingCS, isSceneViewDebug);
        cmd.SetComputeInt(cullingCS, CullingShaderID.IsUseBackfaceCulling, isEligible ? 1 : 0);
    }

    /// <summary>Sets the camera values that LOD selection needs.</summary>
    public static void UseLodCulling(PipelineContext pipelineContext, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug)
    {
        if (!IsEligible(pipelineContext, isSceneViewDebug))
            return;
        // Writes the same shader values as UseSizeCulling, but without an origin, so on one shader
        // the later of the two calls counts.
        SetView(pipelineContext, cmd, cullingCS, isSceneViewDebug, origin: default);
        SetDirection(pipelineContext, cmd, cullingCS, isSceneViewDebug);
    }

    private static bool IsEligible(PipelineContext context, bool isSceneViewDebug) => isSceneViewDebug || context.isMainCamera;

    /// <summary>
    /// Falls back to the drawn camera if the debug view is on but there is no main camera.
    /// </summary>
    private static Camera GetCamera(PipelineContext context, bool isSceneViewDebug) =>
        isSceneViewDebug && Cameras.mainCamera is { } main && main != null ? main : context.camera;

    private static void SetView(PipelineContext context, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug, Vector3 origin)
    {
        var camera = GetCamera(context, isSceneViewDebug);
        // Cameras.cameraWidth belongs to the camera being drawn, so the debug view takes the size
        // last recorded for the main camera.
        var size = isSceneViewDebug
            ? new Vector4(Cameras.mainCameraWidth, Cameras.mainCamerHeight, 0f, 0f)
            : new Vector4(Cameras.cameraWidth, Cameras.camerHeight, 0f, 0f);
        cmd.SetComputeMatrix(cullingCS, CullingShaderID.CameraVPMatrix, CameraUtility.GetGpuVpMatrix(camera, renderIntoTexture: false) * Matrix4.Translation(origin));
        cmd.SetComputeVector(cullingCS, CullingShaderID.CameraParams, size);
        // Honours an overridden culling position. A camera at x = 12 with origin x = 10 becomes 2,
        // so a box at local x = 5 is 3 away, just as in the world.
        cmd.SetComputeVector(cullingCS, CullingShaderID.CameraPosition, new Vector4(Cameras.GetCameraCullingPosition(camera) - origin, 0f));
    }

    private static void SetDirection(PipelineContext context, CommandBuffer cmd, ComputeShader cullingCS, bool isSceneViewDebug) =>
        cmd.SetComputeVector(cullingCS, CullingShaderID.CameraDir, new Vector4(GetCamera(context, isSceneViewDebug).ViewForward, 0f));

    /// <summary>The world-space bounds of a camera's frustum.</summary>
    private static Bounds GetViewBounds(Camera camera)
    {
        CameraUtility.GetFrustumCorners(camera, corners);
        // Starts at a real corner, because a default box would also enclose the world origin.
        // Corners arrive in camera space and must be converted before they are joined.
        var box = new Bounds(camera.ViewToWorld(corners[0]), Vector3.Zero);
        foreach (var corner in corners)
            box.Encapsulate(camera.ViewToWorld(corner));
        return box;
    }
}
