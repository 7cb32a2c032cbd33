using System.Numerics;

/// <summary>A nested canvas that is ordered by its group, so that its graphics draw above the models and effects before it.</summary>
[ScriptType]
[Requires(typeof(Canvas)), Requires(typeof(GraphicRaycaster))]
public sealed class UIOverrideOrder : Behaviour, IOverrideOrder, IClippable, IClipRelay
{
    private readonly OrderGroupLink group;
    private readonly RectMaskLink rectMask;

    /// <summary>Carries the rectangular mask above into the nested canvas.</summary>
    [Saved] internal bool isSupportClip;

    private Rect? clip;

    public UIOverrideOrder()
    {
        group = new OrderGroupLink(this);
        rectMask = new RectMaskLink(this);
    }

    Rect? IClipRelay.RelayedClip => clip;

    RectMask? IClipRelay.RelayedMask => rectMask.Mask;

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

    public void SetClipRect(Rect clipRect, bool validRect)
    {
        if (!isSupportClip)
            return;
        clip = validRect ? clipRect : null;
        var graphics = Brennik.ListPool<MaskableGraphic>.Get();
        GameObject.GetComponentsInChildren(graphics, includeInactive: !validRect);
        foreach (var graphic in graphics)
            graphic.SetClipRect(clipRect, validRect);
        Brennik.ListPool<MaskableGraphic>.Release(graphics);
    }

    void IClippable.RecalculateClipping()
    {
    }

    void IClippable.Cull(Rect clipRect, bool validRect)
    {
    }

    void IClippable.SetClipSoftness(Vector2 softness)
    {
    }

    protected override void OnStart() => group.Join();

    protected override void OnEnable()
    {
        group.MarkShown();
        TryAddClip();
    }

    protected override void OnDisable() => rectMask.Unregister();

    protected override void OnDestroy() => group.Leave();

    protected override void OnParentChanged()
    {
        group.Join();
        TryAddClip();
    }

    private void TryAddClip()
    {
        if (isSupportClip && IsActiveAndEnabled)
            rectMask.Register();
    }
}
