/// <summary>The base of invisible graphics that tie the renderers below them into a canvas's draw order, clipping and stencil masks.</summary>
public abstract partial class EmbeddedGraphic : MaskableGraphic, IOverrideOrder
{
    [Saved] private bool isSupportMask;

    private readonly StencilMaskLink stencilMask;

    private protected EmbeddedGraphic()
    {
        Group = new OrderGroupLink(this);
        stencilMask = new StencilMaskLink(this);
        below = new Descendants<Renderer>(this);
    }

    private protected OrderGroupLink Group { get; }

    /// <summary>Whether the rectangles that a mask reports apply to the renderers.</summary>
    private protected abstract bool AcceptsClip { get; }

    /// <summary>The layer that the renderers, or most of them, are moved to.</summary>
    private protected abstract int ContentLayer { get; }

    [ScriptMember]
    public GameObject? GetTarget() => IsDestroyed ? null : GameObject;

    [ScriptMember]
    public abstract void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder);

    /// <summary>Whether the nearest stencil mask hides the renderers.</summary>
    [ScriptMember]
    public void SetIsSupportMask(bool isSupportMask)
    {
        if (this.isSupportMask == isSupportMask)
            return;
        this.isSupportMask = isSupportMask;
        RejoinStencilMask();
    }

    public override void SetClipRect(Rect clipRect, bool validRect)
    {
        base.SetClipRect(clipRect, validRect);
        reportedClip = validRect && AcceptsClip ? clipRect : null;
        RefreshClipRect();
    }

    public override void GraphicUpdateComplete()
    {
        if (stencilMask.TakeOver() is not { } values)
            return;
        maskStencil = values;
        WriteMaterials();
    }

    protected override void PopulateMesh(UiMeshBuilder mesh) => mesh.Clear();

    protected override void OnCreate()
    {
        base.OnCreate();
        RaycastTarget = false;
        graphicsVersion++;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The next time it shows everything that is below it then.
        seen = [];
    }

    protected override void OnStart()
    {
        if (Canvas is not { RootCanvas.Mode: not CanvasMode.World } canvas)
            return;
        var camera = canvas.ScreenCamera;
        if (camera == null || (camera.CullingMask & 1u << ContentLayer) == 0)
            Log.Warning($"What is below '{Name}' can't be seen, because its canvas has no camera that draws the layer '{Layers.NameOf(ContentLayer)}'.", this);
    }

    protected override void OnLateFrame()
    {
        // The mask reports in canvas units, so it says nothing when only the screen's size changes.
        RefreshClipRect();
        if (stencilMask.NeedsTakeOver)
            MarkMaterialDirty();
        FollowRenderers();
        if (seenGraphics != graphicsVersion)
            TakeMaterials();
    }

    protected override void OnParentChanged()
    {
        base.OnParentChanged();
        graphicsVersion++;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        graphicsVersion++;
    }

    /// <summary>Leaves the stencil mask, and joins the one that is above the graphic now.</summary>
    private protected void RejoinStencilMask()
    {
        if (maskStencil is not null)
        {
            maskStencil = null;
            RenewMaterials();
        }
        stencilMask.TryRemoveClearMaskGraphic();
        if (isSupportMask)
            stencilMask.TryAddClearMaskGraphic();
        MarkMaterialDirty();
    }
}
