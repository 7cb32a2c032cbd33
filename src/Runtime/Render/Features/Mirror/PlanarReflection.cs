using SrpEngine.Feature;

/// <summary>
/// Makes a flat object a mirror on the built-in camera path: for every camera that sees it, a hidden camera renders the scene mirrored
/// in the plane of the object's up direction, and the object's material gets the result as "_ReflectionTex".
/// </summary>
public sealed class PlanarReflection : Behaviour
{
    private const int WaterLayer = 4;
    private const int DepthBits = 24;

    private static readonly int ReflectionTexId = Shader.Id("_ReflectionTex");

    public uint m_ReflectLayers = uint.MaxValue;

    /// <summary>How far above the surface the reflection begins, in metres.</summary>
    public float clipPlaneOffset = 0.07f;

    /// <summary>The texture's size relative to the first camera's; it is read when the texture is created.</summary>
    public float renderTextureScale = 0.3f;

    /// <summary>The start of the mirror cameras' names. Cameras whose name contains it get no reflection.</summary>
    public string refleCameraName = "reFlectCamera";

    /// <summary>The sky in the mirror; null uses the scene's.</summary>
    public Material? skyboxMaterial;

    private readonly Dictionary<Camera, Camera> m_ReflectionCameras = [];
    private RenderTexture? reflectionRT;
    private Material? reflectionMaterial;
    private bool isReflectionCameraRendering;

    /// <summary>The reflection through the object's plane.</summary>
    public Matrix4 CaculateReflectMatrix() => ReflectionUtility.CaculateReflectMatrix(Transform.Up, Transform.Position);

    protected override void OnWillRender()
    {
        var camera = Camera.Current;
        if (isReflectionCameraRendering || camera == null || GraphicsSettings.CurrentPipeline is not null
            || camera.Name.Contains(refleCameraName, StringComparison.Ordinal))
            return;
        if (reflectionRT == null)
        {
            reflectionRT = RenderTexture.GetTemporary((int)(renderTextureScale * camera.PixelWidth), (int)(renderTextureScale * camera.PixelHeight), DepthBits);
            reflectionRT.Name = "_WaterRefelctionTexture";
        }
        var mirror = CreateMirrorObjects(camera);
        UpdateCamearaParams(camera, mirror);
        PlaceMirrorCamera(camera, mirror);
        // The mirror camera may see this object, which must not sample the texture that is being drawn.
        SetTexture(null);
        Render(mirror);
        SetTexture(reflectionRT);
    }

    protected override void OnDisable()
    {
        if (reflectionMaterial != null)
            SetTexture(null);
        RenderTexture.ReleaseTemporary(ref reflectionRT);
        foreach (var mirror in m_ReflectionCameras.Values)
            DestroyMirror(mirror);
        m_ReflectionCameras.Clear();
    }

    private static void DestroyMirror(Camera mirror) => Destroy(mirror.OrNull()?.GameObject);

    private void SetTexture(RenderTexture? texture)
    {
        reflectionMaterial = reflectionMaterial.OrNull() ?? GetComponent<Renderer>().OrNull()?.Material;
        reflectionMaterial.OrNull()?.SetTexture(ReflectionTexId, texture);
    }

    private Camera CreateMirrorObjects(Camera currentCamera)
    {
        if (m_ReflectionCameras.TryGetValue(currentCamera, out var mirror) && mirror != null)
            return mirror;
        foreach (var (viewer, orphan) in m_ReflectionCameras)
        {
            if (viewer == null && m_ReflectionCameras.Remove(viewer!))
                DestroyMirror(orphan);
        }
        mirror = new GameObject(refleCameraName + InstanceId) { HideFlags = HideFlags.DontSave }.AddComponent<Camera>();
        mirror.Enabled = false;
        return m_ReflectionCameras[currentCamera] = mirror;
    }

    private void UpdateCamearaParams(Camera srcCamera, Camera destCamera)
    {
        destCamera.ClearMode = CameraClear.Sky;
        destCamera.BackgroundColor = srcCamera.BackgroundColor;
        (destCamera.Near, destCamera.Far) = (srcCamera.Near, srcCamera.Far);
        (destCamera.Orthographic, destCamera.OrthographicSize) = (srcCamera.Orthographic, srcCamera.OrthographicSize);
        (destCamera.FieldOfView, destCamera.Aspect) = (srcCamera.FieldOfView, srcCamera.Aspect);
        destCamera.TargetTexture = reflectionRT;
        destCamera.CullingMask = m_ReflectLayers & ~(1u << WaterLayer);
        if (destCamera.Sky == skyboxMaterial)
            return;
        Log.Info("skybox  not same ");
        destCamera.Sky = skyboxMaterial;
    }

    private void PlaceMirrorCamera(Camera camera, Camera mirror)
    {
        // For whatever asks where the camera is without its view.
        mirror.Transform.SetPositionAndRotation(CaculateReflectMatrix().TransformPoint(camera.Transform.Position), camera.Transform.Rotation);
        ReflectionUtility.GetMatrixs(camera, Transform.Up, Transform.Position, clipPlaneOffset, out var view, out var projection);
        (mirror.WorldToCamera, mirror.Projection) = (view, projection);
    }

    private void Render(Camera mirror)
    {
        var wasInverted = Graphics.InvertCulling;
        isReflectionCameraRendering = true;
        Graphics.InvertCulling = !wasInverted;
        try
        {
            mirror.Render();
        }
        finally
        {
            Graphics.InvertCulling = wasInverted;
            isReflectionCameraRendering = false;
        }
    }
}
