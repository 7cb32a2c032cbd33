using System.Numerics;
using Brennik;

/// <summary>An invisible graphic that shows the 3D models below it between the graphics of a canvas.</summary>
[ScriptType]
public sealed partial class UI3DModel : EmbeddedGraphic
{
    private const string ClearDepthObject = "UIClearZDepth";

    /// <summary>Added to the rank of particle renderers, which draw after all meshes.</summary>
    private const int ParticleRank = 60000;

    private readonly RectMaskLink rectMask;

    private bool isSupportClip;
    private int[]? maskStencilValues;

    public UI3DModel() => rectMask = new RectMaskLink(this);

    private protected override bool AcceptsClip => isSupportClip;

    private protected override int ContentLayer => GameLayers.UI3D;

    /// <summary>Has no effect; scripts call it on every widget of a greyed panel.</summary>
    [ScriptMember]
    public void SetIsGrey(bool isGray)
    {
    }

    /// <summary>Whether the nearest rectangular mask clips the models.</summary>
    [ScriptMember]
    public void SetIsSupportClip(bool isSupportClip)
    {
        if (this.isSupportClip == isSupportClip)
            return;
        rectMask.Unregister();
        this.isSupportClip = isSupportClip;
        TryAddClip();
    }

    public override void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder)
    {
        incOrder = 0;
        if (renderers.Count == 0)
            return;
        var items = ListPool<EmbeddedRenderer>.Get();
        items.AddRange(renderers.Values);
        EmbeddedRenderer.SortByRank(items);
        incOrder = EmbeddedRenderer.AssignOrders(items, order, maxOrder);
        ListPool<EmbeddedRenderer>.Release(items);
        RefreshClearZDepthOrder();
    }

    /// <summary>Turns clipping off until the mask reports its next rectangle.</summary>
    [ScriptMember]
    public void InitiativeSetClipRect() => SetClipRect(default, false);

    // The models may reach beyond the graphic's rectangle, so it is never culled, and it registers with the mask by itself.
    public override void RecalculateClipping()
    {
    }

    public override void Cull(Rect clipRect, bool validRect)
    {
    }

    public override void SetClipSoftness(Vector2 clipSoftness)
    {
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Clear();
        Group.Join();
        TakeIn(GameObject);
        MaterialMgr.Instance.Replaced += OnMaterialsReplaced;
        TryAddClip();
        RejoinStencilMask();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        MaterialMgr.Instance.Replaced -= OnMaterialsReplaced;
        Clear();
        rectMask.Unregister();
        RejoinStencilMask();
    }

    protected override void OnParentChanged()
    {
        base.OnParentChanged();
        if (!IsActiveAndEnabled)
            return;
        Group.Join();
        rectMask.Unregister();
        TryAddClip();
        RejoinStencilMask();
    }

    protected override void OnFrame() => WatchAttachPoints();

    // A fade, a costume or another quality level gives an actor materials that would draw behind the panel.
    private void OnMaterialsReplaced(Renderer renderer)
    {
        if (renderers.ContainsKey(renderer))
            RefreshCloneMaterialsInRender(renderer);
    }

    private protected override void ApplyClipRect() => RefreshAllMaterials();

    private protected override void ApplyStencil(int[] values)
    {
        maskStencilValues = values;
        RefreshAllMaterials();
    }

    private protected override void ClearStencil()
    {
        foreach (var renderer in renderers.Keys)
            RevertStencil(renderer);
        maskStencilValues = null;
    }

    private void TryAddClip()
    {
        if (isSupportClip && IsActiveAndEnabled)
            rectMask.Register();
    }

    /// <summary>Moves the canvas that clears the depth buffer, if the group has one, above every model of the group.</summary>
    private void RefreshClearZDepthOrder()
    {
        if (Group.Canvas == null || Group.Canvas.Transform.Find(ClearDepthObject) is not { } clearDepth)
            return;
        clearDepth.GameObject.SetActive(true);
        if (clearDepth.GetComponent<Canvas>() is not { } canvas)
            return;
        canvas.OverrideSorting = true;
        canvas.SortingOrder = Group.Canvas.SortingOrder + OverrideOrderGroupMgr.Instance.GroupCanvasOrderInterval - 1;
    }
}
