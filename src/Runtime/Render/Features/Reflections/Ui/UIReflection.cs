using System.Collections;
using System.Numerics;
using Brennik;
using SrpEngine;
using PassEvent = SrpEngine.PassEvent;

/// <summary>Makes a level surface that the UI camera draws a mirror; its material gets "_UIRefelctionTexture". Three can be enabled at once.</summary>
public sealed class UIReflection : Behaviour, IFeature
{
    private const int _maxCount = 3;
    private const int DepthBits = 16;

    private static readonly int _reflectionTextureId = Shader.Id("_UIRefelctionTexture");

    // Every surface returns its token when it is disabled, so a restart finds the pool full.
    private static readonly Queue<int> _tokenPool = new(Enumerable.Range(0, _maxCount));

    public uint m_ReflectLayers = uint.MaxValue;
    public float clipOffset;

    /// <summary>Only stored: the surface reflects wherever the camera is.</summary>
    public Collider? triggerCollider;

    private int? _token;
    private bool _start;
    private Routine? waiting;
    private Material? waterMaterial;
    private RenderTexture? reflectTexture;
    private string renderTextureName = "";
    private UICloneReflection? _reflection;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd)
            ReleaseTexture();
        if (processStep != ProcessStep.CameraRenderBegin || _reflection is null || reflectTexture != null
            || pipelineContext.featuresSetting is not QZFeaturesSettings { uiReflection: { } setting })
            return;
        var format = RenderTextures.GetRenderTextureFormat(ColorRtForamt.RGB565, isNeedAlpha: false);
        reflectTexture = RenderTextures.GetTemporary(setting.reflectionSize, DepthBits, format);
        reflectTexture.Name = renderTextureName;
        _reflection.SetLayerMask(m_ReflectLayers);
        _reflection.SetOverrideDestRt(reflectTexture);
        waterMaterial.OrNull()?.SetTexture(_reflectionTextureId, reflectTexture);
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
        if (_reflection is not null)
        {
            Features.Instance.RemoveFeature(_reflection);
            Features.Instance.RemoveFeature(this);
        }
        (_token, _reflection, waiting) = (null, null, null);
        ReleaseTexture();
    }

    protected override void OnDestroy() => Destroy(waterMaterial);

    private bool CheckValid()
    {
        var renderer = GetComponent<Renderer>();
        waterMaterial = renderer.OrNull()?.Material;
        if (renderer == null)
            Log.Error($"[WaterReflection] 附着物体不包含Renderer！于物体{Transform.GetHierarchyName()}！");
        else if (waterMaterial == null)
            Log.Error($"[WaterReflection] 请提供材质球！于物体{Transform.GetHierarchyName()}！");
        else if (!waterMaterial.HasProperty(_reflectionTextureId))
            Log.Warning($"[WaterReflection] The surface's shader has no property _UIRefelctionTexture: {Transform.GetHierarchyName()}");
        else if (_tokenPool.TryDequeue(out var token))
            (_token, renderTextureName) = (token, $"_UIRefelctionTexture_{token}");
        else
            Log.Warning($"[WaterReflection] 请不要在一个场景里使用超过{_maxCount - 1}个反射水！");
        return _token is not null;
    }

    private IEnumerator WaitInit()
    {
        while (Cameras.uiCamera == null)
            yield return null;
        _reflection = new UICloneReflection(m_ReflectLayers, ReflectionDrawTag.Opaque | ReflectionDrawTag.Transparent, RenderingLayerMask.Default);
        _reflection.SetPlane(Transform, clipOffset, Vector3.UnitY);
        _reflection.ImprovePerformance("BaseOnly");
        Features.Instance.AddFeature(this, Cameras.uiCamera, PassEvent.BeforeEarlyDrawPass, FeaturesName.UIReflection, isExecuteInEditMode: true);
        Features.Instance.AddFeature(_reflection, Cameras.uiCamera, PassEvent.BeforeEarlyDrawPass, FeaturesName.UIReflection, isExecuteInEditMode: true);
    }

    private void ReleaseTexture()
    {
        RenderTextures.ReleaseTemporary(reflectTexture);
        reflectTexture = null;
        waterMaterial.OrNull()?.SetTexture(_reflectionTextureId, null);
    }
}
