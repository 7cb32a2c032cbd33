using System.Numerics;

namespace Engine;

// Fitting a root canvas to the screen or to its camera.
public sealed partial class Canvas
{
    private ScreenPlacement placed;

    /// <summary>What a canvas inside a prefab was like before it filled the screen, as it does until the prefab is put under another canvas.</summary>
    private Layout? nestedLayout;

    private readonly record struct Layout(
        Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 SizeDelta, Vector2 Position, float Depth, Quaternion Rotation, Vector3 Scale);

    /// <summary>The inputs that determine the transform of a screen-space canvas.</summary>
    private readonly record struct ScreenPlacement(
        Vector2 Pixels, float Scale, Vector3 Position, Quaternion Rotation, float Distance, float PlaneHeight, Matrix4 Above);

    /// <summary>The mode in effect: a camera canvas without a camera acts as an overlay.</summary>
    internal CanvasMode EffectiveMode => Mode == CanvasMode.Camera && WorldCamera == null ? CanvasMode.Overlay : Mode;

    /// <summary>Positions, sizes and scales a root canvas as its mode requires.</summary>
    internal void FitToScreen()
    {
        if (!IsActiveAndEnabled)
            return;
        if (!IsRoot)
        {
            RestoreLayout();
            return;
        }
        var mode = EffectiveMode;
        var pixels = mode == CanvasMode.Camera ? WorldCamera!.PixelRect.Size : new Vector2(Screen.Width, Screen.Height);
        if (GetComponent<CanvasScaler>() is { IsActiveAndEnabled: true } scaler)
        {
            var wanted = ClampScale(scaler.ScaleFor(mode, pixels));
            if (scaleFactor != wanted)
            {
                ScaleFactor = wanted;
                return;
            }
        }
        if (mode == CanvasMode.World)
            return;
        var next = new ScreenPlacement(pixels, scaleFactor, new Vector3(pixels * 0.5f, 0f), Quaternion.Identity, 0f, pixels.Y, Transform.Parent.OrNull()?.LocalToWorld ?? Matrix4.Identity);
        if (mode == CanvasMode.Camera)
            next = InFrontOf(WorldCamera!, next);
        if (next == placed && IsPlaced())
            return;
        placed = next;
        var rect = RectTransform;
        nestedLayout ??= new Layout(
            rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition, rect.LocalPosition.Z, rect.LocalRotation, rect.LocalScale);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = pixels / scaleFactor;
        rect.Rotation = next.Rotation;
        rect.Position = next.Position + Vector3.Transform(Vector3.UnitZ, next.Rotation) * next.Distance;
        rect.LocalScale = new Vector3(next.PlaneHeight / pixels.Y * scaleFactor);
    }

    private void RestoreLayout()
    {
        if (nestedLayout is not { } own)
            return;
        nestedLayout = null;
        placed = default;
        var rect = RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (own.AnchorMin, own.AnchorMax, own.Pivot, own.SizeDelta);
        (rect.AnchoredPosition, rect.LocalRotation, rect.LocalScale) = (own.Position, own.Rotation, own.Scale);
        rect.LocalPosition = rect.LocalPosition with { Z = own.Depth };
    }

    private ScreenPlacement InFrontOf(Camera camera, ScreenPlacement screen)
    {
        var height = camera.Orthographic
            ? camera.OrthographicSize * 2f
            : 2f * PlaneDistance * MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        return screen with
        {
            Position = camera.Transform.Position,
            Rotation = camera.Transform.Rotation,
            Distance = PlaneDistance,
            PlaneHeight = height,
        };
    }

    /// <summary>Whether the rectangle still has the size and pivot that were last assigned.</summary>
    private bool IsPlaced() => RectTransform.SizeDelta.Equals(placed.Pixels / placed.Scale) && RectTransform.Pivot.Equals(new Vector2(0.5f));

    /// <summary>Moves a point of a graphic to the nearest corner of a screen pixel.</summary>
    internal Vector2 ToPixel(Transform graphic, Vector2 point)
    {
        var root = RootCanvas;
        if (root.EffectiveMode == CanvasMode.World)
            return point;
        var toRoot = CanvasSpace.Between(graphic, root.Transform);
        var back = toRoot.Inverse();
        var onRoot = toRoot.TransformPoint(new Vector3(point, 0f));
        var moved = back.TransformPoint(onRoot + new Vector3(root.ToNearestPixel(new Vector2(onRoot.X, onRoot.Y)), 0f));
        return new Vector2(moved.X, moved.Y);
    }

    /// <summary>Snaps a graphic's upper left corner to the pixel grid, unless the graphic is rotated or scaled.</summary>
    internal void SnapToPixels(ref Matrix4 placement, RectTransform graphic)
    {
        if (EffectiveMode == CanvasMode.World || placement.M00 != 1f || placement.M11 != 1f || placement.M01 != 0f || placement.M10 != 0f)
            return;
        var rect = graphic.Rect;
        var offset = ToNearestPixel(new Vector2(placement.M03 + rect.X, placement.M13 + rect.Y + rect.Height));
        placement.M03 += offset.X;
        placement.M13 += offset.Y;
    }

    private Vector2 ToNearestPixel(Vector2 point)
    {
        var pixels = (point - RectTransform.Rect.Min) * scaleFactor;
        return (new Vector2(MathF.Round(pixels.X), MathF.Round(pixels.Y)) - pixels) / scaleFactor;
    }
}
