using System.Numerics;

[assembly: Engine.TransformType(typeof(Engine.RectTransform))]

namespace Engine;

/// <summary>
/// A transform that is also a rectangle, laid out between anchors in the rectangle of its parent. Everything is worked out
/// when it is read, so it is right at any time.
/// </summary>
[ScriptType("Engine.RectTransform")]
public partial class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f, 0.5f);
    private Vector2 anchorMax = new(0.5f, 0.5f);
    private Vector2 pivot = new(0.5f, 0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100f, 100f);

    private Vector2 size;
    private bool isSizeCurrent;
    private bool isPlaceCurrent;

    /// <summary>Lower left anchor, as shares of the parent's rectangle.</summary>
    [Saved("anchorMin"), ScriptMember]
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => ChangeFrame(ref anchorMin, value);
    }

    [Saved("anchorMax"), ScriptMember]
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => ChangeFrame(ref anchorMax, value);
    }

    /// <summary>The point of the rectangle that the position places and rotation turns about, as shares of its size.</summary>
    [Saved("pivot"), ScriptMember]
    public Vector2 Pivot
    {
        get => pivot;
        set => ChangeFrame(ref pivot, value);
    }

    /// <summary>From the anchors' reference point to the pivot.</summary>
    [Saved("anchoredPosition"), ScriptMember]
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (anchoredPosition.Equals(value))
                return;
            anchoredPosition = value;
            MarkPlaceChanged();
        }
    }

    /// <summary>How much larger the rectangle is than the one between its anchors.</summary>
    [Saved("sizeDelta"), ScriptMember]
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            if (sizeDelta.Equals(value))
                return;
            sizeDelta = value;
            MarkRectChanged();
        }
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    [ScriptMember]
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta = sizeDelta - change;
            AnchoredPosition = anchoredPosition + change * (Vector2.One - pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    [ScriptMember]
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta = sizeDelta + change;
            AnchoredPosition = anchoredPosition + change * pivot;
        }
    }

    /// <summary>The rectangle in local units; its origin is the pivot.</summary>
    [ScriptMember]
    public Rect Rect
    {
        get
        {
            SettleSize();
            return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>Writes the corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        ref readonly var toWorld = ref LocalToWorld;
        corners[0] = toWorld.TransformPoint(new Vector3(rect.X, rect.Y, 0f));
        corners[1] = toWorld.TransformPoint(new Vector3(rect.X, rect.Y + rect.Height, 0f));
        corners[2] = toWorld.TransformPoint(new Vector3(rect.X + rect.Width, rect.Y + rect.Height, 0f));
        corners[3] = toWorld.TransformPoint(new Vector3(rect.X + rect.Width, rect.Y, 0f));
    }

    /// <summary>Sets the size along one axis (0 x, 1 y) and leaves the anchors as they are.</summary>
    [ScriptMember]
    public void SetSize(int axis, float length)
    {
        var between = (anchorMax - anchorMin) * ParentSize();
        SizeDelta = axis == 0
            ? sizeDelta with { X = length - between.X }
            : sizeDelta with { Y = length - between.Y };
    }

    /// <summary>Lets the rectangle fill its parent's.</summary>
    [ScriptMember]
    public void StretchOverParent()
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = AnchoredPosition = Vector2.Zero;
    }

    private void ChangeFrame(ref Vector2 field, Vector2 value)
    {
        if (field.Equals(value))
            return;
        field = value;
        MarkRectChanged();
        MarkPlaceChanged();
    }

    // What follows from a rectangle was worked out from a settled one, so the walk ends at one that isn't.
    private void MarkRectChanged()
    {
        if (!isSizeCurrent)
            return;
        isSizeCurrent = false;
        TellOfNewRect();
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is not RectTransform child)
                continue;
            if (!child.anchorMin.Equals(child.anchorMax))
                child.MarkRectChanged();
            child.MarkPlaceChanged();
        }
    }

    private void MarkPlaceChanged()
    {
        isPlaceCurrent = false;
        MarkMoved();
    }

    private void SettleSize()
    {
        if (isSizeCurrent)
            return;
        isSizeCurrent = true;
        size = sizeDelta;
        if (!anchorMin.Equals(anchorMax))
            size += (anchorMax - anchorMin) * ParentSize();
    }

    private protected override void ResolveLocalPosition()
    {
        if (isPlaceCurrent)
            return;
        isPlaceCurrent = true;
        localPosition = new Vector3(AnchorReference() + anchoredPosition, localPosition.Z);
    }

    private protected override void OnReparented()
    {
        MarkRectChanged();
        MarkPlaceChanged();
    }

    private protected override void OnLocalPositionSet()
    {
        isPlaceCurrent = true;
        anchoredPosition = new Vector2(localPosition.X, localPosition.Y) - AnchorReference();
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
