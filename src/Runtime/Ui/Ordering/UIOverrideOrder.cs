/// <summary>A nested canvas that is ordered by its group, so that its graphics draw above the models and effects before it.</summary>
[ScriptType]
[Requires(typeof(Canvas)), Requires(typeof(GraphicRaycaster))]
public sealed class UIOverrideOrder : Behaviour, IOverrideOrder
{
    private readonly OrderGroupLink group;

    /// <summary>Whether rectangular masks above also clip the nested canvas.</summary>
    [Saved] internal bool isSupportClip;

    public UIOverrideOrder() => group = new OrderGroupLink(this);

    [ScriptMember]
    public GameObject? GetTarget() => IsDestroyed ? null : GameObject;

    [ScriptMember]
    public void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder)
    {
        incOrder = 0;
        if (GetComponent<Canvas>() is not { } canvas)
            return;
        Canvas.OverrideSortingState.Drive(canvas, true);
        Canvas.SortingOrderState.Drive(canvas, Math.Min(maxOrder, order));
        incOrder = 1;
    }

    [ScriptMember]
    public void ResetRootCanvas() => group.Join();

    /// <summary>Clips all graphics on its object and below it, until a mask reports another rectangle.</summary>
    public void SetClipRect(Rect clipRect, bool validRect)
    {
        if (!isSupportClip)
            return;
        var graphics = Brennik.ListPool<MaskableGraphic>.Get();
        GameObject.GetComponentsInChildren(graphics, includeInactive: false);
        foreach (var graphic in graphics)
            graphic.SetClipRect(clipRect, validRect);
        Brennik.ListPool<MaskableGraphic>.Release(graphics);
    }

    protected override void OnStart() => group.Join();

    protected override void OnEnable()
    {
        group.MarkShown();
        GetComponent<Canvas>().OrNull()?.StaysInMasks = isSupportClip;
    }

    protected override void OnDisable() => GetComponent<Canvas>().OrNull()?.StaysInMasks = false;

    protected override void OnDestroy() => group.Leave();

    protected override void OnParentChanged() => group.Join();
}
