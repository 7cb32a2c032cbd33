using System.Numerics;
using Brennik;

/// <summary>The base of invisible graphics that tie the renderers below them into a canvas's draw order, clipping and stencil masks.</summary>
public abstract class EmbeddedGraphic : MaskableGraphic, IOverrideOrder
{
    [Saved] private bool isSupportMask;

    private readonly StencilMaskLink stencilMask;
    private Rect? reportedClip;

    private protected EmbeddedGraphic()
    {
        Group = new OrderGroupLink(this);
        stencilMask = new StencilMaskLink(this);
    }

    private protected OrderGroupLink Group { get; }

    /// <summary>The clip rectangle of the renderers' materials; see <see cref="ScreenClip"/>.</summary>
    private protected Vector4 ScreenClipRect { get; set; }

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
        if (stencilMask.TakeOver() is { } values)
            ApplyStencil(values);
    }

    protected override void PopulateMesh(UiMeshBuilder mesh) => mesh.Clear();

    protected override void OnCreate()
    {
        base.OnCreate();
        RaycastTarget = false;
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
    }

    /// <summary>Writes <see cref="ScreenClipRect"/> to the materials.</summary>
    private protected abstract void ApplyClipRect();

    /// <summary>Writes the stencil state inside the mask to the materials.</summary>
    private protected abstract void ApplyStencil(int[] values);

    /// <summary>Undoes <see cref="ApplyStencil"/>.</summary>
    private protected abstract void ClearStencil();

    /// <summary>Leaves the stencil mask, and joins the one that is above the graphic now.</summary>
    private protected void RejoinStencilMask()
    {
        ClearStencil();
        stencilMask.TryRemoveClearMaskGraphic();
        if (isSupportMask)
            stencilMask.TryAddClearMaskGraphic();
        MarkMaterialDirty();
    }

    private void RefreshClipRect()
    {
        var rect = Group.ToScreen(reportedClip);
        if (ScreenClip.AreEqual(rect, ScreenClipRect))
            return;
        ScreenClipRect = rect;
        ApplyClipRect();
    }
}
