using System.Collections;
using System.Numerics;
using Brennik;
using SrpEngine;
using PassEvent = SrpEngine.PassEvent;

/// <summary>
/// Gives level water the main camera's mirror image, as "_WaterRefelctionTexture", and a copy of the opaque scene to refract. A scene
/// can have ten.
/// </summary>
public sealed class WaterReflection : Behaviour, IFeature, IFeatureTrigger
{
    private const int _maxCount = 10;
    private const string _keyWord = "ENABLE_REFLACT";
    private const string TextureProperty = "_WaterRefelctionTexture";
    private const ReflectionDrawTag Everything = ReflectionDrawTag.Opaque | ReflectionDrawTag.Skybox | ReflectionDrawTag.Transparent;

    // Every water returns its token when it is destroyed, so a restart finds the pool full.
    private static readonly Queue<int> _tokenPool = new(Enumerable.Range(0, _maxCount));

    /// <summary>How far above the surface the reflection begins, in metres.</summary>
    public float clipOffset;

    /// <summary>The water reflects while the camera is above or below this. Null stands for the object's own, or else for everywhere.</summary>
    public Collider? triggerCollider;

    private readonly ReflectiveSurface surface = new(TextureProperty);
    private readonly Grab grab = new();
    private int? _token;
    private string renderTextureName = "";
    private Renderer? waterRenderer;
    private Routine? waiting;
    private QZReflection? _reflection;

    public bool OnCheckTrigger(PipelineContext pipelineContext)
    {
        if (pipelineContext.camera == null)
            return true;
        if (waterRenderer == null)
            return false;
        var bounds = waterRenderer.Bounds;
        return CPUCullingUtility.TestPlanesAABB(Cameras.GetFrustumPlanes(pipelineContext), bounds.Center, bounds.Extents)
            && (triggerCollider == null || WaterArea.Contains(triggerCollider, pipelineContext.camera));
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd)
            surface.ReleaseTexture();
        if (_reflection is null || pipelineContext.featuresSetting is not QZFeaturesSettings { waterReflection: { } setting })
            return;
        // The grab runs wherever the camera is, so its size is set in a step that the trigger doesn't gate.
        if (processStep == ProcessStep.MonitorRenderBegin)
            grab.SetRtDimensionSize(setting.grabSize);
        else if (processStep == ProcessStep.CameraRenderBegin && surface.Texture == null)
            _reflection.SetOverrideDestRt(surface.AcquireTexture(setting.reflectionSize, renderTextureName));
    }

    protected override void OnCreate()
    {
        if (triggerCollider == null)
            triggerCollider = GetComponent<Collider>();
    }

    protected override void OnStart()
    {
        CheckValid();
        OnEnable();
    }

    protected override void OnEnable()
    {
        if (_token is not null)
            waiting = StartRoutine(ActivateWithMainCamera());
    }

    protected override void OnDisable()
    {
        StopRoutine(waiting);
        if (_reflection is null)
            return;
        surface.Material.OrNull()?.SetKeyword(_keyWord, false);
        Features.Instance.RemoveFeature(_reflection);
        Features.Instance.RemoveFeature(this);
        Features.Instance.RemoveFeature(grab);
        _reflection = null;
        surface.ReleaseTexture();
    }

    protected override void OnDestroy()
    {
        if (_token is { } token)
            _tokenPool.Enqueue(token);
        Destroy(surface.Material);
    }

    private void CheckValid()
    {
        waterRenderer = GetComponent<Renderer>();
        if (!surface.TakeMaterial(this))
            return;
        if (!surface.HasTextureProperty)
            Log.Warning($"[WaterReflection] 请在水的shader提供_WaterRefelctionTexture贴图属性！于物体{Transform.GetHierarchyName()}");
        else if (_tokenPool.TryDequeue(out var token))
            (_token, renderTextureName) = (token, $"{TextureProperty}_{token}");
        else
            Log.Warning($"[WaterReflection] 请不要在一个场景里使用超过{_maxCount - 1}个反射水！");
    }

    private IEnumerator ActivateWithMainCamera()
    {
        while (Cameras.mainCamera == null)
            yield return null;
        var camera = Cameras.mainCamera;
        _reflection = new QZReflection(camera.CullingMask, Everything, RenderingLayerMask.Reflection);
        _reflection.SetPlane(Transform, clipOffset, Vector3.UnitY);
        _reflection.ImprovePerformance("BaseOnly");
        surface.Material.OrNull()?.SetKeyword(_keyWord, true);
        Features.Instance.AddFeature(this, camera, PassEvent.BeforeEarlyDrawPass, FeaturesName.WaterReflection, isExecuteInEditMode: true, this);
        Features.Instance.AddFeature(_reflection, camera, PassEvent.BeforeEarlyDrawPass, FeaturesName.WaterReflection, isExecuteInEditMode: true, this);
        Features.Instance.AddFeature(grab, camera, PassEvent.AfterRenderingOpaques, FeaturesName.WaterReflection, isExecuteInEditMode: true);
    }
}
