/*
 * Turns the node tree described during a pass into rectangles for the next one. For each axis,
 * Measure walks up from the leaves and stores an Extent in every node, then Arrange walks down and
 * stores the position and size in its Rect. Groups place children one after another along their
 * main axis through ArrangeAlong and fit each one separately across it. Extent holds only the axis
 * in progress, so the two walks can't be split into separate loops over the axes.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Solves a layout tree like a flexbox: extents are measured bottom-up and room is handed out top-down, first for all widths
/// and then for the heights, which depend on how text wraps.
/// </summary>
internal static class GuiLayoutSolver
{
    private const int X = 0;
    private const int Y = 1;

    /// <summary>The size down to which wrapping text and scroll views shrink.</summary>
    private const float MinShrunkSize = 40f;

    /// <summary>Controls are centred vertically in rows up to this height, and stay at the top of taller ones.</summary>
    private const float MaxCentredRowHeight = 48f;

    /// <returns>The size of the root: the given one, or the least that its content needs.</returns>
    public static Vector2 Solve(GuiContext context, GuiLayoutNode root, Vector2 size, bool fitsContent)
    {
        // X must be finished first, because the height of wrapped text is measured in the width
        // that Arrange has just stored.
        for (var axis = X; axis <= Y; axis++)
        {
            Measure(context, root, axis);
            // A root that fits its content takes its minimum, so wrapping text in it counts with
            // its shrunk width.
            size[axis] = fitsContent ? root.Extent.Min : GuiContext.Sanitize(size[axis]);
            Arrange(context, root, axis, 0f, size[axis]);
        }
        return size;
    }

    private static void Measure(GuiContext context, GuiLayoutNode node, int axis)
    {
        // Children come first, since MeasureGroup reads their extents.
        for (var i = 0; i < node.Count; i++)
            Measure(context, node[i], axis);
        // A scroll view asks for only a small minimum whatever it contains, as the rest can be
        // scrolled to. Spaces measure zero here and get their size or expansion from their options
        // below.
        var extent = node.Kind switch
        {
            GuiLayoutKind.Control => MeasureControl(context, node, axis),
            GuiLayoutKind.Space or GuiLayoutKind.FlexibleSpace => new GuiExtent(0f, 0f, GuiContext.MaxSize, false),
            GuiLayoutKind.ScrollView => new GuiExtent(MinShrunkSize, MathF.Max(MeasureGroup(node, axis).Preferred, MinShrunkSize), GuiContext.MaxSize, true),
            _ => MeasureGroup(node, axis),
        };
        var (options, style) = (node.Options, node.Style);
        // A size in the options wins over the style's fixed size, where zero or less means none.
        node.Extent = axis == X
            ? extent.Constrained(options.Width ?? Optional(style.FixedWidth), options.MinWidth, options.MaxWidth, options.ExpandWidth)
            : extent.Constrained(options.Height ?? Optional(style.FixedHeight), options.MinHeight, options.MaxHeight, options.ExpandHeight);

        static float? Optional(float size) => size > 0f ? size : null;
    }

    private static GuiExtent MeasureControl(GuiContext context, GuiLayoutNode node, int axis)
    {
        var style = node.Style;
        if (axis == Y)
        {
            var height = node.TextHeight(context) + style.Padding.Vertical;
            return new GuiExtent(height, height, GuiContext.MaxSize, false);
        }
        var width = node.TextWidth(context) + style.Padding.Horizontal;
        // Wrapping text 300 wide can shrink to 40, but text 25 wide keeps its 25. Text that
        // doesn't wrap never shrinks.
        return new GuiExtent(style.WordWrap ? MathF.Min(width, MinShrunkSize) : width, width, GuiContext.MaxSize, true);
    }

    /// <summary>
    /// Sums the children along the main axis and takes the largest across it. Children of 50 and 70
    /// with a gap of 4 and 10 of padding need a width of 134 in a row, but 80 in a column.
    /// </summary>
    private static GuiExtent MeasureGroup(GuiLayoutNode group, int axis)
    {
        var (min, preferred, expands) = (0f, 0f, false);
        var isMainAxis = IsMainAxis(group, axis);
        for (var i = 0; i < group.Count; i++)
        {
            var child = group[i].Extent;
            min = isMainAxis ? min + child.Min + GapBefore(group, i, axis) : MathF.Max(min, child.Min);
            preferred = isMainAxis ? preferred + child.Preferred + GapBefore(group, i, axis) : MathF.Max(preferred, child.Preferred);
            expands |= child.Expands;
        }
        var padding = Leading(group.Style.Padding, axis) + Trailing(group.Style.Padding, axis);
        return new GuiExtent(min + padding, preferred + padding, GuiContext.MaxSize, expands);
    }

    private static void Arrange(GuiContext context, GuiLayoutNode node, int axis, float start, float size)
    {
        var rect = axis == X ? node.Rect with { X = start, Width = size } : node.Rect with { Y = start, Height = size };
        // A changed rectangle means that what was laid out with the old one no longer matches.
        context.IsRepaintStale |= rect != node.Rect;
        node.Rect = rect;
        // Relies on the enum's order: the kinds before Horizontal are leaves, the rest are groups.
        if (node.Kind < GuiLayoutKind.Horizontal)
            return;

        // Measured again because the node's own Extent has been constrained by its options and no
        // longer tells what the children need.
        var content = MeasureGroup(node, axis);
        // From here on, size is that of the scrolled content, which may exceed the viewport. The
        // node's Rect keeps the outer size.
        if (node is { Kind: GuiLayoutKind.ScrollView, ScrollView: { } view })
            size = view.FitContent(context, axis, size, content.Min);
        var padding = node.Style.Padding;
        if (IsMainAxis(node, axis))
        {
            ArrangeAlong(context, node, axis, start + Leading(padding, axis), size, content);
            return;
        }
        var room = size - Leading(padding, axis) - Trailing(padding, axis);
        for (var i = 0; i < node.Count; i++)
        {
            var childSize = node[i].Extent.Fit(room);
            // Only rows get here with the Y axis. In a room of 30, a child of 20 starts 5 down; in
            // a room of 100 it stays at the top.
            var inset = axis == Y && room <= MaxCentredRowHeight ? MathF.Floor((room - childSize) * 0.5f) : 0f;
            Arrange(context, node[i], axis, start + Leading(padding, axis) + inset, childSize);
        }
    }

    private static void ArrangeAlong(GuiContext context, GuiLayoutNode group, int axis, float position, float size, GuiExtent content)
    {
        var (expanding, flexible) = (0, 0);
        for (var i = 0; i < group.Count; i++)
        {
            expanding += group[i].Extent.Expands ? 1 : 0;
            flexible += group[i].Kind == GuiLayoutKind.FlexibleSpace ? 1 : 0;
        }

        // Spare room goes to the flexible spaces if there are any. Missing room is taken in proportion to what each can give.
        var share = MathF.Max(size - content.Preferred, 0f) / Math.Max(flexible > 0 ? flexible : expanding, 1);
        // How far each child gets from its minimum to its preferred size. With content between 100
        // and 200 and a size of 150 it is 0.5, so a child between 20 and 60 gets 40.
        var fraction = size >= content.Preferred ? 1f : Maths.InverseLerp(content.Min, content.Preferred, size);
        for (var i = 0; i < group.Count; i++)
        {
            var child = group[i];
            var extent = child.Extent;
            var grows = flexible > 0 ? child.Kind == GuiLayoutKind.FlexibleSpace : extent.Expands;
            // What a child can't take because of its maximum isn't handed to the others and stays
            // empty.
            var childSize = MathF.Min(extent.Min + (extent.Preferred - extent.Min) * fraction + (grows ? share : 0f), extent.Max);
            position += GapBefore(group, i, axis);
            Arrange(context, child, axis, position, childSize);
            position += childSize;
        }
    }

    /// <summary>The margins of neighbours collapse into the larger one, and a space replaces them.</summary>
    private static float GapBefore(GuiLayoutNode group, int index, int axis)
    {
        // The first child has no gap either, so outer margins don't add to the group's padding.
        if (index == 0 || IsSpace(group[index - 1]) || IsSpace(group[index]))
            return 0f;
        // Margins of 4 and 6 leave a gap of 6, not 10.
        return Math.Max(Trailing(group[index - 1].Style.Margin, axis), Leading(group[index].Style.Margin, axis));
    }

    private static bool IsSpace(GuiLayoutNode node) => node.Kind is GuiLayoutKind.Space or GuiLayoutKind.FlexibleSpace;

    /// <summary>
    /// True for X in horizontal groups and for Y in all other kinds.
    /// </summary>
    private static bool IsMainAxis(GuiLayoutNode group, int axis) => (group.Kind == GuiLayoutKind.Horizontal) == (axis == X);

    private static int Leading(Padding edges, int axis) => axis == X ? edges.Left : edges.Top;

    private static int Trailing(Padding edges, int axis) => axis == X ? edges.Right : edges.Bottom;
}
