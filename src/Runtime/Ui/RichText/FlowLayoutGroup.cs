using System.Numerics;

namespace Brennik;

/// <summary>Places its children in rows like the words of a paragraph. With a lower alignment the rows fill from the bottom.</summary>
[ScriptType]
public class FlowLayoutGroup : LayoutGroup
{
    /// <summary>The preferred width of a child that takes what is left of its row, so that the next one begins a new row.</summary>
    internal const float RestOfRow = float.PositiveInfinity;

    private const int Horizontal = 0;
    private const int Vertical = 1;

    [Saved] internal Vector2 spacing;
    [Saved] internal RowAnchor rowAlignment;
    [Saved] internal float workingRowWidth;
    [Saved] internal float minRowWidth;

    /// <summary>An extra indent for each of the first rows.</summary>
    [Saved] internal float[]? rowPadding;

    [Saved] private ContentSizeFitter? contentSizeFitter;

    private readonly List<RectTransform> rowList = [];
    private float layoutHeight;
    private float maxRowWidth;

    /// <summary>The gap after each child and between rows.</summary>
    [ScriptMember] public Vector2 Spacing => spacing;

    /// <summary>The width at which rows wrap while a content size fitter controls the group's width.</summary>
    [ScriptMember] public float WorkingRowWidth => workingRowWidth;

    /// <summary>How much of the last row the latest pass has filled.</summary>
    [ScriptMember] public float LastRowWidth { get; set; }

    /// <summary>The width at which rows wrap.</summary>
    internal float RowWidth => FitsWidth ? workingRowWidth : RectTransform.Rect.Width - Padding.Horizontal;

    private bool IsMiddleAlign => AlignmentFraction(Vertical) == 0.5f;

    private bool IsLowerAlign => AlignmentFraction(Vertical) == 1f;

    private bool FitsWidth
    {
        get
        {
            if (contentSizeFitter == null)
                contentSizeFitter = GetComponent<ContentSizeFitter>();
            return contentSizeFitter != null && contentSizeFitter.HorizontalFit != SizeFit.Unconstrained;
        }
    }

    public override void CalculateHorizontalInput()
    {
        base.CalculateHorizontalInput();
        var minWidth = 0f;
        foreach (var child in Children)
            minWidth = MathF.Max(minWidth, LayoutSize.Min(child, Horizontal));
        minWidth += Padding.Horizontal;
        if (FitsWidth)
        {
            CalculateVerticalInput();
            minWidth = MathF.Max(minWidth, MathF.Max(minRowWidth, maxRowWidth));
        }
        SetInput(Horizontal, minWidth, -1f, -1f);
    }

    public override void CalculateVerticalInput() => layoutHeight = SetLayout(Vertical, layoutInput: true);

    public override void PlaceHorizontally() => SetLayout(Horizontal, layoutInput: false);

    public override void PlaceVertically() => SetLayout(Vertical, layoutInput: false);

    /// <summary>Updates <see cref="LastRowWidth"/> for the current children without placing them.</summary>
    [ScriptMember] public void UpdateLayoutHorizontal() => Measure(Horizontal);

    /// <summary>Updates <see cref="LastRowWidth"/> and the reported height for the current children without placing them.</summary>
    [ScriptMember] public void UpdateLayoutVertical() => Measure(Vertical);

    private void Measure(int axis)
    {
        base.CalculateHorizontalInput();
        SetLayout(axis, layoutInput: true);
    }

    /// <summary>Breaks the children into rows, places them unless only the layout input is wanted, and returns the total height.</summary>
    private float SetLayout(int axis, bool layoutInput)
    {
        var width = RowWidth;
        float offset = IsLowerAlign ? Padding.Bottom : Padding.Top;
        var row = Vector2.Zero;
        var rowIndex = 0;
        maxRowWidth = 0f;
        var isRowEnded = false;
        for (var i = 0; i < Children.Count; i++)
        {
            var child = Children[IsLowerAlign ? Children.Count - 1 - i : i];
            var size = SizeOf(child, width);
            var endsRow = LayoutSize.Preferred(child, Horizontal) == RestOfRow;
            if (endsRow)
                size.X = IsLowerAlign ? 0f : MathF.Max(width - row.X, 0f);
            // From the bottom up, the end of a row comes first.
            var isNewRow = IsLowerAlign ? endsRow && rowList.Count > 0 : isRowEnded;
            if (isNewRow || (!endsRow && row.X + size.X > width))
            {
                if (!layoutInput)
                    LayoutRow(row with { X = row.X - spacing.X }, width, offset, axis, rowIndex++);
                rowList.Clear();
                offset += row.Y + spacing.Y;
                row = Vector2.Zero;
            }
            isRowEnded = endsRow;
            rowList.Add(child);
            row = new Vector2(row.X + size.X + (i < Children.Count - 1 ? spacing.X : 0f), MathF.Max(row.Y, size.Y));
            maxRowWidth = MathF.Max(maxRowWidth, endsRow ? width : row.X);
        }
        if (!layoutInput)
        {
            row.X -= spacing.X;
            LayoutRow(row, rowList.Count > 1 ? width - spacing.X : width, offset, axis, rowIndex);
        }
        rowList.Clear();
        LastRowWidth = MathF.Max(row.X, 0f);

        var height = offset + row.Y + (IsLowerAlign ? Padding.Top : Padding.Bottom);
        if (layoutInput && axis == Vertical)
            SetInput(Vertical, height, height, -1f);
        return height;
    }

    private void LayoutRow(Vector2 rowSize, float maxChildWidth, float offset, int axis, int rowIndex)
    {
        var indent = rowPadding is not null && rowIndex < rowPadding.Length ? rowPadding[rowIndex] : 0f;
        var left = Padding.Left + indent + (RectTransform.Rect.Width - rowSize.X) * AlignmentFraction(Horizontal);
        var top = CalculateRowVerticalOffset(RectTransform.Rect.Height, offset, rowSize.Y);
        var verticalFraction = IsMiddleAlign || rowAlignment == RowAnchor.Middle ? 0.5f : IsLowerAlign || rowAlignment == RowAnchor.Lower ? 1f : 0f;
        if (IsLowerAlign)
            rowList.Reverse();
        foreach (var child in rowList)
        {
            var size = SizeOf(child, maxChildWidth);
            PlaceChild(child, axis, axis == Horizontal ? left : top + (rowSize.Y - size.Y) * verticalFraction, size[axis]);
            left += size.X + spacing.X;
        }
    }

    private float CalculateRowVerticalOffset(float groupHeight, float offset, float rowHeight)
    {
        if (IsLowerAlign)
            return groupHeight - offset - rowHeight;
        return IsMiddleAlign ? offset + (groupHeight - layoutHeight) * 0.5f : offset;
    }

    private static Vector2 SizeOf(RectTransform child, float maxWidth) =>
        new(MathF.Min(LayoutSize.Preferred(child, Horizontal), maxWidth), LayoutSize.Preferred(child, Vertical));
}
