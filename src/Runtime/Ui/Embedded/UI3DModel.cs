using System.Numerics;
using Brennik;

/// <summary>An invisible graphic that shows the 3D models below it between the graphics of a canvas.</summary>
[ScriptType]
public sealed partial class UI3DModel : MaskableGraphic, IOverrideOrder
{
    private const string ClearDepthObject = "UIClearZDepth";

    /// <summary>Added to the rank of particle renderers, which draw after all meshes.</summary>
    private const int ParticleRank = 60000;

    private readonly OrderGroupLink group;
    private readonly RectMaskLink rectMask;
    private readonly StencilMaskLink stencilMask;

    [Saved] private bool isSupportMask;

    private bool isSupportClip;
    private Rect? reportedClip;
    private Vector4 curClipRect;
    private int[]? maskStencilValues;

    public UI3DModel()
    {
        group = new OrderGroupLink(this);
        rectMask = new RectMaskLink(this);
        stencilMask = new StencilMaskLink(this);
    }

    [ScriptMember]
    public GameObject? GetTarget() => IsDestroyed ? null : GameObject;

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

    /// <summary>Whether the nearest stencil mask hides the models.</summary>
    [ScriptMember]
    public void SetIsSupportMask(bool isSupportMask)
    {
        if (this.isSupportMask == isSupportMask)
            return;
        this.isSupportMask = isSupportMask;
        RejoinStencilMask();
    }

    [ScriptMember]
    public void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder)
    {
        incOrder = 0;
        if (renderOrignalOrderDic.Count == 0)
            return;
        var items = ListPool<RendererItem>.Get();
        foreach (var (renderer, recorded) in renderOrignalOrderDic)
        {
            if (renderer != null)
                items.Add(new RendererItem(renderer, recorded + (renderer.GetComponent<ParticleSystem>() != null ? ParticleRank : 0)));
        }
        RendererItem.Sort(items);
        incOrder = RendererItem.AssignOrders(items, order, maxOrder);
        ListPool<RendererItem>.Release(items);
        RefreshClearZDepthOrder();
    }

    /// <summary>Turns clipping off until the mask reports its next rectangle.</summary>
    [ScriptMember]
    public void InitiativeSetClipRect() => SetClipRect(default, false);

    public override void SetClipRect(Rect clipRect, bool validRect)
    {
        base.SetClipRect(clipRect, validRect);
        reportedClip = validRect && isSupportClip ? clipRect : null;
        RefreshClipRect();
    }

    public override void GraphicUpdateComplete()
    {
        if (!isSupportMask || stencilMask.TakeOver() is not { } values)
            return;
        maskStencilValues = values;
        RefreshAllMaterials();
    }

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

    protected override void PopulateMesh(UiMeshBuilder mesh) => mesh.Clear();

    protected override void OnCreate()
    {
        base.OnCreate();
        RaycastTarget = false;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Clear();
        animatorCullModeDic.Clear();
        group.Join();
        TakeIn(GameObject);
        TryAddClip();
        RejoinStencilMask();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Clear();
        rectMask.Unregister();
        RejoinStencilMask();
    }

    protected override void OnParentChanged()
    {
        base.OnParentChanged();
        if (!IsActiveAndEnabled)
            return;
        group.Join();
        rectMask.Unregister();
        TryAddClip();
        RejoinStencilMask();
    }

    protected override void OnFrame() => WatchAttachPoints();

    protected override void OnLateFrame()
    {
        // The mask reports in canvas units, so it says nothing when only the screen's size changes.
        RefreshClipRect();
        if (stencilMask.NeedsTakeOver)
            MarkMaterialDirty();
    }

    private void TryAddClip()
    {
        if (isSupportClip && IsActiveAndEnabled)
            rectMask.Register();
    }

    private void RefreshClipRect()
    {
        var rect = group.ToScreen(reportedClip);
        if (ScreenClip.AreEqual(rect, curClipRect))
            return;
        curClipRect = rect;
        RefreshAllMaterials();
    }

    private void RejoinStencilMask()
    {
        foreach (var renderer in renderOrignalOrderDic.Keys)
            RevertStencil(renderer);
        maskStencilValues = null;
        stencilMask.Detach();
        if (isSupportMask)
            stencilMask.Attach();
        MarkMaterialDirty();
    }

    /// <summary>Moves the canvas that clears the depth buffer, if the group has one, above every model of the group.</summary>
    private void RefreshClearZDepthOrder()
    {
        if (group.Canvas == null || group.Canvas.Transform.Find(ClearDepthObject) is not { } clearDepth)
            return;
        clearDepth.GameObject.SetActive(true);
        if (clearDepth.GetComponent<Canvas>() is not { } canvas)
            return;
        canvas.OverrideSorting = true;
        canvas.SortingOrder = group.Canvas.SortingOrder + OverrideOrderGroupMgr.Instance.GroupCanvasOrderInterval - 1;
    }
}
