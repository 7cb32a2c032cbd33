using System.Numerics;

[assembly: Engine.TransformType(typeof(Engine.RectTransform))]

namespace Engine;

/// <summary>
/// A transform with a rectangle, positioned between anchors in its parent's rectangle. Size and position are resolved
/// lazily on read, so they are never stale.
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
    private bool isPositionCurrent;

    /// <summary>The lower left anchor, as fractions of the parent's rectangle.</summary>
    [Saved("anchorMin"), ScriptMember]
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => SetAnchorOrPivot(ref anchorMin, value);
    }

    [Saved("anchorMax"), ScriptMember]
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => SetAnchorOrPivot(ref anchorMax, value);
    }

    /// <summary>The origin for position, rotation and scale, as fractions of the rectangle's size.</summary>
    [Saved("pivot"), ScriptMember]
    public Vector2 Pivot
    {
        get => pivot;
        set => SetAnchorOrPivot(ref pivot, value);
    }

    /// <summary>The offset from the anchors' reference point to the pivot.</summary>
    [Saved("anchoredPosition"), ScriptMember]
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            value = value.FiniteOrZero();
            if (anchoredPosition.Equals(value))
                return;
            anchoredPosition = value;
            MarkPositionChanged();
        }
    }

    /// <summary>How much larger the rectangle is than the one between its anchors.</summary>
    [Saved("sizeDelta"), ScriptMember]
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            value = value.FiniteOrZero();
            if (sizeDelta.Equals(value))
                return;
            sizeDelta = value;
            MarkRectChanged();
        }
    }

    /// <summary>The offset from the lower left anchor to the lower left corner.</summary>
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

    /// <summary>The offset from the upper right anchor to the upper right corner.</summary>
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
            ResolveSize();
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
    public void SetSize(int axis, float length) => SizeDelta = sizeDelta.WithElement(axis, length - ((anchorMax - anchorMin) * ParentSize())[axis]);

    /// <summary>Lets the rectangle fill its parent's.</summary>
    [ScriptMember]
    public void StretchOverParent()
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = AnchoredPosition = Vector2.Zero;
    }

    private void SetAnchorOrPivot(ref Vector2 field, Vector2 value)
    {
        value = value.FiniteOrZero();
        if (field.Equals(value))
            return;
        field = value;
        MarkRectChanged();
        MarkPositionChanged();
    }

    // Dependents can only be up to date if this rectangle is, so propagation stops at one that is already dirty.
    private void MarkRectChanged()
    {
        if (!isSizeCurrent)
            return;
        isSizeCurrent = false;
        NotifyRectChanged();
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is not RectTransform child)
                continue;
            if (!child.anchorMin.Equals(child.anchorMax))
                child.MarkRectChanged();
            child.MarkPositionChanged();
        }
    }

    private void MarkPositionChanged()
    {
        isPositionCurrent = false;
        MarkMoved();
    }

    private void ResolveSize()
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
        if (isPositionCurrent)
            return;
        isPositionCurrent = true;
        localPosition = new Vector3(AnchorReference() + anchoredPosition, localPosition.Z);
    }

    private protected override void OnReparented()
    {
        MarkRectChanged();
        MarkPositionChanged();
    }

    private protected override void OnLocalPositionSet()
    {
        isPositionCurrent = true;
        anchoredPosition = new Vector2(localPosition.X, localPosition.Y) - AnchorReference();
    }

    private Vector2 ParentSize() => Parent is RectTransform parent ? parent.Rect.Size : Vector2.Zero;

    private Vector2 AnchorReference()
    {
        if (Parent is not RectTransform parent)
            return Vector2.Zero;
        var rect = parent.Rect;
        return rect.Min + rect.Size * (anchorMin + (anchorMax - anchorMin) * pivot);
    }
}
