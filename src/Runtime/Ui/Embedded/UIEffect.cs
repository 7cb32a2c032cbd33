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

    /// <summary>The renderers that the effect had on creation, by their authored order.</summary>
    private readonly List<RendererItem> sortOrderList = [];

    private bool ignoresTimeScale;

    public override void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder) =>
        incOrder = RendererItem.AssignOrders(sortOrderList, order, maxOrder, orderOffset);

    protected override void OnCreate()
    {
        base.OnCreate();
        Group.Join();
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            renderer.GameObject.Layer = GameLayers.UIEffect1;
            sortOrderList.Add(new RendererItem(renderer, renderer.SortingOrder));
        }
        RendererItem.Sort(sortOrderList);
        (CullStateChanged ??= new WidgetEvent<bool>()).Add(CullChanged);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Group.MarkShown();
        UpdateAlpha();
        TrySetZTestOff();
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

    private void CullChanged(bool cull)
    {
        foreach (var (renderer, _) in sortOrderList)
            renderer.OrNull()?.Enabled = !cull;
    }
}
