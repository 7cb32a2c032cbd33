using System.Numerics;

namespace Engine;

// What lies above an object that takes its input past the UI events.
public sealed partial class EventSystem
{
    /// <summary>Whether something that takes presses is drawn above an object and isn't part of it, such as a dialog.</summary>
    public bool IsCovered(Transform target, Vector2 screenPoint)
    {
        var found = ListPool<RaycastResult>.Take();
        RaycastAll(screenPoint, found);
        var top = found.Find(hit => TakesPresses(hit.GameObject!, target));
        ListPool<RaycastResult>.Return(found);
        if (top.GameObject == null || top.GameObject.Transform.IsChildOf(target))
            return false;
        if (Canvas.FindAbove(target) is not { } canvas)
            return true;
        var batcher = canvas.Batcher;
        return IsAbove(top, new RaycastResult(
            target.GameObject, GraphicRaycaster.CameraOf(canvas), screenPoint, top.Distance, batcher.Canvas.SortingLayer, batcher.Canvas.SortingOrder, batcher.Sequence, 0));
    }

    /// <summary>Whether a hit is drawn above another object, which itself may be hidden by now.</summary>
    private static bool IsAbove(RaycastResult hit, RaycastResult other)
    {
        var (a, b) = (hit.GameObject!.Transform, other.GameObject!.Transform);
        return Canvas.FindAbove(a).OrNull()?.Batcher == Canvas.FindAbove(b).OrNull()?.Batcher ? ComesAfter(a, b) : RaycastResult.TopFirst(hit, other) < 0;
    }

    /// <summary>Whether the presses on an object end there. Labels, and vignettes while they are transparent, leave them to what they are a part of.</summary>
    private static bool TakesPresses(GameObject hit, Transform target)
    {
        bool Ends(UiEvent press) => press.FindReceiver(hit) is { } receiver && !target.IsChildOf(receiver.Transform);
        return hit.GetComponent<Graphic>() is not (Text or MaskableGraphic { Color.A: 0f } or MaskableGraphic { CanvasItem: { Alpha: 0f } or { Tint.A: 0f } })
            || Ends(UiEvent.PointerDown) || Ends(UiEvent.PointerClick);
    }

    /// <summary>Whether an object comes after another one in the hierarchy, depth first.</summary>
    private static bool ComesAfter(Transform a, Transform b)
    {
        for (var at = a; at.Parent != null; at = at.Parent)
        {
            if (at.Parent == b)
                return true;
            var rival = b;
            while (rival.Parent != null && rival.Parent != at.Parent)
                rival = rival.Parent;
            if (rival.Parent == at.Parent)
                return at.SiblingIndex > rival.SiblingIndex;
        }
        return false;
    }
}
