/*
 * Resizes its own rectangle to the minimum or preferred size that LayoutSize reports, with a
 * separate mode for each axis. LayoutPass calls the two placement methods once that axis's inputs
 * are calculated, so the sizes read here are current.
 */
namespace Engine;

[ScriptType("Engine.UI.SizeFit")]
public enum SizeFit { Unconstrained = 0, Min = 1, Preferred = 2 }

/// <summary>Gives its own rectangle the size that the layout elements on it ask for.</summary>
[ScriptType("Engine.UI.ContentSizeFitter")]
public class ContentSizeFitter : UiBehaviour, ILayoutController
{
    [Saved("horizontalFit"), ScriptMember]
    public SizeFit HorizontalFit { get; set => SetLayout(ref field, value); }

    [Saved("verticalFit"), ScriptMember]
    public SizeFit VerticalFit { get; set => SetLayout(ref field, value); }

    public void PlaceHorizontally() => Fit(0, HorizontalFit);

    public void PlaceVertically() => Fit(1, VerticalFit);

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnDisable() => LayoutPass.Mark(RectTransform);

    /// <summary>
    /// A resize that the running rebuild makes on a rectangle it has visited marks nothing, or
    /// fitting would dirty its own layout again.
    /// </summary>
    protected override void OnRectChanged() => LayoutPass.MarkResized(RectTransform);

    private void Fit(int axis, SizeFit fit)
    {
        if (fit != SizeFit.Unconstrained)
            RectTransform.SetSize(axis, fit == SizeFit.Min ? LayoutSize.Min(RectTransform, axis) : LayoutSize.Preferred(RectTransform, axis));
    }
}
