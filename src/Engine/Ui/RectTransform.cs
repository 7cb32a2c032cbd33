using System.Numerics;

namespace Engine;

/// <summary>A transform that is also a rectangle, laid out between anchors in the rectangle of its parent.</summary>
public class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f, 0.5f);
    private Vector2 anchorMax = new(0.5f, 0.5f);
    private Vector2 pivot = new(0.5f, 0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100f, 100f);

    private Vector2 size;
    private bool isSettled;

    /// <summary>Lower left anchor, as shares of the parent's rectangle.</summary>
    [Saved("anchorMin")]
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Change(ref anchorMin, value);
    }

    [Saved("anchorMax")]
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Change(ref anchorMax, value);
    }

    /// <summary>The point of the rectangle that the position places and rotation turns about, as shares of its size.</summary>
    [Saved("pivot")]
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>From the anchors' reference point to the pivot.</summary>
    [Saved("anchoredPosition")]
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set => Change(ref anchoredPosition, value);
    }

    /// <summary>How much larger the rectangle is than the one between its anchors.</summary>
    [Saved("sizeDelta")]
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Change(ref sizeDelta, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            sizeDelta -= change;
            AnchoredPosition = anchoredPosition + change * (Vector2.One - pivot);
            MarkRectChanged();
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            sizeDelta += change;
            AnchoredPosition = anchoredPosition + change * pivot;
            MarkRectChanged();
        }
    }

    /// <summary>The rectangle in local units; its origin is the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Settle();
            return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>Writes the corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        ref readonly var toWorld = ref LocalToWorld;
        corners[0] = toWorld.Point(new Vector3(rect.X, rect.Y, 0f));
        corners[1] = toWorld.Point(new Vector3(rect.X, rect.Y + rect.Height, 0f));
        corners[2] = toWorld.Point(new Vector3(rect.X + rect.Width, rect.Y + rect.Height, 0f));
        corners[3] = toWorld.Point(new Vector3(rect.X + rect.Width, rect.Y, 0f));
    }

    /// <summary>Sets the size along one axis (0 x, 1 y) and leaves the anchors as they are.</summary>
    public void SetSize(int axis, float length)
    {
        var between = (anchorMax - anchorMin) * ParentSize();
        SizeDelta = axis == 0
            ? sizeDelta with { X = length - between.X }
            : sizeDelta with { Y = length - between.Y };
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field.Equals(value))
            return;
        field = value;
        MarkRectChanged();
    }

    private void MarkRectChanged()
    {
        if (!isSettled)
            return;
        isSettled = false;
        MarkMoved();
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is RectTransform child)
                child.MarkRectChanged();
        }
    }

    private protected override void Settle()
    {
        if (isSettled)
            return;
        isSettled = true;
        size = sizeDelta + (anchorMax - anchorMin) * ParentSize();
        var position = AnchorReference() + anchoredPosition;
        localPosition = new Vector3(position, localPosition.Z);
    }

    private protected override void OnReparented()
    {
        MarkRectChanged();
        MarkMoved();
    }

    private protected override void OnPlaced()
    {
        anchoredPosition = new Vector2(localPosition.X, localPosition.Y) - AnchorReference();
        MarkRectChanged();
    }

    private Vector2 ParentSize() => Parent is RectTransform above ? above.Rect.Size : Vector2.Zero;

    private Vector2 AnchorReference()
    {
        if (Parent is not RectTransform above)
            return Vector2.Zero;
        var rect = above.Rect;
        return rect.Min + rect.Size * (anchorMin + (anchorMax - anchorMin) * pivot);
    }
}
