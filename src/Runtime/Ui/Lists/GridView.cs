using System.Numerics;

namespace Brennik;

/// <summary>A virtualised grid of equal cells: rows from the top, or columns from the left.</summary>
public sealed class GridView : ListView, IRestingPlaces
{
    public ScrollDirectionEnum scrollDirection;
    public FillDirectionEnum fillDirection;
    public Vector2 spacing;
    public Vector2 cellSize;

    /// <summary>The number of cells in a line, across the scroll direction.</summary>
    public int arrangeCount = 1;

    /// <summary>Snaps to line boundaries when idle.</summary>
    public bool snapping;

    public float snapSpeed = 5f;

    /// <summary>The order of the cells within a line.</summary>
    public enum FillDirectionEnum { Forward = 0, Reverse = 1 }

    private bool IsVertical => scrollDirection == ScrollDirectionEnum.Vertical;

    public int Axis => IsVertical ? 1 : 0;

    private int CellsPerLine => Math.Max(arrangeCount, 1);

    private Vector2 Pitch => cellSize + spacing;

    public float RestingPlace(float scrolled, int steps) => (LineAt(scrolled + cellSize[Axis] / 2f) + steps) * Pitch[Axis];

    protected override Vector2 CalculateContentSize(int cellCount) =>
        Pitch * ColumnAndRow((int)Math.Ceiling((double)cellCount / CellsPerLine), CellsPerLine) - spacing;

    protected override (int Start, int End) CalculateCurrentActiveCellRange(Vector2 position)
    {
        var scrolled = (IsVertical ? 1f - position.Y : position.X) * ScrollRange[Axis];
        var lastLine = MathF.Floor((scrolled + ScrollView.Rect.Size[Axis] - spacing[Axis] / 2f) / Pitch[Axis]);
        return (FirstIndexOf(LineAt(scrolled)), FirstIndexOf(lastLine + 1f));
    }

    protected override void LayoutCell(RectTransform cell, int index)
    {
        var (line, slot) = Math.DivRem(index, CellsPerLine);
        if (fillDirection == FillDirectionEnum.Reverse)
            slot = CellsPerLine - 1 - slot;
        var position = Pitch * ColumnAndRow(line, slot);
        cell.Place(0, anchor: 0f, cellSize.X);
        cell.Place(1, anchor: 0f, cellSize.Y);
        cell.Pivot = IsVertical ? Vector2.UnitY : Vector2.Zero;
        cell.AnchoredPosition = IsVertical ? position with { Y = ScrollContent.Rect.Height - position.Y } : position;
    }

    protected override Vector2 GetCellPositionAtIndex(int index) => Pitch * ColumnAndRow(index / CellsPerLine, index % CellsPerLine);

    protected override void UpdateSnapping() => ScrollRect.Snap(this, snapping && Pitch[Axis] > 0f ? snapSpeed : 0f);

    private Vector2 ColumnAndRow(int line, int slot) => IsVertical ? new Vector2(slot, line) : new Vector2(line, slot);

    /// <summary>The line at a distance along the axis; a gap counts towards the line after it.</summary>
    private float LineAt(float distance) => MathF.Floor((spacing[Axis] + distance) / Pitch[Axis]);

    private int FirstIndexOf(float line) => Maths.ToInt((double)line * CellsPerLine);
}
