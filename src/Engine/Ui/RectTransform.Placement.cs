using System.Numerics;

namespace Engine;

// Layouts and lists place their children by anchors and lengths of their own. Those belong to the place, unlike what a script sets.
public partial class RectTransform
{
    private bool isPlaced;

    /// <summary>Whether a layout has changed the length, one bit for each axis.</summary>
    private int placedLengths;

    /// <summary>Lets a layout set both anchors and the length along one axis (0 x, 1 y).</summary>
    public void Place(int axis, float anchor, float length)
    {
        isPlaced = true;
        placedLengths |= sizeDelta[axis] == length ? 0 : 1 << axis;
        AnchorMin = anchorMin.WithElement(axis, anchor);
        AnchorMax = anchorMax.WithElement(axis, anchor);
        SizeDelta = sizeDelta.WithElement(axis, length);
    }

    /// <summary>Takes another's place between the anchors. Anchors and lengths that a layout has set are the other's again.</summary>
    public override void TakePlaceOf(Transform original)
    {
        base.TakePlaceOf(original);
        if (original is not RectTransform rect)
            return;
        if (isPlaced)
            (AnchorMin, AnchorMax, Pivot) = (rect.anchorMin, rect.anchorMax, rect.pivot);
        for (var axis = 0; axis < 2; axis++)
        {
            if ((placedLengths >> axis & 1) != 0)
                SizeDelta = sizeDelta.WithElement(axis, rect.sizeDelta[axis]);
        }
        (isPlaced, placedLengths) = (false, 0);
        AnchoredPosition = rect.anchoredPosition;
    }
}
