using System.Numerics;

namespace Engine;

// Fitting a root canvas to the screen or to its camera.
public sealed partial class Canvas
{
    private ScreenPlacement placed;

    /// <summary>The layout that the canvas has below another one. Until it is put there, it fills the screen.</summary>
    private Layout? nestedLayout;

    private Layout screenLayout;

    private readonly record struct Layout(
        Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 SizeDelta, Vector2 Position, float Depth, Quaternion Rotation, Vector3 Scale)
    {
        public static Layout Of(RectTransform rect) => new(
            rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition, rect.LocalPosition.Z, rect.LocalRotation, rect.LocalScale);
    }

    /// <summary>The inputs that determine the transform of a screen-space canvas.</summary>
    private readonly record struct ScreenPlacement(
        Vector2 Pixels, float Scale, Vector3 Position, Quaternion Rotation, float PlaneHeight, Matrix4 Above);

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
        {
            // A script can only set the mode once it has made the canvas, which then fills the screen already.
            if (BatchCount == 0)
                RestoreLayout();
            return;
        }
        var next = new ScreenPlacement(pixels, scaleFactor, new Vector3(pixels * 0.5f, 0f), Quaternion.Identity, pixels.Y, Transform.Parent.OrNull()?.LocalToWorld ?? Matrix4.Identity);
        if (mode == CanvasMode.Camera)
            next = InFrontOf(WorldCamera!, next);
        if (next == placed && IsPlaced())
            return;
        nestedLayout = FindNestedLayout();
        placed = next;
        var rect = RectTransform;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = pixels / scaleFactor;
        rect.Rotation = next.Rotation;
        rect.Position = next.Position;
        rect.LocalScale = new Vector3(next.PlaneHeight / pixels.Y * scaleFactor);
        screenLayout = Layout.Of(rect);
    }

    /// <summary>What scripts have set since the canvas began to fill the screen counts as well.</summary>
    private Layout FindNestedLayout()
    {
        var now = Layout.Of(RectTransform);
        if (nestedLayout is not { } own)
            return now;
        // A new parent may have been set in a way that keeps the place in the world, which changes the local one.
        if (Vector3.Distance(RectTransform.Position, placed.Position) < 0.01f)
            now = now with { Position = screenLayout.Position, Depth = screenLayout.Depth, Rotation = screenLayout.Rotation, Scale = screenLayout.Scale };
        return new Layout(
            Latest(static layout => layout.AnchorMin), Latest(static layout => layout.AnchorMax), Latest(static layout => layout.Pivot),
            Latest(static layout => layout.SizeDelta), Latest(static layout => layout.Position), Latest(static layout => layout.Depth),
            Latest(static layout => layout.Rotation), Latest(static layout => layout.Scale));

        T Latest<T>(Func<Layout, T> part) where T : IEquatable<T> => part(now).Equals(part(screenLayout)) ? part(own) : part(now);
    }

    private void RestoreLayout()
    {
        if (nestedLayout is null)
            return;
        var own = FindNestedLayout();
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
            Position = camera.Transform.Position + camera.Transform.Forward * PlaneDistance,
            Rotation = camera.Transform.Rotation,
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
        var back = toRoot.InverseOnPlane();
        var onRoot = toRoot.TransformPoint(new Vector3(point, 0f));
        var moved = back.TransformPoint(onRoot + new Vector3(root.ToNearestPixel(new Vector2(onRoot.X, onRoot.Y)), 0f));
        return new Vector2(moved.X, moved.Y);
    }

    /// <summary>Snaps a graphic's upper left corner to the pixel grid, unless the graphic is rotated or has another scale.</summary>
    internal void SnapToPixels(ref Matrix4 placement, RectTransform graphic, float scale)
    {
        if (EffectiveMode == CanvasMode.World || !ScaledTexts.IsSame(placement.M00, scale) || !ScaledTexts.IsSame(placement.M11, scale)
            || placement.M01 != 0f || placement.M10 != 0f)
            return;
        var rect = graphic.Rect;
        var offset = ToNearestPixel(new Vector2(placement.M03 + rect.X * scale, placement.M13 + (rect.Y + rect.Height) * scale));
        placement.M03 += offset.X;
        placement.M13 += offset.Y;
    }

    /// <summary>Makes a line that is thinner than a pixel as thick as one, or it would fall between the pixels of a small window in some places.</summary>
    /// <param name="placement">From the graphic's space to the canvas's.</param>
    /// <param name="box">The bounds of the graphic's mesh in its own space, in which also a slanted line is level.</param>
    internal void ThickenLine(ref Matrix4 placement, Rect box)
    {
        var pixels = box.Size * CanvasSpace.ScaleOf(placement) * scaleFactor;
        var isLine = pixels is { X: > 0f, Y: > 0f } && MathF.Min(pixels.X, pixels.Y) < 1f && MathF.Max(pixels.X, pixels.Y) > 1f;
        if (!isLine || EffectiveMode == CanvasMode.World)
            return;
        var scale = new Vector3(Vector2.Max(pixels, Vector2.One) / pixels, 1f);
        placement *= Matrix4.FromTrs(new Vector3(box.Center, 0f) * (Vector3.One - scale), Quaternion.Identity, scale);
    }

    private Vector2 ToNearestPixel(Vector2 point)
    {
        var pixels = (point - RectTransform.Rect.Min) * scaleFactor;
        return (new Vector2(MathF.Round(pixels.X), MathF.Round(pixels.Y)) - pixels) / scaleFactor;
    }
}
