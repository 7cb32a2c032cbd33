using System.Collections;
using System.Numerics;
using Brennik;
using SrpEngine;
using PassEvent = SrpEngine.PassEvent;

/// <summary>Makes a level surface that the UI camera draws a mirror; its material gets "_UIRefelctionTexture". Three can be enabled at once.</summary>
public sealed class UIReflection : Behaviour, IFeature
{
    private const int _maxCount = 3;

    // Every surface returns its token when it is disabled, so a restart finds the pool full.
    private static readonly Queue<int> _tokenPool = new(Enumerable.Range(0, _maxCount));

    public uint m_ReflectLayers = uint.MaxValue;
    public float clipOffset;

    /// <summary>Only stored: the surface reflects wherever the camera is.</summary>
    public Collider? triggerCollider;

    private readonly ReflectiveSurface surface = new("_UIRefelctionTexture");
    private int? _token;
    private bool _start;
    private Routine? waiting;
    private string renderTextureName = "";
    private UICloneReflection? _reflection;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd)
            surface.ReleaseTexture();
        if (processStep != ProcessStep.CameraRenderBegin || _reflection is null || surface.Texture != null
            || pipelineContext.featuresSetting is not QZFeaturesSettings { uiReflection: { } setting })
            return;
        _reflection.SetLayerMask(m_ReflectLayers);
        _reflection.SetOverrideDestRt(surface.AcquireTexture(setting.reflectionSize, renderTextureName));
    }

    protected override void OnStart()
    {
        _start = true;
        OnEnable();
    }

    protected override void OnEnable()
    {
        if (_start && CheckValid())
            waiting = StartRoutine(WaitInit());
    }

    protected override void OnDisable()
    {
        StopRoutine(waiting);
        if (_token is { } token)
            _tokenPool.Enqueue(token);
        (_token, waiting) = (null, null);
        Unregister();
    }

    protected override void OnDestroy() => Destroy(surface.Material);

    private bool CheckValid()
    {
        if (!surface.TakeMaterial(this))
            return false;
        if (!surface.HasTextureProperty)
            Log.Warning($"[WaterReflection] The surface's shader has no property _UIRefelctionTexture: {Transform.GetHierarchyName()}");
        else if (_tokenPool.TryDequeue(out var token))
            (_token, renderTextureName) = (token, $"_UIRefelctionTexture_{token}");
        else
            Log.Warning($"[WaterReflection] 请不要在一个场景里使用超过{_maxCount - 1}个反射水！");
        return _token is not null;
    }

    private IEnumerator WaitInit()
    {
        while (true)
        {
            while (Cameras.uiCamera == null)
                yield return null;
            var camera = Cameras.uiCamera;
            Register(camera);
            while (camera != null)
                yield return null;
            Unregister();
        }
    }

    private void Register(Camera camera)
    {
        _reflection = new UICloneReflection(m_ReflectLayers, ReflectionDrawTag.Opaque | ReflectionDrawTag.Transparent, RenderingLayerMask.Default);
        _reflection.SetPlane(Transform, clipOffset, Vector3.UnitY);
        _reflection.ImprovePerformance("BaseOnly");
        Features.Instance.AddFeature(this, camera, PassEvent.BeforeEarlyDrawPass, FeaturesName.UIReflection, isExecuteInEditMode: true);
        Features.Instance.AddFeature(_reflection, camera, PassEvent.BeforeEarlyDrawPass, FeaturesName.UIReflection, isExecuteInEditMode: true);
    }

    private void Unregister()
    {
        surface.ReleaseTexture();
        if (_reflection is null)
            return;
        Features.Instance.RemoveFeature(_reflection);
        Features.Instance.RemoveFeature(this);
        _reflection = null;
    }
}
