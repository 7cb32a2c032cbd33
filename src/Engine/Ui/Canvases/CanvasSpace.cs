using System.Numerics;

namespace Engine;

/// <summary>Transforms inside a canvas that avoid world space, so results are bit-identical wherever the canvas is.</summary>
internal static class CanvasSpace
{
    /// <summary>The matrix from a transform's space to that of an ancestor.</summary>
    public static Matrix4 Between(Transform from, Transform above)
    {
        var matrix = Matrix4.Identity;
        var offset = Vector3.Zero;
        var isTranslationOnly = true;
        for (var at = from; at != null && !ReferenceEquals(at, above); at = at.Parent)
        {
            // Most UI transforms are pure translations.
            if (isTranslationOnly && at.LocalRotation.IsIdentity && at.LocalScale.Equals(Vector3.One))
            {
                offset += at.LocalPosition;
                continue;
            }
            if (isTranslationOnly)
                matrix = Matrix4.Translation(offset);
            isTranslationOnly = false;
            matrix = Matrix4.FromTrs(at.LocalPosition, at.LocalRotation, at.LocalScale) * matrix;
        }
        return isTranslationOnly ? Matrix4.Translation(offset) : matrix;
    }

    /// <summary>The lengths of a unit along x and y, measured in space: a card keeps its width while it turns.</summary>
    public static Vector2 ScaleOf(in Matrix4 matrix) =>
        new(new Vector3(matrix.M00, matrix.M10, matrix.M20).Length(), new Vector3(matrix.M01, matrix.M11, matrix.M21).Length());

    /// <summary>The axis-aligned bounds of a rectangle, in the space of an ancestor.</summary>
    public static Rect RectIn(Transform above, RectTransform rect, Padding padding = default)
    {
        var inset = Inset(rect.Rect, padding);
        return Enclose(Between(rect, above), inset.Min, inset.Max);
    }

    public static Rect Inset(Rect rect, Padding padding)
    {
        var min = rect.Min + new Vector2(padding.Left, padding.Bottom);
        return Rect.FromMinMax(min, Vector2.Max(min, rect.Max - new Vector2(padding.Right, padding.Top)));
    }

    public static Rect Enclose(in Matrix4 matrix, Vector2 min, Vector2 max)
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
