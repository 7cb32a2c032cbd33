using System.Collections;
using System.Numerics;

/// <summary>A stack of post effects for the renderers of one object. The newest shows; removing it uncovers the one before.</summary>
public sealed partial class QZPostEffectHelper : Behaviour
{
    public bool isApplyChildren = true;

    private readonly List<PostEffectInfo> postEffectInfos = [];
    private readonly MaterialEffects effects = new();
    private readonly Descendants<Renderer> renderers;
    private Renderer[] shownOn = [];

    public QZPostEffectHelper() => renderers = new Descendants<Renderer>(this);

    /// <summary>The renderers of the object and, unless switched off, below it.</summary>
    public Renderer[] renderList => isApplyChildren ? renderers.All : GameObject.GetComponents<Renderer>();

    public static QZPostEffectHelper Get(GameObject target, bool isApplyChildren)
    {
        var helper = target.GetOrAddComponent<QZPostEffectHelper>();
        helper.SetApplyChildren(isApplyChildren);
        return helper;
    }

    public void SetApplyChildren(bool isApplyChildren)
    {
        if (this.isApplyChildren == isApplyChildren)
            return;
        this.isApplyChildren = isApplyChildren;
        shownOn = [];
    }

    public void AddPostEffect(PostEffectType postEffectType, Dictionary<Type, IList>? postEffectParams)
    {
        // Games pulse an effect in every frame. A new entry would need new materials each time.
        var info = Find(postEffectType) ?? new PostEffectInfo(postEffectType, null);
        info.postEffectParams = postEffectParams;
        postEffectInfos.Remove(info);
        postEffectInfos.Add(info);
        RefreshPostEffect();
    }

    public void DelPostEffect(PostEffectType postEffectType)
    {
        if (Find(postEffectType) is not { } info)
            return;
        postEffectInfos.Remove(info);
        effects.Hide(info);
        RefreshPostEffect();
    }

    public void ClearAllPostEffect()
    {
        postEffectInfos.ForEach(effects.Hide);
        postEffectInfos.Clear();
    }

    /// <summary>Writes the effects to the materials again, also to those of renderers that are new.</summary>
    public void RefreshPostEffect()
    {
        if (postEffectInfos.Count == 0 || !IsActiveAndEnabled)
            return;
        if (!renderers.All.AsSpan().SequenceEqual(shownOn))
        {
            shownOn = renderers.All;
            effects.SetRenderers(renderList);
        }
        postEffectInfos.ForEach(effects.Show);
    }

    public void SetIsHdTexture(bool isOn) => Switch(PostEffectType.HDTexture, isOn);

    public void SetIsGray(bool isOn) => Switch(PostEffectType.NormalGray, isOn, VectorParameter("_PostEffectParam", Vector4.Zero));

    /// <summary>Switches the frozen look, a coloured rim light.</summary>
    public void SetIsBingDong(bool isOn, Color color, float rimIntensity, float rimFresnel)
    {
        var parameters = VectorParameter("_RimBingDongColor", color.ToVector());
        parameters[typeof(float)] = new List<MaterialParam<float>> { new("_RimBingDongIntensity", rimIntensity), new("_RimBingDongFresnel", rimFresnel) };
        Switch(PostEffectType.Rim, isOn, parameters);
    }

    public void SetIsMultiColor(bool isOn, Color color) => Switch(PostEffectType.MultiColor, isOn, VectorParameter("_PostEffectParam", color.ToVector()));

    public void SetIsSpecialGray(bool isOn, Vector4 postEffectParam) =>
        Switch(PostEffectType.SpecialGray, isOn, VectorParameter("_PostEffectParam", postEffectParam));

    public void SetIsRuntimeAdditionalLights(bool isOn) => Switch(PostEffectType.RuntimeAdditionalLights, isOn);

    protected override void OnEnable() => RefreshPostEffect();

    protected override void OnDisable() => effects.Release();

    // What scripts take away from here may be in use elsewhere before this frame is drawn.
    protected override void OnLateFrame()
    {
        if (!renderers.All.AsSpan().SequenceEqual(shownOn))
            RefreshPostEffect();
    }

    private static Dictionary<Type, IList> VectorParameter(string name, Vector4 value) =>
        new() { [typeof(Vector4)] = new List<MaterialParam<Vector4>> { new(name, value) } };

    private void Switch(PostEffectType type, bool isOn, Dictionary<Type, IList>? parameters = null)
    {
        if (isOn)
            AddPostEffect(type, parameters);
        else
            DelPostEffect(type);
    }

    private PostEffectInfo? Find(PostEffectType type) => postEffectInfos.Find(info => info.postEffectType == type);
}
