/*
 * Holds the geometry of one block of up to 64 x 64 cells. The constructor reads corner heights
 * from the grid, builds both meshes from one vertex array and places them below the given parent.
 * Later calls change the arrays and pass them to the meshes again. Rows and columns are those of
 * the whole grid and must lie in this block, which AbstractSceneGrid ensures by its choice of
 * segment.
 */
using System.Numerics;

namespace Brennik;

/// <summary>The cell mesh and the outline mesh of one block of an authoring grid. Each cell has four vertices of its own: LT, RT, RB, LB.</summary>
internal sealed class GridSegment
{
    /// <summary>
    /// Cells share no vertices, so each can have its own colour and heights. A full block has 64 *
    /// 64 * 4 = 16,384 vertices.
    /// </summary>
    private const int VerticesPerCell = 4;

    private static readonly Color32 Grey = new(128, 128, 128, 255);
    /// <summary>
    /// Both triangles wind the same way; reversing one would turn its face over.
    /// </summary>
    private static readonly int[] CellTriangles = [2, 1, 0, 0, 3, 2];
    private static readonly int[] CellLines = [0, 1, 1, 2, 2, 3, 3, 0];

    private readonly AbstractSceneGrid grid;
    private readonly int firstRow, firstColumn, rows, columns;
    private readonly Vector3[] vertices;
    private readonly Color32[] colors;
    private readonly Mesh cellMesh, outlineMesh;
    private readonly MeshCollider collider;

    public GridSegment(AbstractSceneGrid grid, int x, int y, Transform parent, Material cellMaterial, Material outlineMaterial)
    {
        this.grid = grid;
        (firstRow, firstColumn) = (x * AbstractSceneGrid.SegmentX, y * AbstractSceneGrid.SegmentY);
        // The last block may be smaller: with 100 rows, block 1 starts at 64 and has 36.
        rows = Math.Min(grid.Row - firstRow, AbstractSceneGrid.SegmentX);
        columns = Math.Min(grid.Column - firstColumn, AbstractSceneGrid.SegmentY);
        vertices = new Vector3[rows * columns * VerticesPerCell];
        colors = new Color32[vertices.Length];
        Array.Fill(colors, Grey);
        // Needs the block's bounds and the vertex array, which Cells and ReadCorners use.
        foreach (var (row, column) in Cells())
            ReadCorners(row, column);

        cellMesh = CreateMesh($"GridCell: {x}-{y}", CellTriangles, MeshTopology.Triangles);
        cellMesh.SetColors(colors);
        outlineMesh = CreateMesh($"GridOutline: {x}-{y}", CellLines, MeshTopology.Lines);
        // The collider's object sits directly below the grid's root, by which GroundHeight knows
        // to ignore it.
        collider = Show(cellMesh, cellMaterial, parent).AddComponent<MeshCollider>();
        collider.Mesh = cellMesh;
        Show(outlineMesh, outlineMaterial, parent);
    }

    public void Fill(Func<AbstractSceneCell, Color> fill)
    {
        foreach (var (row, column) in Cells())
            colors.AsSpan(FirstVertex(row, column), VerticesPerCell).Fill(Color32.From(fill(grid.GetCell(row, column)!)));
        // Sent once after all cells, whereas SetColor sends the whole array for a single cell.
        cellMesh.SetColors(colors);
    }

    public void SetColor(int row, int column, Color32 color)
    {
        colors.AsSpan(FirstVertex(row, column), VerticesPerCell).Fill(color);
        cellMesh.SetColors(colors);
    }

    /// <summary>
    /// Neighbouring cells keep their own corners, so a shared edge can show a step until they are
    /// updated too.
    /// </summary>
    public void UpdateHeight(int row, int column)
    {
        ReadCorners(row, column);
        foreach (var mesh in (ReadOnlySpan<Mesh>)[cellMesh, outlineMesh])
        {
            mesh.SetVertices(vertices);
            mesh.RecalculateBounds();
        }
        // Assigned again so that the collider takes up the new heights.
        collider.Mesh = cellMesh;
    }

    /// <summary>
    /// The objects that show the meshes remain; UpdateMesh removes them itself.
    /// </summary>
    public void Release()
    {
        EngineObject.DestroyNow(cellMesh);
        EngineObject.DestroyNow(outlineMesh);
    }

    private static GameObject Show(Mesh mesh, Material material, Transform parent)
    {
        var holder = new GameObject(mesh.Name, typeof(MeshRenderer)) { Tag = "EditorOnly" };
        // Without the world transform, the mesh lines up with the grid wherever that stands.
        holder.Transform.SetParent(parent, keepWorldTransform: false);
        holder.GetComponent<MeshFilter>()!.SharedMesh = mesh;
        holder.GetComponent<MeshRenderer>()!.SharedMaterials = [material];
        return holder;
    }

    /// <summary>
    /// Goes row by row, the order that FirstVertex and CreateMesh also assume.
    /// </summary>
    private IEnumerable<(int Row, int Column)> Cells() =>
        Enumerable.Range(0, rows * columns).Select(index => (firstRow + index / columns, firstColumn + index % columns));

    /// <summary>
    /// In a block that starts at row 64, column 0 with 64 columns, cell (66, 5) starts at (2 * 64 +
    /// 5) * 4 = 532.
    /// </summary>
    private int FirstVertex(int row, int column) => ((row - firstRow) * columns + column - firstColumn) * VerticesPerCell;

    /// <summary>
    /// The order LT, RT, RB, LB goes around the cell; CellTriangles and CellLines depend on it.
    /// </summary>
    private void ReadCorners(int row, int column)
    {
        var first = FirstVertex(row, column);
        vertices[first] = grid.GetCellPositionLT(row, column);
        vertices[first + 1] = grid.GetCellPositionRT(row, column);
        vertices[first + 2] = grid.GetCellPositionRB(row, column);
        vertices[first + 3] = grid.GetCellPositionLB(row, column);
    }

    private Mesh CreateMesh(string name, int[] cellIndices, MeshTopology topology)
    {
        var mesh = new Mesh { Name = name };
        mesh.SetVertices(vertices);
        // Shifts the pattern by four per cell: the triangles of cell 3 are 14, 13, 12 and 12, 15,
        // 14.
        mesh.SetIndices([.. Enumerable.Range(0, rows * columns).SelectMany(cell => cellIndices.Select(index => cell * VerticesPerCell + index))], 0, topology);
        mesh.RecalculateBounds();
        return mesh;
    }
}
