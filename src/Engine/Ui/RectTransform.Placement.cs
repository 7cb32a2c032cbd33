using System.Numerics;

namespace Engine;

// A layout or a list lends a rectangle anchors and a pivot, and a length where it wants another one. In the next place the original's stand
// there again. All that wasn't lent stays as scripts have set it.
public partial class RectTransform
{
    /// <summary>1 for a lent length and 0 for one of its own; null while nothing is lent.</summary>
    private Vector2? lent;

    /// <summary>Lets a layout set both anchors and the length along one axis (0 x, 1 y).</summary>
    public void Place(int axis, float anchor, float length)
    {
        lent ??= Vector2.Zero;
        if (sizeDelta[axis] != length)
            lent = lent.Value.WithElement(axis, 1f);
        AnchorMin = anchorMin.WithElement(axis, anchor);
        AnchorMax = anchorMax.WithElement(axis, anchor);
        SizeDelta = sizeDelta.WithElement(axis, length);
    }

    /// <summary>Takes another's place between the anchors.</summary>
    public override void TakePlaceOf(Transform original)
    {
        base.TakePlaceOf(original);
        if (original is not RectTransform rect)
            return;
        if (lent is { } lengths)
            (AnchorMin, AnchorMax, Pivot, SizeDelta) = (rect.anchorMin, rect.anchorMax, rect.pivot, Vector2.Lerp(sizeDelta, rect.sizeDelta, lengths));
        lent = null;
        AnchoredPosition = rect.anchoredPosition;
    }
}
