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

    /// <summary>What it was made with. All else may belong to a pool.</summary>
    private Renderer[] ownRenderers = [];

    private bool ignoresTimeScale;
    private bool isCulled;

    public override void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder) =>
        incOrder = EmbeddedRenderer.AssignOrders(Contents, order, maxOrder, orderOffset);

    protected override void OnCreate()
    {
        base.OnCreate();
        Group.Join();
        FollowRenderers();
        ownRenderers = [.. Contents.Select(static item => item.Renderer)];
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
        Release(item => !ownRenderers.Contains(item.Renderer));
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
        var ignores = IsIgnoreTimeScale && MathF.Abs(Time.Scale) < FrozenTimeScale;
        // While the game is paused, new systems may join the effect.
        if (ignores || ignoresTimeScale)
            ParticleSystem.SetIgnoresTimeScale(GameObject, ignores);
        ignoresTimeScale = ignores;
    }

    private protected override EmbeddedRenderer Embed(Renderer renderer)
    {
        // An effect in a model keeps its own place in the order, whichever of them comes first.
        var item = new EmbeddedRenderer(renderer, Write, orderRank: 1);
        item.SetLayer(GameLayers.UIEffect1);
        item.Hide(isCulled);
        return item;
    }

    private void CullChanged(bool cull)
    {
        isCulled = cull;
        foreach (var item in Contents)
            item.Hide(cull);
    }
}
