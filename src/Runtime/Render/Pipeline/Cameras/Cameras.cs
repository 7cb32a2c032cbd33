using System.Numerics;

namespace SrpEngine;

/// <summary>The cameras of the frame by kind, and the size and position of the one that is drawn.</summary>
[OutlivesRestart]
public static partial class Cameras
{
    private const int DefaultWidth = 1334;
    private const int DefaultHeight = 768;

    private static Camera? s_mainCamera;
    private static Camera? s_uiCamera;
    private static Camera? s_uiSceneCamera;
    private static Camera? s_sceneCamera;
    private static Camera[] allCameras = [];
    private static readonly PerGame<Vector3?> cullingPosition = new();
    private static readonly PerGame<Vector3?> focusPosition = new();

    public static Camera? mainCamera => s_mainCamera != null ? s_mainCamera : Camera.Main;

    public static Camera? uiCamera => s_uiCamera != null ? s_uiCamera : GetCameraInTag(CameraTag.UICamera);

    public static Camera? uiSceneCamera => s_uiSceneCamera != null ? s_uiSceneCamera : GetCameraInTag(CameraTag.UISceneCamera);

    public static Camera? sceneCamera => s_sceneCamera != null ? s_sceneCamera : GetCameraInTag(CameraTag.SceneCamera);

    /// <summary>The camera being rendered.</summary>
    public static Camera? currentCamera { get; private set; }

    /// <summary>Size of the current camera's render target in pixels, as the quality settings scale it.</summary>
    public static int cameraWidth { get; private set; } = DefaultWidth;

    /// <inheritdoc cref="cameraWidth"/>
    public static int camerHeight { get; private set; } = DefaultHeight;

    /// <summary>Scaled size of the main camera's last render target.</summary>
    public static int mainCameraWidth { get; private set; } = DefaultWidth;

    /// <inheritdoc cref="mainCameraWidth"/>
    public static int mainCamerHeight { get; private set; } = DefaultHeight;

    public static Vector3 cameraPosition { get; private set; }

    public static Vector3 mainCameraPosition { get; private set; }

    /// <summary>From where distances for culling are measured.</summary>
    public static Vector3 cameraCullingPosition => cullingPosition.Value ?? cameraPosition;

    public static Vector3 cameraFocusPosition => focusPosition.Value ?? cameraPosition;

    /// <summary>The cameras of the frame in the order in which they are drawn.</summary>
    public static Camera[] activeCameras { get; private set; } = [];

    public static int activeCameraCount => activeCameras.Length;

    public static CameraTag GetCameraTag(Camera? camera) => camera == null ? CameraTag.Untagged : camera!.GameObject.Tag switch
    {
        Camera.MainTag => CameraTag.MainCamera,
        "UICamera" => CameraTag.UICamera,
        "UISceneCamera" => CameraTag.UISceneCamera,
        _ => CameraTag.Untagged,
    };

    /// <summary>Registers the cameras of a new frame.</summary>
    public static void SetCameras(Camera[] cameras)
    {
        s_mainCamera = s_uiCamera = currentCamera = null;
        (cameraWidth, camerHeight) = (DefaultWidth, DefaultHeight);
        activeCameras = cameras;
        var mainCameras = 0;
        foreach (var camera in cameras)
        {
            switch (GetCameraTag(camera))
            {
                case CameraTag.SceneCamera: s_sceneCamera = camera; break;
                case CameraTag.UICamera: s_uiCamera = camera; break;
                case CameraTag.UISceneCamera: s_uiSceneCamera = camera; break;
                case CameraTag.MainCamera:
                    s_mainCamera = camera;
                    mainCameras++;
                    break;
            }
        }
        if (mainCameras > 1)
            Log.Info("[Camers] SetCameras, 管线不支持多个MainCamera");
    }

    /// <summary>The context's camera is about to be drawn.</summary>
    public static void SetCurrentCamera(PipelineContext context)
    {
        var camera = currentCamera = context.camera;
        var size = context.cameraTag switch
        {
            CameraTag.UICamera => context.quality.uiCameraResolution,
            CameraTag.SceneCamera => RtDimensionSize.Full,
            _ => context.quality.mainCameraResolution,
        };
        (cameraWidth, camerHeight) = size.Of(camera.PixelWidth, camera.PixelHeight);
        cameraPosition = camera.ViewPosition;
        if (!context.isMainCamera)
            return;
        (mainCameraWidth, mainCamerHeight) = (cameraWidth, camerHeight);
        mainCameraPosition = cameraPosition;
    }

    /// <summary>The first running camera of a kind, whether it is part of the frame or not.</summary>
    public static Camera? GetCameraInTag(CameraTag tag)
    {
        if (allCameras.Length < Camera.AllCount)
            allCameras = new Camera[Camera.AllCount];
        foreach (var camera in allCameras.AsSpan(0, Camera.GetAll(allCameras)))
        {
            if (GetCameraTag(camera) == tag)
                return camera;
        }
        return null;
    }

    public static Vector3 GetCameraCullingPosition(Camera camera) => cullingPosition.Value ?? camera.ViewPosition;

    /// <summary>Overrides the position that culling measures distances from, or removes the override.</summary>
    public static void SetCameraCullingPosition(Vector3 position, bool isOverride) => cullingPosition.Value = isOverride ? position : null;

    public static void SetCameraFocusPosition(Vector3 position, bool isCameraFocus) => focusPosition.Value = isCameraFocus ? position : null;
}
