/// <summary>An invisible graphic that shows the particles, meshes and trails below it between the graphics of a canvas.</summary>
[ScriptType]
public sealed partial class UIEffect : EmbeddedGraphic
{
    private const float FrozenTimeScale = 1e-6f;

    /// <summary>Keeps the particles moving while the time scale is zero.</summary>
    [ScriptMember] public bool IsIgnoreTimeScale;

    /// <summary>Draws without the depth test, from the next time that the effect is enabled.</summary>
    [ScriptMember] public bool isOffZTest;

    /// <summary>Added to the sorting order of every renderer.</summary>
    [ScriptMember] public int orderOffset;

    private readonly Descendants<Renderer> below;
    private Renderer[] takenIn = [];
    private bool ignoresTimeScale;
    private bool isCulled;

    public UIEffect() => below = new Descendants<Renderer>(this);

    public override void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder) =>
        incOrder = EmbeddedRenderer.AssignOrders(Contents, order, maxOrder, orderOffset);

    protected override void OnCreate()
    {
        base.OnCreate();
        Group.Join();
        TakeInRenderers();
        (CullStateChanged ??= new WidgetEvent<bool>()).Add(CullChanged);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Group.MarkShown();
        UpdateAlpha();
        ignoresDepth = isOffZTest;
        ResumeClipMaskState();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ResumeClipMaskState();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var item in Contents)
            item.Release();
        Group.Leave();
    }

    protected override void OnParentChanged()
    {
        Group.Join();
        base.OnParentChanged();
        UpdateAlpha();
        ResumeClipMaskState();
    }

    protected override void OnCanvasGroupChanged()
    {
        base.OnCanvasGroupChanged();
        UpdateAlpha();
    }

    protected override void OnFrame()
    {
        if (!ReferenceEquals(takenIn, below.All))
        {
            TakeInRenderers();
            Group.MarkDirty();
            TakeMaterials();
        }
        var ignores = IsIgnoreTimeScale && MathF.Abs(Time.Scale) < FrozenTimeScale;
        // While the game is paused, new systems may join the effect.
        if (ignores || ignoresTimeScale)
            ParticleSystem.SetIgnoresTimeScale(GameObject, ignores);
        ignoresTimeScale = ignores;
    }

    /// <summary>Takes in what lies below the effect, also parts that were loaded or attached later.</summary>
    private void TakeInRenderers()
    {
        takenIn = below.All;
        Contents.RemoveAll(static item => item.Renderer == null);
        foreach (var renderer in takenIn)
        {
            if (Contents.Exists(item => item.Renderer == renderer))
                continue;
            var added = new EmbeddedRenderer(renderer, Write);
            added.SetLayer(GameLayers.UIEffect1);
            added.Hide(isCulled);
            Contents.Add(added);
        }
        EmbeddedRenderer.SortByRank(Contents);
    }

    private void CullChanged(bool cull)
    {
        isCulled = cull;
        foreach (var item in Contents)
            item.Hide(cull);
    }
}
