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

    public virtual void PlaceHorizontally()
    {
        var rect = RectTransform;
        if (AspectMode == AspectMode.HeightControlsWidth)
            rect.SetSize(0, rect.Rect.Height * AspectRatio);
        else if (AspectMode is AspectMode.FitInParent or AspectMode.EnvelopeParent && rect.Parent is RectTransform parent)
            FollowParent(rect, parent.Rect.Size);
    }

    public virtual void PlaceVertically()
    {
        if (AspectMode == AspectMode.WidthControlsHeight)
            RectTransform.SetSize(1, RectTransform.Rect.Width / AspectRatio);
    }

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnRectChanged() => LayoutPass.MarkResized(RectTransform);

    private void FollowParent(RectTransform rect, Vector2 parentSize)
    {
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.AnchoredPosition = Vector2.Zero;
        var isParentWider = parentSize.X > parentSize.Y * AspectRatio;
        var fitsHeight = isParentWider == (AspectMode == AspectMode.FitInParent);
        rect.SetSize(0, fitsHeight ? parentSize.Y * AspectRatio : parentSize.X);
        rect.SetSize(1, fitsHeight ? parentSize.Y : parentSize.X / AspectRatio);
    }
}
