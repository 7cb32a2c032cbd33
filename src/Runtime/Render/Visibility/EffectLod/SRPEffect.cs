namespace SrpEngine.Modules;

/// <summary>
/// Lists an effect's renderers and hides each by quality level, screen size, distance and particle size. The methods that
/// <see cref="Effects"/> calls return their cost in its budget.
/// </summary>
[ScriptType("SrpEngine.Modules.SRPEffect")]
public sealed partial class SRPEffect : Behaviour, IBoundsCullingObserver
{
    [ScriptMember] public AssetMaskFlag assetMask = AssetMaskFlag.Default;

    [ScriptMember]
    public CullingFlag cullingFlag =
        CullingFlag.ScreenSize | CullingFlag.QualityLod | CullingFlag.Distance | CullingFlag.ParticleAvageSize | CullingFlag.DynamicSort;

    /// <summary>Within this distance nothing is culled by screen size; 0 takes the pipeline's setting.</summary>
    [ScriptMember] public float cullingNear;

    /// <summary>The relative screen height below which a renderer is culled; 0 takes the pipeline's setting.</summary>
    [ScriptMember] public float screenSizeCulling;

    /// <summary>Beyond this distance the effect is hidden; 0 takes the pipeline's setting.</summary>
    [ScriptMember] public float cullingDistance;

    /// <summary>Effects with the same name share a sorting offset.</summary>
    [ScriptMember] public string? prefabName;
    [ScriptMember] public List<RenderCullingItem> cullingRendererList = [];

    private bool isActive;
    private bool isRenderOrdered;
    private bool isDynamicSortingOrderOptimize;

    /// <summary>The optimisations that an effect allows.</summary>
    [Flags]
    public enum CullingFlag { ScreenSize = 1, QualityLod = 2, Distance = 4, ParticleAvageSize = 8, DynamicSort = 16 }

    /// <summary>The creation callback, which scripts call again after they have filled the component.</summary>
    [ScriptMember("OnCreate")]
    public void Register()
    {
        var pipeline = SRPEngine.GetPipelineAsset();
        if (pipeline != null && SetQualityLevel(SRPQualityUtility.EffectLevel(pipeline.quality)) == 0)
            UpdateQuality();
        if (Matches((int)AssetMaskFlag.UI))
            LeaveCulling();
        else
            Effects.Instance.AddEffect(this);
        if (!Matches((int)(AssetMaskFlag.UI | AssetMaskFlag.Scene)))
            Effects.Instance.TryUpateRendererOrder(this);
        if (Matches((int)AssetMaskFlag.Scene) && (cullingFlag & CullingFlag.DynamicSort) != 0)
        {
            isDynamicSortingOrderOptimize = true;
            foreach (var item in cullingRendererList)
                DynamicSortingOrders.Instance.AddRenderer(item.renderer, ModulesSetting.SortingAssetType.Scene);
        }
        if (pipeline != null)
            CalcPartilceAvageSize(pipeline.modulesSetting.effect);
    }

    [ScriptMember("OnDestroy")]
    public void Unregister()
    {
        LeaveCulling();
        ShowAll();
        parts.Clear();
        if (!isDynamicSortingOrderOptimize)
            return;
        isDynamicSortingOrderOptimize = false;
        foreach (var item in cullingRendererList)
            DynamicSortingOrders.Instance.RemoveRenderer(item.renderer);
    }

    [ScriptMember("OnEnable")]
    public void Activate()
    {
        isActive = isDirtyCulling = true;
        Effects.Instance.OnEffectEnable(this);
        UpdateRenderersActive();
    }

    [ScriptMember("OnDisable")]
    public void Deactivate()
    {
        isActive = false;
        isDirtyCulling = true;
        ShowAll();
        Effects.Instance.OnEffectDisable(this);
    }

    /// <summary>Adds an offset to the sorting order of every renderer, once in the effect's life.</summary>
    /// <returns>The number of renderers changed.</returns>
    [ScriptMember]
    public int UpdateRendererOrder(int startOrder)
    {
        if (isRenderOrdered)
            return 0;
        var changed = 0;
        foreach (var item in cullingRendererList)
        {
            if (item.renderer == null)
                continue;
            Renderer.SortingOrderState.Drive(item.renderer, Renderer.SortingOrderState.OwnValue(item.renderer) + startOrder);
            changed++;
        }
        isRenderOrdered = changed > 0;
        return changed;
    }

    internal bool Matches(int mask) => ((int)assetMask & mask) != 0;

    protected override void OnCreate() => Register();

    protected override void OnDestroy() => Unregister();

    protected override void OnEnable() => Activate();

    protected override void OnDisable() => Deactivate();

    /// <summary>A window may have shown the effect until now.</summary>
    protected override void OnFreed() => ResumeOptimizeInUI();

    private static void ReleaseList(ref List<int>? list)
    {
        if (list is not null)
            ListPool<int>.Release(list);
        list = null;
    }

    /// <summary>Ends the tests that depend on the camera.</summary>
    private void LeaveCulling()
    {
        Effects.Instance.RemoveEffect(this);
        TryDisableCulling(isResetRender: true);
        EndTest(CalcRenderingFlag.Distance);
        EndTest(CalcRenderingFlag.AvageParticleSize);
        TryDisableQualityLod();
    }

    private bool Allows(CullingFlag test) => isActive && (cullingFlag & test) != 0 && cullingRendererList.Count > 0;

    /// <summary>One renderer of the effect.</summary>
    [ScriptOpen]
    [Saved]
    public struct RenderCullingItem(Renderer? renderer, float size)
    {
        public Renderer? renderer = renderer;

        /// <summary>The typical size of its particles, in metres.</summary>
        public float size = size;
    }
}
