using System.Numerics;

namespace Brennik;

/// <summary>The base of the grid on which authoring tools paint ground types. Rows run along x, columns along z.</summary>
public abstract partial class AbstractSceneGrid : Behaviour
{
    private const int DefaultSize = 32; // cells
    private const float RayHeight = 10_000f;
    private const float RayLength = 100_000f;
    private const int MaxRayHits = 64;

    [Saved] private int row;
    [Saved] private int column;

    /// <summary>The world height that corners get where there is no ground.</summary>
    public float baseHeight;

    [LayerMask] public int groundMask = EditorSupport.LayerMask.Walkable;

    /// <summary>Whether <see cref="Initialize"/> shows the grid.</summary>
    public bool editing = true;

    /// <summary>The number of rows.</summary>
    public int Row => row;

    /// <summary>The number of columns.</summary>
    public int Column => column;

    /// <summary>Metres along x and z.</summary>
    [Saved("cellSize")] public Vector2 CellSize { get; set; } = new(0.5f, 0.5f);

    /// <summary>The limit that tools should offer; it isn't enforced here.</summary>
    public virtual int MaxRow => 1280;

    /// <inheritdoc cref="MaxRow"/>
    public virtual int MaxColumn => 1280;

    /// <summary>Row after row.</summary>
    protected abstract AbstractSceneCell[]? Cells { get; set; }

    /// <summary>Makes the cells match the size, and builds the meshes if they are missing.</summary>
    public void Initialize()
    {
        var isResized = Cells is null || Cells.Length != row * column;
        if (isResized)
        {
            (row, column) = (row == 0 ? DefaultSize : row, column == 0 ? DefaultSize : column);
            Rearrange(row, column, 0, 0);
        }
        AttachGridRoot();
        if (isResized || segments is null)
            UpdateMesh();
        SetGridVisible(editing);
    }

    /// <summary>Changes the size; the cells that remain keep their row and column.</summary>
    public void Resize(int row, int column)
    {
        Rearrange(row, column, 0, 0);
        UpdateMesh();
    }

    /// <summary>Adds cells at each side, or cuts them where an offset is negative. The other cells and the grid's children stay where they are in the world.</summary>
    /// <param name="offsetX">Rows before the first.</param>
    /// <param name="offsetY">Columns before the first.</param>
    /// <param name="offsetR">Rows after the last.</param>
    /// <param name="offsetC">Columns after the last.</param>
    public void Resize(int offsetX, int offsetY, int offsetR, int offsetC)
    {
        Rearrange(row + offsetX + offsetR, column + offsetY + offsetC, offsetX, offsetY);
        var shift = new Vector3(CellSize.X * offsetX, 0f, CellSize.Y * offsetY);
        Transform.Position -= shift;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i);
            if (child != gridRoot)
                child.Position += shift;
        }
        UpdateMesh();
    }

    /// <summary>Sets all corner heights to the highest ground above or below them.</summary>
    public void FitToGround()
    {
        if (Cells is null)
            return;
        var hits = new RayHit[MaxRayHits];
        for (var r = 0; r < row; r++)
        {
            for (var c = 0; c < column; c++)
            {
                var cell = Cells[c + r * column];
                (cell.HeightLT, cell.HeightRT) = (GroundHeight(r, c, hits), GroundHeight(r + 1, c, hits));
                (cell.HeightLB, cell.HeightRB) = (GroundHeight(r, c + 1, hits), GroundHeight(r + 1, c + 1, hits));
            }
        }
        UpdateMesh();
    }

    /// <summary>Null outside the grid.</summary>
    public AbstractSceneCell? GetCell(int row, int column) =>
        row >= 0 && row < Row && column >= 0 && column < Column ? Cells?.ElementAtOrDefault(column + row * Column) : null;

    public Vector3 GetCellPositionLT(int row, int column) => Corner(row, column, CellOrFirst(row, column).HeightLT);

    public Vector3 GetCellPositionRT(int row, int column) => Corner(row + 1, column, CellOrFirst(row, column).HeightRT);

    public Vector3 GetCellPositionLB(int row, int column) => Corner(row, column + 1, CellOrFirst(row, column).HeightLB);

    public Vector3 GetCellPositionRB(int row, int column) => Corner(row + 1, column + 1, CellOrFirst(row, column).HeightRB);

    protected abstract AbstractSceneCell CreateCell();

    private AbstractSceneCell CellOrFirst(int row, int column) =>
        GetCell(row, column) ?? GetCell(0, 0) ?? throw new InvalidOperationException($"The grid '{Name}' has no cells.");

    private Vector3 Corner(int row, int column, float height) => new(row * CellSize.X, height, column * CellSize.Y);

    private void Rearrange(int newRows, int newColumns, int rowOffset, int columnOffset)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(newRows);
        ArgumentOutOfRangeException.ThrowIfNegative(newColumns);
        var rearranged = new AbstractSceneCell[newRows * newColumns];
        for (var i = 0; i < rearranged.Length; i++)
            rearranged[i] = GetCell(i / newColumns - rowOffset, i % newColumns - columnOffset) ?? CreateCell();
        (Cells, row, column) = (rearranged, newRows, newColumns);
    }

    /// <summary>Relative to the grid. Neither its direct children nor its own meshes count as ground.</summary>
    private float GroundHeight(int cornerRow, int cornerColumn, RayHit[] hits)
    {
        var origin = Transform.Position;
        var corner = (origin + Corner(cornerRow, cornerColumn, 0f)) with { Y = RayHeight };
        float? highest = null;
        foreach (var hit in hits.AsSpan(0, Physics.RaycastAll(corner, -Vector3.UnitY, hits, RayLength, groundMask)))
        {
            var parent = hit.Collider!.Transform.Parent;
            if (parent != Transform && (gridRoot == null || parent != gridRoot))
                highest = MathF.Max(highest ?? hit.Point.Y, hit.Point.Y);
        }
        return (highest ?? baseHeight) - origin.Y;
    }
}
