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
        TakeInRenderers(areGuests: false);
        (CullStateChanged ??= new WidgetEvent<bool>()).Add(CullChanged);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        FollowRenderers();
        Group.MarkShown();
        UpdateAlpha();
        ignoresDepth = isOffZTest;
        ResumeClipMaskState();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // They may go back to their pool while nobody sees them.
        Release(static item => item.IsGuest);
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
        FollowRenderers();
        var ignores = IsIgnoreTimeScale && MathF.Abs(Time.Scale) < FrozenTimeScale;
        // While the game is paused, new systems may join the effect.
        if (ignores || ignoresTimeScale)
            ParticleSystem.SetIgnoresTimeScale(GameObject, ignores);
        ignoresTimeScale = ignores;
    }

    /// <summary>Takes in parts that were loaded or attached later, and lets those go that have left.</summary>
    private void FollowRenderers()
    {
        if (ReferenceEquals(takenIn, below.All))
            return;
        Release(item => item.Renderer == null || !item.Renderer.Transform.IsChildOf(Transform));
        TakeInRenderers(areGuests: true);
        Group.MarkDirty();
        TakeMaterials();
    }

    private void Release(Predicate<EmbeddedRenderer> isLeaving)
    {
        foreach (var item in Contents.FindAll(isLeaving))
        {
            item.Release();
            Contents.Remove(item);
            takenIn = [];
        }
    }

    private void TakeInRenderers(bool areGuests)
    {
        takenIn = below.All;
        foreach (var renderer in takenIn)
        {
            if (Contents.Exists(item => item.Renderer == renderer))
                continue;
            var added = new EmbeddedRenderer(renderer, Write) { IsGuest = areGuests };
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
