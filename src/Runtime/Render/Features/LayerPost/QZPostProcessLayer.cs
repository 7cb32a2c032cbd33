namespace QZPostProcessing;

/// <summary>Gives a camera on the built-in path the layer post stack: each frame it blends the volumes and records one command buffer.</summary>
[ScriptType("QZPostProcessing.QZPostProcessLayer")]
public sealed partial class QZPostProcessLayer : Behaviour
{
    /// <summary>The layers of the volumes that apply.</summary>
    [ScriptMember] public uint volumeLayer = uint.MaxValue;

    /// <summary>Kept for scripts; only global volumes are blended, so no position matters.</summary>
    [ScriptMember] public Transform? volumeTrigger;

    /// <summary>The stack's shaders; null uses the program's own.</summary>
    [Saved] internal QZPostProcessResources? m_Resources;

    private readonly CommandBuffer m_LegacyCmdBuffer = new() { Name = "qz-post-processing" };
    private readonly QZPostProcessRenderContext m_CurrentContext = new();
    private readonly QZPropertySheetFactory m_PropertySheetFactory = new();
    private readonly QZTargetPool m_TargetPool = new();
    private readonly QZLayerRenderEffect qZLayerRenderEffect;
    private readonly QZLayerRenderInjection qZLayerRenderInjection;

    /// <summary>The order of the after-stack effects.</summary>
    [Saved] private List<SerializedBundleRef> m_AfterStackBundles = [];

    private Dictionary<Type, QZPostProcessBundle>? m_Bundles;
    private Camera? m_Camera;
    private bool m_SettingsUpdateNeeded = true;
    private string? lastFailure;

    public QZPostProcessLayer()
    {
        qZLayerRenderEffect = new QZLayerRenderEffect(this);
        qZLayerRenderInjection = new QZLayerRenderInjection(this);
    }

    [ScriptMember] public QZLayerRenderEffect GetQZLayerRenderEffect() => qZLayerRenderEffect;

    [ScriptMember] public QZTargetPool GetTargetPool() => m_TargetPool;

    [ScriptMember] public Dictionary<Type, QZPostProcessBundle>? GetBundles() => m_Bundles;

    /// <summary>The layer's blended settings and renderer for one class of settings.</summary>
    [ScriptMember]
    public QZPostProcessBundle GetBundle(Type type) =>
        (m_Bundles ?? throw new InvalidOperationException("The post-process layer has no bundles: it is disabled or was released."))[type];

    public QZPostProcessBundle GetBundle<T>() where T : QZPostProcessEffectSettings => GetBundle(typeof(T));

    /// <summary>Replaces the bundles by fresh ones, one for each known effect.</summary>
    [ScriptMember]
    public void OnInitBundles()
    {
        Release();
        m_Bundles = QZPostProcessManager.instance.settingsTypes.Keys
            .ToDictionary(static type => type, static type => new QZPostProcessBundle((QZPostProcessEffectSettings)DataAsset.Create(type)));
        qZLayerRenderInjection.InitBundles(m_AfterStackBundles);
    }

    /// <summary>Drops the bundles with their textures; the stack draws nothing until it has new ones.</summary>
    [ScriptMember]
    public void Release()
    {
        if (m_Bundles is null)
            return;
        foreach (var bundle in m_Bundles.Values)
            bundle.Release();
        m_Bundles = null;
    }

    /// <summary>Blends the volumes into the bundles' settings, once for each frame that is recorded.</summary>
    [ScriptMember]
    public void UpdateVolumeSystem(Camera camera, CommandBuffer cmd)
    {
        if (!m_SettingsUpdateNeeded)
            return;
        cmd.BeginSample("VolumeBlending");
        QZPostProcessManager.instance.UpdateSettings(this, camera);
        cmd.EndSample();
        m_TargetPool.Reset();
        m_SettingsUpdateNeeded = false;
    }

    protected override void OnEnable()
    {
        OnInitBundles();
        m_Camera = GetComponent<Camera>();
        m_Camera.OrNull()?.AddCommandBuffer(CameraEvent.BeforeImageEffects, m_LegacyCmdBuffer);
    }

    protected override void OnDisable()
    {
        m_LegacyCmdBuffer.Clear();
        if (m_Camera != null)
        {
            m_Camera.DepthTextureMode = DepthTextureMode.None;
            m_Camera.RemoveCommandBuffer(CameraEvent.BeforeImageEffects, m_LegacyCmdBuffer);
        }
        m_CurrentContext.Reset();
        m_PropertySheetFactory.Release();
        Release();
    }

    protected override void OnBeforeCull()
    {
        m_LegacyCmdBuffer.Clear();
        if (m_Camera == null)
            return;
        if (GraphicsSettings.CurrentPipeline is not null)
        {
            WithdrawDepthRequest(m_Camera);
            return;
        }
        try
        {
            BuildCommandBuffers(m_Camera);
            lastFailure = null;
        }
        catch (Exception e)
        {
            // Half a recording would leave the image in some temporary target.
            m_LegacyCmdBuffer.Clear();
            if (e.Message != lastFailure)
                Log.Exception(e, this);
            lastFailure = e.Message;
        }
        finally
        {
            m_SettingsUpdateNeeded = true;
        }
    }

    /// <summary>After a switch to the pipeline, a depth texture that the stack asked for would be copied for nothing.</summary>
    private void WithdrawDepthRequest(Camera camera)
    {
        if (m_CurrentContext.camera == null)
            return;
        camera.DepthTextureMode = DepthTextureMode.None;
        m_CurrentContext.Reset();
    }
}
