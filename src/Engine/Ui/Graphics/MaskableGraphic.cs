using System.Numerics;

namespace Engine;

/// <summary>A graphic that masks can hide in part.</summary>
[ScriptType("Engine.UI.MaskableGraphic")]
public abstract class MaskableGraphic : Graphic, IMaterialModifier
{
    private Material? stencilMaterial;
    [OutlivesUse] private RectMask? clipMask;

    /// <summary>Whether masks act on this graphic.</summary>
    [Saved("maskable"), ScriptMember]
    public bool Maskable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            RecalculateMasking();
            RecalculateClipping();
        }
    } = true;

    /// <summary>Raised when a rectangular mask culls (true) or reveals (false) the graphic. Null until a listener assigns it.</summary>
    public WidgetEvent<bool>? CullStateChanged { get; set; }

    bool IMaterialModifier.IsStencilStep => true;

    /// <summary>Returns a variant of the material that tests the stencil of the enclosing masks. The operation is idempotent.</summary>
    [ScriptMember]
    public virtual Material? ModifyMaterial(Material? material)
    {
        if (material == null)
            return material;
        // A mask on this object sets up the stencil test against the enclosing masks itself.
        var level = Maskable && GetComponent<Mask>() is not { IsMasking: true } ? Mask.CountAbove(Transform) : 0;
        var visible = (1 << level) - 1;
        var next = level == 0 ? null : StencilMaterials.Take(material, visible, StencilOperation.Keep, Comparison.Equal, 15, visible, 0);
        StencilMaterials.Release(stencilMaterial);
        stencilMaterial = next;
        return next.OrNull() ?? material;
    }

    /// <summary>Called when an enclosing stencil mask was enabled or disabled.</summary>
    [ScriptMember]
    public virtual void RecalculateMasking() => MarkMaterialDirty();

    /// <summary>Finds the enclosing rectangular mask again, after one was enabled or disabled.</summary>
    [ScriptMember]
    public virtual void RecalculateClipping()
    {
        var next = IsRunning ? FindMask() : null;
        if (!ReferenceEquals(next, clipMask))
        {
            clipMask.OrNull()?.RemoveClippable(this);
            clipMask = next;
            next.OrNull()?.AddClippable(this);
        }
        if (next != null)
            return;
        SetClipRect(default, false);
        Cull(default, false);
    }

    /// <summary>Culls the graphic while it lies entirely outside the rectangle.</summary>
    [ScriptMember]
    public virtual void Cull(Rect clipRect, bool validRect)
    {
        var isHidden = validRect && !clipRect.Overlaps(CanvasSpace.RectIn(Canvas.ClipSpaceOf(Transform), RectTransform));
        if (CanvasItem.IsCulled == isHidden)
            return;
        CanvasItem.IsCulled = isHidden;
        CullStateChanged?.Invoke(isHidden);
    }

    /// <param name="clipRect">The visible area in the space of the nearest canvas scaler. It may be empty.</param>
    /// <param name="validRect">False turns clipping off.</param>
    [ScriptMember]
    public virtual void SetClipRect(Rect clipRect, bool validRect) =>
        CanvasItem.SetClip(validRect ? clipRect : null, validRect ? clipMask.OrNull()?.Region : null);

    /// <summary>Sets the width of the edges over which the content fades.</summary>
    [ScriptMember]
    public virtual void SetClipSoftness(Vector2 clipSoftness) => CanvasItem.ClipSoftness = clipSoftness;

    /// <summary>The rectangular mask that clips the graphic. An ordered canvas is clipped with all that is in it.</summary>
    protected virtual RectMask? FindMask() =>
        Maskable ? RectMask.FindAbove(Transform) : Canvas.OrNull()?.MaskedCanvas is { } canvas ? RectMask.FindAbove(canvas.Transform) : null;

    protected override void OnEnable()
    {
        base.OnEnable();
        RecalculateClipping();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        RecalculateClipping();
        StencilMaterials.Release(stencilMaterial);
        stencilMaterial = null;
    }

    protected override void OnParentChanged()
    {
        base.OnParentChanged();
        RefreshMasks();
    }

    protected override void OnCanvasChanged()
    {
        base.OnCanvasChanged();
        RefreshMasks();
    }

    private protected override void OnMoved()
    {
        base.OnMoved();
        if (!ReferenceEquals(clipMask, null))
            clipMask.MarkChanged();
    }

    private void RefreshMasks()
    {
        if (!IsRunning)
            return;
        RecalculateMasking();
        RecalculateClipping();
    }
}
