using System.Numerics;

/// <summary>
/// Extends the stencil mask above a graphic to renderers. They draw after the mask's canvas, so a <see cref="ClearMaskGraphic"/>
/// with a later sorting order clears the stencil buffer in place of the mask.
/// </summary>
internal sealed class StencilMaskLink(Graphic owner)
{
    private Mask? mask;
    private ClearMaskGraphic? clearMaskGraphic;

    /// <summary>Whether the mask clears the stencil buffer itself again, as it does after each rebuild of its material.</summary>
    public bool NeedsTakeOver => MaskGraphic is { } graphic && graphic.CanvasItem.PopMaterial != null;

    private Graphic? MaskGraphic => mask != null ? mask.Graphic.OrNull() : null;

    /// <summary>Joins the nearest mask, if there is one.</summary>
    public void TryAddClearMaskGraphic()
    {
        TryRemoveClearMaskGraphic();
        if (!owner.IsActiveAndEnabled || owner.GetComponentInParent<Mask>() is not { IsActiveAndEnabled: true } found)
            return;
        mask = found;
        var existing = found.GetComponentsInChildren<ClearMaskGraphic>(includeInactive: true);
        clearMaskGraphic = Array.Find(existing, graphic => graphic.GetComponentInParent<Mask>(includeInactive: true) == found).OrNull() ?? CreateClearMask(found);
        clearMaskGraphic.Users++;
        if (!clearMaskGraphic.IsGenerated)
            return;
        // It must be ordered after everything inside the mask, also what has arrived since it was made.
        clearMaskGraphic.Transform.SiblingIndex = clearMaskGraphic.Transform.Parent!.ChildCount - 1;
        clearMaskGraphic.GameObject.GetOrAddComponent<UIOverrideOrder>().ResetRootCanvas();
    }

    public void TryRemoveClearMaskGraphic()
    {
        if (clearMaskGraphic != null && --clearMaskGraphic.Users == 0)
        {
            if (clearMaskGraphic.IsGenerated)
                EngineObject.Destroy(clearMaskGraphic.GameObject);
            MaskGraphic.OrNull()?.MarkMaterialDirty();
        }
        mask = null;
        clearMaskGraphic = null;
    }

    /// <summary>Stops the mask from clearing the stencil buffer, and returns the stencil state inside it; null outside a mask.</summary>
    public int[]? TakeOver()
    {
        if (MaskGraphic is not { } graphic || owner.CurrentMaterial is not { IsDestroyed: false } material)
            return null;
        graphic.CanvasItem.PopMaterial = null;
        var values = StencilValues.Read(material);
        // The masks around this one may have cleared their bits when the renderers draw. It lies inside them, so its own bit, the highest, is enough.
        values[StencilValues.ReadMask] &= ~(values[StencilValues.Reference] >> 1);
        // The owner doesn't tell which bit the mask writes: it may lie in an ordered canvas, which the mask doesn't hide.
        if (graphic.CurrentMaterial is { IsDestroyed: false } drawn && StencilValues.Read(drawn)[StencilValues.Reference] is > 0 and var bits)
            clearMaskGraphic.OrNull()?.Bits = bits & ~(bits >> 1);
        return values;
    }

    private static ClearMaskGraphic CreateClearMask(Mask mask)
    {
        var clearMask = new GameObject("ClearMask", typeof(RectTransform)) { Layer = mask.GameObject.Layer };
        var rect = (RectTransform)clearMask.Transform;
        rect.SetParent(mask.Transform, keepWorldTransform: false);
        rect.AnchorMin = rect.SizeDelta = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        var graphic = clearMask.AddComponent<ClearMaskGraphic>();
        graphic.IsGenerated = true;
        return graphic;
    }
}
