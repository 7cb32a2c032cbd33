using System.Numerics;

namespace Engine;

/// <summary>A stencil mask: descendants are visible only where its own graphic draws. Masks nest up to eight deep.</summary>
[ScriptType("Engine.UI.Mask")]
public sealed class Mask : UiBehaviour, IMaterialModifier, IRaycastFilter
{
    private const int MaxDepth = 8;

    private Material? ownMaterial;
    private Material? popMaterial;

    /// <summary>Whether the mask's own graphic is visible.</summary>
    [Saved("showMaskGraphic"), ScriptMember]
    public bool ShowMaskGraphic
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsRunning)
                MarkGraphicDirty();
        }
    } = true;

    [ScriptMember]
    public Graphic? Graphic => field != null ? field : field = GetComponent<Graphic>();

    /// <summary>Whether both the mask and its graphic are enabled.</summary>
    internal bool IsMasking => IsActiveAndEnabled && Graphic is { } graphic && graphic != null && graphic.IsActiveAndEnabled;

    /// <summary>The stencil depth of an object. Masks don't affect nested canvases that override sorting.</summary>
    internal static int CountAbove(Transform transform)
    {
        var count = 0;
        for (var at = transform; at != null; at = at.Parent)
        {
            if (!ReferenceEquals(at, transform) && at.GameObject.GetComponent<Mask>() is { IsMasking: true })
                count++;
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true, IsSortingRoot: true })
                break;
        }
        return Math.Min(count, MaxDepth);
    }

    bool IMaterialModifier.IsStencilStep => true;

    public Material? ModifyMaterial(Material? material)
    {
        if (!IsMasking || material == null)
            return material;
        var level = CountAbove(Transform);
        if (level == MaxDepth)
        {
            Log.Warning($"Masks can't be nested more than {MaxDepth} deep.", this);
            return material;
        }
        var own = 1 << level;
        var outer = own - 1;
        var colors = ShowMaskGraphic ? 15 : 0;
        Replace(ref ownMaterial, level == 0
            ? StencilMaterials.Take(material, 1, StencilOperation.Replace, Comparison.Always, colors)
            : StencilMaterials.Take(material, outer | own, StencilOperation.Replace, Comparison.Equal, colors, outer, outer | own));
        // The bits of the masks inside stay as they are, since renderers that draw after the canvas may still need them.
        Replace(ref popMaterial, StencilMaterials.Take(material, outer, StencilOperation.Replace, Comparison.Equal, 0, outer, outer | own));
        Graphic!.CanvasItem.PopMaterial = popMaterial;
        return ownMaterial;
    }

    public bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera) =>
        !IsActiveAndEnabled || RectTransform.ContainsScreenPoint(screenPoint, eventCamera);

    protected override void OnEnable()
    {
        // The draw that restores the stencil needs a place in the draw order.
        Canvas.FindAbove(Transform).OrNull()?.MarkOrderChanged();
        MarkGraphicDirty();
        NotifyMaskedGraphics();
    }

    protected override void OnDisable()
    {
        Replace(ref ownMaterial, null);
        Replace(ref popMaterial, null);
        if (Graphic is { IsDestroyed: false } graphic)
            graphic.CanvasItem.PopMaterial = null;
        MarkGraphicDirty();
        NotifyMaskedGraphics();
    }

    private void MarkGraphicDirty()
    {
        if (Graphic is { IsDestroyed: false } graphic)
            graphic.MarkMaterialDirty();
    }

    /// <summary>Has the graphics below count their masks again, after this mask or its graphic was enabled or disabled.</summary>
    internal void NotifyMaskedGraphics() => Broadcast(Transform, static behaviour =>
    {
        if (behaviour is MaskableGraphic graphic)
            graphic.RecalculateMasking();
    });

    private static void Replace(ref Material? held, Material? next)
    {
        StencilMaterials.Release(held);
        held = next;
    }
}
