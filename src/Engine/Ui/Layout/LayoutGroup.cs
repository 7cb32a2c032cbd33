using System.Numerics;

namespace Engine;

/// <summary>The base of components that place the children of their object.</summary>
[ScriptType("Engine.UI.LayoutGroup")]
public abstract class LayoutGroup : UiBehaviour, ILayoutElement, ILayoutController
{
    private Vector2 min;
    private Vector2 preferred;
    private Vector2 flexible;

    [Saved("padding"), ScriptMember]
    public Padding Padding { get; set => SetLayout(ref field, value); }

    [Saved("childAlignment"), ScriptMember]
    public Alignment ChildAlignment { get; set => SetLayout(ref field, value); }

    float ILayoutElement.MinWidth => min.X;

    float ILayoutElement.PreferredWidth => preferred.X;

    float ILayoutElement.FlexibleWidth => flexible.X;

    float ILayoutElement.MinHeight => min.Y;

    float ILayoutElement.PreferredHeight => preferred.Y;

    float ILayoutElement.FlexibleHeight => flexible.Y;

    public virtual int LayoutPriority => 0;

    /// <summary>The children that take part, in their order; collected when the horizontal input is calculated.</summary>
    protected List<RectTransform> Children { get; } = [];

    [ScriptMember]
    public virtual void CalculateHorizontalInput()
    {
        Children.Clear();
        for (var i = 0; i < RectTransform.ChildCount; i++)
        {
            if (RectTransform.GetChild(i) is RectTransform child && child.GameObject is { ActiveInHierarchy: true, IsDying: false } && IsLaidOut(child))
                Children.Add(child);
        }
    }

    [ScriptMember]
    public abstract void CalculateVerticalInput();

    [ScriptMember]
    public abstract void PlaceHorizontally();

    [ScriptMember]
    public abstract void PlaceVertically();

    public void MarkLayoutDirty()
    {
        if (IsRunning)
            LayoutPass.Mark(RectTransform);
    }

    protected override void OnEnable() => LayoutPass.Mark(RectTransform);

    protected override void OnDisable() => LayoutPass.Mark(RectTransform);

    protected override void OnRectChanged() => LayoutPass.MarkResized(RectTransform);

    /// <summary>Sets the sizes that the group itself reports along one axis (0 width, 1 height).</summary>
    protected void SetInput(int axis, float min, float preferred, float flexible)
    {
        this.min[axis] = min;
        this.preferred[axis] = preferred;
        this.flexible[axis] = flexible;
    }

    /// <summary>Places a child along one axis and leaves its size.</summary>
    /// <param name="child">One of <see cref="Children"/>.</param>
    /// <param name="axis">0 from the left edge, 1 from the top edge.</param>
    /// <param name="position">Distance from that edge.</param>
    protected static void PlaceChild(RectTransform child, int axis, float position) =>
        PlaceChild(child, axis, position, child.Rect.Size[axis]);

    /// <inheritdoc cref="PlaceChild(RectTransform, int, float)"/>
    protected static void PlaceChild(RectTransform child, int axis, float position, float size)
    {
        child.Place(axis, anchor: axis, size);
        var pivot = child.Pivot[axis];
        child.AnchoredPosition = child.AnchoredPosition.WithElement(axis, axis == 0 ? position + size * pivot : -position - size * (1f - pivot));
    }

    /// <summary>How far from the left or top edge content of this size begins.</summary>
    protected float StartOffset(int axis, float contentSize)
    {
        var freeSpace = RectTransform.Rect.Size[axis] - contentSize - (axis == 0 ? Padding.Horizontal : Padding.Vertical);
        return (axis == 0 ? Padding.Left : Padding.Top) + freeSpace * AlignmentFraction(axis);
    }

    protected float AlignmentFraction(int axis) => axis == 0 ? ChildAlignment.HorizontalFraction() : ChildAlignment.VerticalFraction();

    private static bool IsLaidOut(RectTransform child)
    {
        var components = child.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is LayoutElement { IgnoreLayout: true } && components[i].IsActiveAndEnabled)
                return false;
        }
        return true;
    }
}
