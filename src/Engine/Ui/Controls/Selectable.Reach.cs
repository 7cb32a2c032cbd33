using System.Numerics;

namespace Engine;

// What can have the focus. Scripts may select any control, but keys only lead to one that the player sees and could click, and act on no other.
public partial class Selectable
{
    /// <summary>Whether the player sees the control, and nothing such as a modal dialog would take a click on its centre.</summary>
    internal bool IsWithinReach()
    {
        if (FindOnScreen() is not var (area, point))
            return false;
        // A click ends at whatever is on top, also at labels and invisible images. EventSystem.IsCovered alone would overlook these.
        var hits = new List<RaycastResult>();
        EventSystem.RaycastAll(point, hits);
        hits.RemoveAll(static hit => hit.GameObject!.GetComponent<IClickPasser>() is not null);
        var own = hits.FindIndex(hit => hit.GameObject!.Transform.IsChildOf(area));
        return own == 0 || (own < 0 && EventSystem.Current.OrNull()?.IsCovered(area, point) != true);
    }

    /// <summary>The control, or the list that it is scrolled out of, and where the player sees it; null if nowhere.</summary>
    internal (RectTransform Area, Vector2 Point)? FindOnScreen()
    {
        if (Canvas.FindAbove(Transform) is not { IsShown: true } canvas || CanvasGroup.AlphaOf(Transform) == 0f || Transform.LossyScale is { X: 0f } or { Y: 0f })
            return null;
        var camera = GraphicRaycaster.CameraOf(canvas);
        var screen = camera != null ? camera.PixelRect : new Rect(0f, 0f, Screen.Width, Screen.Height);
        Vector2 ToScreen(RectTransform rect) => RectTransform.WorldToScreen(rect.PointToWorld(new Vector3(rect.Rect.Center, 0f)), camera);

        var area = RectTransform;
        var list = GetComponentInParent<ScrollRect>();
        // Lists don't clip what has a canvas of its own, such as the options of a dropdown.
        while (list != null && Canvas.FindAbove(list.Transform).OrNull()?.Batcher == canvas.Batcher)
        {
            if (!list.View.ContainsScreenPoint(ToScreen(area), camera))
                area = list.RectTransform;
            list = list.Transform.Parent.OrNull()?.GetComponentInParent<ScrollRect>();
        }
        var centre = ToScreen(area);
        var point = Vector2.Clamp(centre, screen.Min, screen.Max - Vector2.One);
        return point.IsNear(centre) || area.ContainsScreenPoint(point, camera) ? (area, point) : null;
    }
}
