using System.Numerics;

namespace Engine;

[ScriptType("Engine.UI.AspectMode")]
public enum AspectMode
{
    None = 0,
    WidthControlsHeight = 1,
    HeightControlsWidth = 2,

    /// <summary>The largest size that fits inside the parent.</summary>
    FitInParent = 3,

    /// <summary>The smallest size that covers the whole parent.</summary>
    EnvelopeParent = 4,
}

/// <summary>Keeps its rectangle at a fixed aspect ratio.</summary>
[ScriptType("Engine.UI.AspectRatioFitter")]
public class AspectRatioFitter : UiBehaviour, ILayoutController
{
    [Saved("aspectMode"), ScriptMember]
    public AspectMode AspectMode { get; set => SetLayout(ref field, value); }

    /// <summary>Width divided by height.</summary>
    [Saved("aspectRatio"), ScriptMember]
    public float AspectRatio { get; set => SetLayout(ref field, float.IsFinite(value) ? Math.Clamp(value, 0.001f, 1000f) : 1f); } = 1f;

    /// <summary>Whether a layout group places it: those anchor their children at the top.</summary>
    private bool IsPlacedByGroup => RectTransform.AnchorMin.Y > 0f;

    public virtual void PlaceHorizontally()
    {
        if (AspectMode == AspectMode.HeightControlsWidth)
            FollowHeight();
        else if (AspectMode is AspectMode.FitInParent or AspectMode.EnvelopeParent)
            FollowParent();
    }

    // Groups set heights after widths, so the width may have followed an old height.
    public virtual void PlaceVertically()
    {
        if (AspectMode == AspectMode.WidthControlsHeight)
            RectTransform.SetSize(1, RectTransform.Rect.Width / AspectRatio);
        else if (AspectMode == AspectMode.HeightControlsWidth && FollowHeight())
            LayoutPass.Repeat();
        else if (AspectMode is AspectMode.FitInParent or AspectMode.EnvelopeParent && !IsPlacedByGroup)
            FollowParent();
    }

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnRectChanged() => LayoutPass.MarkResized(RectTransform);

    /// <returns>Whether that has changed the width.</returns>
    private bool FollowHeight()
    {
        var width = RectTransform.Rect.Height * AspectRatio;
        var isNew = MathF.Abs(RectTransform.Rect.Width - width) > 0.01f;
        RectTransform.SetSize(0, width);
        return isNew;
    }

    private void FollowParent()
    {
        var rect = RectTransform;
        if (rect.Parent is not RectTransform parent)
            return;
        var parentSize = parent.Rect.Size;
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.AnchoredPosition = Vector2.Zero;
        var isParentWider = parentSize.X > parentSize.Y * AspectRatio;
        var fitsHeight = isParentWider == (AspectMode == AspectMode.FitInParent);
        rect.SetSize(0, fitsHeight ? parentSize.Y * AspectRatio : parentSize.X);
        rect.SetSize(1, fitsHeight ? parentSize.Y : parentSize.X / AspectRatio);
    }
}
