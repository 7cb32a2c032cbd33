using System.Numerics;

namespace Engine;

/// <summary>Places inside a canvas, worked out without the world: the same to the bit wherever the canvas is.</summary>
internal static class CanvasSpace
{
    /// <summary>From the space of a transform to that of another one above it.</summary>
    public static Matrix4 Between(Transform from, Transform above)
    {
        var matrix = Matrix4.Identity;
        var offset = Vector3.Zero;
        var isPlain = true;
        for (var at = from; at is not null && !ReferenceEquals(at, above); at = at.Parent)
        {
            // Most of a UI is neither turned nor scaled.
            if (isPlain && at.LocalRotation.IsIdentity && at.LocalScale.Equals(Vector3.One))
            {
                offset += at.LocalPosition;
                continue;
            }
            if (isPlain)
                matrix = Matrix4.Translation(offset);
            isPlain = false;
            matrix = Matrix4.FromTrs(at.LocalPosition, at.LocalRotation, at.LocalScale) * matrix;
        }
        return isPlain ? Matrix4.Translation(offset) : matrix;
    }

    /// <summary>The upright rectangle round a rectangle, seen from a transform above it.</summary>
    public static Rect RectIn(Transform above, RectTransform rect, Padding padding = default)
    {
        var own = rect.Rect;
        var min = own.Min + new Vector2(padding.Left, padding.Bottom);
        var max = Vector2.Max(min, own.Max - new Vector2(padding.Right, padding.Top));
        return Around(Between(rect, above), min, max);
    }

    public static Rect Around(in Matrix4 matrix, Vector2 min, Vector2 max)
    {
        var a = matrix.TransformPoint(new Vector3(min, 0f));
        var b = matrix.TransformPoint(new Vector3(min.X, max.Y, 0f));
        var c = matrix.TransformPoint(new Vector3(max, 0f));
        var d = matrix.TransformPoint(new Vector3(max.X, min.Y, 0f));
        var low = Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d));
        var high = Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d));
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }
}
