using System.Numerics;

namespace Engine;

/// <summary>A uniform grid that lists the polygons touching each cell.</summary>
internal sealed class PolygonGrid
{
    private const int CellsPerPolygon = 4;
    private const int MaxCellsPerSide = 1024;

    private readonly Vector2 origin;
    private readonly int columns, rows;

    // The polygons of cell i are entries[starts[i]..starts[i + 1]].
    private readonly int[] starts;
    private readonly int[] entries;

    public PolygonGrid(NavPolygon[] polygons)
    {
        var max = origin = polygons.Length > 0 ? polygons[0].Min : Vector2.Zero;
        foreach (var polygon in polygons)
            (origin, max) = (Vector2.Min(origin, polygon.Min), Vector2.Max(max, polygon.Max));
        var size = Vector2.Max(max - origin, Vector2.One);
        CellSize = MathF.Max(MathF.Sqrt(size.X * size.Y / (CellsPerPolygon * Math.Max(polygons.Length, 1))), MathF.Max(size.X, size.Y) / MaxCellsPerSide);
        (columns, rows) = ((int)(size.X / CellSize) + 1, (int)(size.Y / CellSize) + 1);

        var (cells, indices) = (new List<int>(), new List<int>());
        starts = new int[columns * rows + 1];
        for (var index = 0; index < polygons.Length; index++)
        {
            foreach (var cell in CellsTouching(polygons[index]))
            {
                cells.Add(cell);
                indices.Add(index);
                starts[cell]++;
            }
        }

        // A counting sort by cell.
        for (var cell = 1; cell < starts.Length; cell++)
            starts[cell] += starts[cell - 1];
        entries = new int[cells.Count];
        for (var i = cells.Count - 1; i >= 0; i--)
            entries[--starts[cells[i]]] = indices[i];
    }

    public float CellSize { get; }

    /// <summary>The cell of a point, or the nearest one for a point outside the grid.</summary>
    public (int Column, int Row) CellOf(Vector2 point)
    {
        var local = (point - origin) / CellSize;
        return (Math.Clamp((int)local.X, 0, columns - 1), Math.Clamp((int)local.Y, 0, rows - 1));
    }

    /// <summary>The polygons of some adjacent cells in a row; one that touches several is listed for each.</summary>
    public ReadOnlySpan<int> InRow(int row, int firstColumn, int lastColumn) =>
        entries.AsSpan(starts[row * columns + firstColumn]..starts[row * columns + lastColumn + 1]);

    public ReadOnlySpan<int> At(Vector2 point)
    {
        var (column, row) = CellOf(point);
        return InRow(row, column, column);
    }

    private IEnumerable<int> CellsTouching(NavPolygon polygon)
    {
        var margin = new Vector2(2f * Planar.Tolerance);
        var (first, last) = (CellOf(polygon.Min - margin), CellOf(polygon.Max + margin));
        for (var row = first.Row; row <= last.Row; row++)
        {
            for (var column = first.Column; column <= last.Column; column++)
            {
                var corner = origin + new Vector2(column, row) * CellSize;
                if (polygon.Touches(corner, corner + new Vector2(CellSize)))
                    yield return row * columns + column;
            }
        }
    }
}
