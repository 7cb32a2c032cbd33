using System.Numerics;

namespace Engine;

// Whether the pointer can hit the graphic.
public abstract partial class Graphic
{
    /// <summary>Applies the canvas groups and raycast filters up to the sorting root, and all rectangular masks, to a point known to be inside the rectangle.</summary>
    public virtual bool Raycast(Vector2 screenPoint, Camera? eventCamera)
    {
        var checkGroups = true;
        for (var at = Transform; at != null; at = at.Parent)
        {
            var components = at.GameObject.Components;
            var isLast = false;
            for (var i = 0; i < components.Count; i++)
            {
                if (!components[i].IsActiveAndEnabled)
                    continue;
                if (components[i] is CanvasGroup group && checkGroups)
                {
                    if (!group.BlocksRaycasts)
                        return false;
                    checkGroups = !group.IgnoreParentGroups;
                }
                else if (components[i] is IRaycastFilter filter && !filter.IsHitAllowed(screenPoint, eventCamera))
                {
                    return false;
                }
                isLast |= components[i] is Canvas { IsSortingRoot: true };
            }
            if (isLast)
                break;
        }
        for (var mask = RectMask.FindAbove(Transform); mask != null; mask = RectMask.FindAbove(mask.Transform))
        {
            if (!mask.IsHitAllowed(screenPoint, eventCamera))
                return false;
        }
        return true;
    }
}
