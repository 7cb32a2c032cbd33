using System.Numerics;

namespace Engine;

// Following the screen or the camera.
public sealed partial class Canvas
{
    /// <summary>Puts a root canvas where its mode wants it, and the right number of units into it.</summary>
    internal void FollowScreen()
    {
        if (!IsActiveAndEnabled || !IsRoot)
            return;
        var screen = new Vector2(Screen.Width, Screen.Height);
        if (GetComponent<CanvasScaler>() is { IsActiveAndEnabled: true } scaler)
        {
            var wanted = scaler.ScaleFor(Mode, screen);
            if (scaleFactor != wanted)
            {
                ScaleFactor = wanted;
                return;
            }
        }
        if (Mode == CanvasMode.World)
            return;
        var rect = RectTransform;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = screen / scaleFactor;
        var place = new Vector3(screen * 0.5f, 0f);
        var scale = new Vector3(scaleFactor);
        if (!rect.LocalPosition.Equals(place))
            rect.LocalPosition = place;
        if (!rect.LocalScale.Equals(scale))
            rect.LocalScale = scale;
        if (!rect.LocalRotation.IsIdentity)
            rect.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Moves a point of a graphic to the nearest corner of a screen pixel.</summary>
    internal Vector2 ToPixel(Transform graphic, Vector2 point)
    {
        var root = RootCanvas;
        if (root.Mode == CanvasMode.World)
            return point;
        var toRoot = CanvasSpace.Between(graphic, root.Transform);
        var back = toRoot.Inverse();
        var onRoot = toRoot.Point(new Vector3(point, 0f));
        var moved = back.Point(onRoot + new Vector3(root.ToNearestPixel(new Vector2(onRoot.X, onRoot.Y)), 0f));
        return new Vector2(moved.X, moved.Y);
    }

    /// <summary>Moves a graphic by less than a pixel, so that its upper left corner lies between pixels; not if it is turned or scaled.</summary>
    internal void MoveToPixels(ref Matrix4 placement, RectTransform graphic)
    {
        if (Mode == CanvasMode.World || placement.M00 != 1f || placement.M11 != 1f || placement.M01 != 0f || placement.M10 != 0f)
            return;
        var rect = graphic.Rect;
        var way = ToNearestPixel(new Vector2(placement.M03 + rect.X, placement.M13 + rect.Y + rect.Height));
        placement.M03 += way.X;
        placement.M13 += way.Y;
    }

    private Vector2 ToNearestPixel(Vector2 point)
    {
        var pixels = (point - RectTransform.Rect.Min) * scaleFactor;
        return (new Vector2(MathF.Round(pixels.X), MathF.Round(pixels.Y)) - pixels) / scaleFactor;
    }
}
