/*
 * Measures and places children in two stages that LayoutPass drives for the width and then for the
 * height. Calculate adds up the children's requests along the main axis, or takes the largest
 * across it, and reports the totals through SetInput. Place then divides the rectangle's actual
 * size using those totals. Both stages get their figures from RequestedSize, and the row and
 * column classes differ only in the main axis they pass.
 */
namespace Engine;

/// <summary>Places the children one after another, in a row or a column.</summary>
[ScriptType("Engine.UI.LinearLayoutGroup")]
public abstract class LinearLayoutGroup(int mainAxis) : LayoutGroup
{
    [Saved("spacing"), ScriptMember]
    public float Spacing { get; set => SetLayout(ref field, value); }

    /// <summary>Gives the children the widths they want; otherwise they keep their own.</summary>
    [Saved("controlChildWidth"), ScriptMember]
    public bool ControlChildWidth { get; set => SetLayout(ref field, value); }

    [Saved("controlChildHeight"), ScriptMember]
    public bool ControlChildHeight { get; set => SetLayout(ref field, value); }

    /// <summary>Distributes leftover width even to children that have no flexible width.</summary>
    [Saved("expandChildWidth"), ScriptMember]
    public bool ExpandChildWidth { get; set => SetLayout(ref field, value); } = true;

    [Saved("expandChildHeight"), ScriptMember]
    public bool ExpandChildHeight { get; set => SetLayout(ref field, value); } = true;

    public override void CalculateHorizontalInput()
    {
        // Fills Children, which the calculation and placement of both axes then use, so it has to
        // come first.
        base.CalculateHorizontalInput();
        Calculate(0);
    }

    public override void CalculateVerticalInput() => Calculate(1);

    public override void PlaceHorizontally() => Place(0);

    public override void PlaceVertically() => Place(1);

    private void Calculate(int axis)
    {
        float padding = axis == 0 ? Padding.Horizontal : Padding.Vertical;
        float min = 0f, preferred = 0f, flexible = 0f;
        foreach (var child in Children)
        {
            var request = RequestedSize(child, axis);
            if (axis == mainAxis)
            {
                min += request.Min + Spacing;
                preferred += request.Preferred + Spacing;
                flexible += request.Flexible;
            }
            else
            {
                min = MathF.Max(min, request.Min);
                preferred = MathF.Max(preferred, request.Preferred);
                flexible = MathF.Max(flexible, request.Flexible);
            }
        }
        // There is one gap fewer than children: three of 50 with a spacing of 10 add up to 180,
        // less 10 is 170. An empty group has no gap to take back.
        if (axis == mainAxis && Children.Count > 0)
        {
            min -= Spacing;
            preferred -= Spacing;
        }
        SetInput(axis, min + padding, MathF.Max(min, preferred) + padding, flexible);
    }

    private void Place(int axis)
    {
        if (axis == mainAxis)
            PlaceOnMainAxis(axis);
        else
            PlaceOnCrossAxis(axis);
    }

    private void PlaceOnCrossAxis(int axis)
    {
        var available = RectTransform.Rect.Size[axis] - (axis == 0 ? Padding.Horizontal : Padding.Vertical);
        foreach (var child in Children)
        {
            var request = RequestedSize(child, axis);
            // With a minimum of 40 and a preferred size of 100, an available 160 gives 100, or 160
            // if the child is flexible; an available 30 gives 40, which overflows. The inner
            // maximum keeps the upper bound from falling below the lower one, for which Math.Clamp
            // throws.
            var size = Math.Clamp(available, request.Min, MathF.Max(request.Min, request.Flexible > 0f ? available : request.Preferred));
            if (Controls(axis))
                PlaceChild(child, axis, StartOffset(axis, size), size);
            else
                PlaceChild(child, axis, StartOffset(axis, request.Preferred));
        }
    }

    private void PlaceOnMainAxis(int axis)
    {
        // The base class implements these sizes explicitly, so they are reached through the
        // interface. They include the padding and are therefore compared with the full size of the
        // rectangle.
        ILayoutElement own = this;
        var available = RectTransform.Rect.Size[axis];
        var (min, preferred, flexible) = axis == 0
            ? (own.MinWidth, own.PreferredWidth, own.FlexibleWidth)
            : (own.MinHeight, own.PreferredHeight, own.FlexibleHeight);
        float position = axis == 0 ? Padding.Left : Padding.Top;
        var surplus = available - preferred;
        var extra = 0f;
        // A surplus of 60 over weights of 1 and 2 makes extra 20, so the children gain 20 and 40.
        // Without any weight the whole row or column is aligned instead; StartOffset subtracts the
        // padding itself, so it is taken off here first.
        if (surplus > 0f && flexible > 0f)
            extra = surplus / flexible;
        else if (surplus > 0f)
            position = StartOffset(axis, preferred - (axis == 0 ? Padding.Horizontal : Padding.Vertical));
        // The share of the way from minimum to preferred that fits: 100, 200 and an available 150
        // give 0.5. Equal totals would divide by zero.
        var minToPreferred = min == preferred ? 0f : Maths.Clamp01((available - min) / (preferred - min));

        foreach (var child in Children)
        {
            var request = RequestedSize(child, axis);
            var size = Maths.Lerp(request.Min, request.Preferred, minToPreferred) + request.Flexible * extra;
            // A child that keeps its own size is aligned within its slot: 50 wide in a slot of 80,
            // with a fraction of 0.5, it begins 15 further in.
            if (Controls(axis))
                PlaceChild(child, axis, position, size);
            else
                PlaceChild(child, axis, position + (size - request.Preferred) * AlignmentFraction(axis));
            // Advances by the slot, not by the child's own size, so expanded children stay evenly
            // spread.
            position += size + Spacing;
        }
    }

    private (float Min, float Preferred, float Flexible) RequestedSize(RectTransform child, int axis)
    {
        var expands = axis == 0 ? ExpandChildWidth : ExpandChildHeight;
        // The present size serves as both minimum and preferred, so such a child's slot never
        // shrinks below it; expanding only adds room around the child.
        if (!Controls(axis))
        {
            var size = child.Rect.Size[axis];
            return (size, size, expands ? 1f : 0f);
        }
        var flexible = LayoutSize.Flexible(child, axis);
        // Expanding raises a weight of 0 to 1 but leaves a weight of 3 as it is.
        return (LayoutSize.Min(child, axis), LayoutSize.Preferred(child, axis), expands ? MathF.Max(flexible, 1f) : flexible);
    }

    private bool Controls(int axis) => axis == 0 ? ControlChildWidth : ControlChildHeight;
}

/// <summary>Places the children in a row, from the left.</summary>
[ScriptType("Engine.UI.HorizontalLayoutGroup")]
public class HorizontalLayoutGroup() : LinearLayoutGroup(mainAxis: 0);

/// <summary>Places the children in a column, from the top.</summary>
[ScriptType("Engine.UI.VerticalLayoutGroup")]
public class VerticalLayoutGroup() : LinearLayoutGroup(mainAxis: 1);
