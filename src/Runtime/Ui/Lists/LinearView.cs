using System.Numerics;

namespace Brennik;

/// <summary>A virtualised row from the left, or column from the bottom, of cells with individual sizes.</summary>
public sealed class LinearView : ListView
{
    public ScrollDirectionEnum scrollDirection;

    /// <summary>The gap after each cell.</summary>
    public float spacing;

    /// <summary>Prefabs may contain this field, but a linear view never snaps.</summary>
    public bool snapping;

    private float[] cellSizeArray = [];
    private float[] cellOffsetArray = [];

    public override bool StartsAtBottom => Axis == 1;

    protected override bool NeedsCellSizes => true;

    private protected override bool HaveCellsSize(Vector2 content) => content[Axis] > 0f;

    private int Axis => scrollDirection == ScrollDirectionEnum.Vertical ? 1 : 0;

    protected override Vector2 CalculateContentSize(int cellCount)
    {
        if (cellSizeArray.Length < cellCount)
        {
            cellSizeArray = new float[cellCount];
            cellOffsetArray = new float[cellCount];
        }
        var total = Vector2.Zero;
        for (var i = 0; i < cellCount && this != null; i++)
        {
            var size = GetCellSizeDel!(i);
            cellSizeArray[i] = size[Axis];
            cellOffsetArray[i] = total[Axis];
            total[Axis] += size[Axis] + spacing;
            total[1 - Axis] = MathF.Max(total[1 - Axis], size[1 - Axis]);
        }
        return total;
    }

    protected override (int Start, int End) CalculateCurrentActiveCellRange(Vector2 position)
    {
        var scrolled = position[Axis] * ScrollRange[Axis];
        // The cell before the first one that starts inside the viewport may reach into it.
        return (LowerBound(scrolled) - 1, LowerBound(scrolled + ScrollView.Rect.Size[Axis]));
    }

    protected override void LayoutCell(RectTransform cell, int index)
    {
        cell.Place(Axis, anchor: 0f, cellSizeArray[index]);
        cell.Place(1 - Axis, anchor: 0f, cell.SizeDelta[1 - Axis]);
        cell.Pivot = Vector2.Zero;
        cell.AnchoredPosition = GetCellPositionAtIndex(index);
    }

    protected override Vector2 GetCellPositionAtIndex(int index) => Vector2.Zero.WithElement(Axis, cellOffsetArray[index]);

    /// <summary>A binary search for the first cell that starts at or after a distance; the cell count if there is none.</summary>
    private int LowerBound(float distance)
    {
        var (low, high) = (0, CellCount);
        while (low < high)
        {
            var middle = low + (high - low) / 2;
            if (distance <= cellOffsetArray[middle])
                high = middle;
            else
                low = middle + 1;
        }
        return low;
    }
}
