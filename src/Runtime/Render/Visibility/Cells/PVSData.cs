using System.Numerics;

namespace SrpEngine.PVS;

/// <summary>A scene's baked visibility cells on a horizontal grid; several may be stacked in one square.</summary>
public sealed class PVSData : DataAsset
{
    /// <summary>The grid's origin; nothing lies at smaller x or z.</summary>
    public Vector3 originalPoint;
    public Vector3 cellSize;
    public List<PVSCell> cells = [];
    public List<PVSInfo> infos = [];

    private Dictionary<(int Column, int Row), List<int>>? lookup;

    /// <returns>−1 if no cell contains the point.</returns>
    public int GetCellIndex(float x, float y, float z)
    {
        if (lookup is null)
            UpdateLookup();
        var (column, row) = (PosX2Index(x), PosZ2Index(z));
        if (column < 0 || row < 0 || !lookup!.TryGetValue((column, row), out var stack))
            return -1;
        foreach (var index in stack)
        {
            var cell = cells[index];
            if (y >= cell.point.Y && y <= cell.point.Y + cell.extents.Y)
                return index;
        }
        return -1;
    }

    /// <summary>Call this after changing the cells or the grid.</summary>
    public void UpdateLookup() => lookup = Enumerable.Range(0, cells.Count)
        .GroupBy(index => (PosX2Index(cells[index].point.X), PosZ2Index(cells[index].point.Z)))
        .ToDictionary(stack => stack.Key, stack => stack.ToList());

    public int PosX2Index(float x) => ToIndex(x - originalPoint.X, cellSize.X);

    public int PosZ2Index(float z) => ToIndex(z - originalPoint.Z, cellSize.Z);

    public PVSCell GetCell(int cellIndex) => cells[cellIndex];

    public PVSInfo? GetPVSInfo(int infoIndex) => infos.ElementAtOrDefault(infoIndex);

    private static int ToIndex(float offset, float spacing) => offset >= 0f && spacing > 0f ? Maths.ToInt(offset / spacing) : -1;
}
