using Brennik;
using Game;

/// <summary>The root component of a character model, through which scripts control its materials, layers, post effects and overlays.</summary>
[ScriptType]
public sealed partial class ActorRender : Behaviour
{
    [ScriptMember, NotSaved] public bool isAntiqueEditor;
    [ScriptMember, NotSaved] public float xScale = 1f;
    [ScriptMember, NotSaved] public float yScale = 1f;
    [ScriptMember, NotSaved] public int antiqueIndex;

    [Saved] private List<RenderItem> renderList = [];

    private readonly List<string> bonesNameList = [];
    private readonly Descendants<GameObjectAttach> attachEffects;
    private AnimatorCull? animatorCull;

    /// <summary>The last request; null before the first.</summary>
    private bool? isCastShadow;
    private bool isCulled;

    /// <summary>The layer of a `UI3DDisplay` that shows the actor must win.</summary>
    private readonly OverrideSet culledLayers = new(rank: -1);

    private int modelLayer = GameLayers.Default;
    private bool isDisableAllAttachEffect;
    private int effectQualityLevel = GameObjectAttach.NoQualityOverride;

    public ActorRender() => attachEffects = new Descendants<GameObjectAttach>(this);

    [ScriptMember]
    public void SetRenderList(List<RenderItem>? list)
    {
        renderList = list ?? [];
        materialEffects?.SetRenderers(Renderers);
    }

    [ScriptMember]
    public List<RenderItem> GetRenderList() => renderList;

    [ScriptMember]
    public Renderer?[] GetRenderers() => [.. renderList.Select(static item => item.renderer)];

    [ScriptMember]
    public MeshRenderer[] GetMeshRenderers() => RenderersOfType<MeshRenderer>();

    [ScriptMember]
    public SkinnedMeshRenderer[] GetSkinnedMeshRenderers() => RenderersOfType<SkinnedMeshRenderer>();

    [ScriptMember]
    public Animator? GetAnimator() => GetAnimatorCull().TryInitAnimator();

    [ScriptMember]
    public AnimatorCull GetAnimatorCull() => animatorCull = animatorCull.OrNull() ?? this.GetOrAddComponent<AnimatorCull>();

    /// <summary>The bone names of the model's first skinned mesh, in bone order.</summary>
    [ScriptMember]
    public List<string> TryGetBonesNameList()
    {
        if (bonesNameList.Count == 0 && Skeletons.FindSkin(Transform) is { } skin)
            bonesNameList.AddRange(skin.Bones.Select(static bone => bone != null ? bone.Name : ""));
        return bonesNameList;
    }

    /// <summary>Sets the layer of renderers that cast no shadow, from the next <see cref="SetIsCastShadow"/> on.</summary>
    [ScriptMember]
    public void SetDefLayer(int layer) => modelLayer = layer;

    [ScriptMember]
    public void SetIsCastShadow(bool isCastShadow)
    {
        this.isCastShadow = isCastShadow;
        UpdateLayers();
    }

    /// <summary>
    /// Hides the model and its attached effects and stops its animator, or shows them again. The animator then has its default parameters and the
    /// states that it was in when it was first hidden or asked for in the present use, but keeps triggers and layer weights.
    /// </summary>
    [ScriptMember]
    public void SetIsCulled(bool isCulled)
    {
        if (this.isCulled == isCulled)
            return;
        this.isCulled = isCulled;
        GetAnimatorCull().SetIsCulled(isCulled);
        UpdateLayers();
        foreach (var attach in attachEffects.All)
            attach.OrNull()?.SetIsDisableEffect(isCulled || isDisableAllAttachEffect);
    }

    [ScriptMember]
    public void SetIsDisableAllAttachEffects(bool isDisabled, int effectQualityLevel = GameObjectAttach.NoQualityOverride)
    {
        if (isDisableAllAttachEffect == isDisabled && this.effectQualityLevel == effectQualityLevel)
            return;
        isDisableAllAttachEffect = isDisabled;
        this.effectQualityLevel = effectQualityLevel;
        foreach (var attach in attachEffects.All)
            attach.OrNull()?.SetIsSceneOptimize(isCulled || isDisabled, effectQualityLevel);
    }

    protected override void OnFrame() => UpdateAllRenderEffects();

    protected override void OnFreed() => StopAllRenderEffects();

    protected override void OnRelease() => materialEffects?.Release();

    private T[] RenderersOfType<T>() where T : Renderer => [.. GetRenderers().OfType<T>().Where(static renderer => renderer != null)];

    private void UpdateLayers()
    {
        foreach (var item in renderList)
        {
            if (item.renderer == null)
                continue;
            var castsShadow = isCastShadow != false && !item.notCastShadow;
            GameObject.LayerState.Drive(item.renderer.GameObject, castsShadow ? GameLayers.CastShadow : modelLayer);
            if (isCulled)
                culledLayers.Set(GameObject.LayerState, item.renderer.GameObject, GameLayers.Invisible);
        }
        if (!isCulled)
            culledLayers.Clear();
    }

    /// <summary>A renderer of the model, with its materials for the world and for the UI.</summary>
    [Saved, ScriptType("ActorRender.RenderItem", HasNew = true)]
    public struct RenderItem
    {
        [ScriptMember] public Renderer? renderer;
        [ScriptMember] public Material? normalMatrial;
        [ScriptMember] public Material? uiMatrial;
        [ScriptMember] public bool notCastShadow;
    }
}
