/*
 * Builds and owns the meshes that display the grid. UpdateMesh discards everything and creates one
 * GridSegment per block, while colour and height changes are routed by SegmentOf to the block that
 * holds the cell. A null segments field means not built, and BuiltSegments then builds on demand.
 * Segments copy the grid's size, so UpdateMesh must follow every change of rows or columns.
 */
using System.Numerics;

namespace Brennik;

// Shows the grid as coloured quads with outlines, in segments below a hidden child.
public abstract partial class AbstractSceneGrid
{
    /// <summary>Rows in a segment.</summary>
    public const int SegmentX = 64;

    /// <summary>Columns in a segment.</summary>
    public const int SegmentY = 64;

    private const string RootName = "SceneGridRoot";

    private Transform? gridRoot;
    private GridSegment[,]? segments;
    private Material? cellMaterial;
    private Material? outlineMaterial;

    public GameObject? GetGridRoot() => gridRoot != null ? gridRoot.GameObject : null;

    public void SetGridVisible(bool visible) => gridRoot.OrNull()?.GameObject.SetActive(visible);

    /// <summary>Rebuilds all meshes, with grey cells.</summary>
    public void UpdateMesh()
    {
        var root = gridRoot != null ? gridRoot : AttachGridRoot();
        ReleaseMeshes();
        // The loop ends only because DestroyNow removes the child at once; a deferred destruction
        // would leave ChildCount unchanged.
        while (root.ChildCount > 0)
            DestroyNow(root.GetChild(0).GameObject);
        cellMaterial = new Material(Shader.Find("Brennik/Editor/GridCell"));
        outlineMaterial = new Material(Shader.Find("Brennik/Editor/GridOutline"));
        // Rounds up so that a partial block gets a segment: 100 rows give 163 / 64 = 2, and 0 rows
        // give none.
        segments = new GridSegment[(row + SegmentX - 1) / SegmentX, (column + SegmentY - 1) / SegmentY];
        for (var x = 0; x < segments.GetLength(0); x++)
        {
            for (var y = 0; y < segments.GetLength(1); y++)
                segments[x, y] = new GridSegment(this, x, y, root, cellMaterial, outlineMaterial);
        }
    }

    /// <summary>
    /// The colours last until the next UpdateMesh, which starts from grey again.
    /// </summary>
    public void FillGridColor(Func<AbstractSceneCell, Color> fill)
    {
        foreach (var segment in BuiltSegments())
            segment.Fill(fill);
    }

    /// <summary>Does nothing outside the grid.</summary>
    public void SetCellColor(int row, int column, Color32 color) => SegmentOf(row, column)?.SetColor(row, column, color);

    /// <summary>Shows the changed corner heights of a cell. Does nothing outside the grid.</summary>
    public void UpdateCellHeight(int row, int column) => SegmentOf(row, column)?.UpdateHeight(row, column);

    protected override void OnDestroy()
    {
        ReleaseMeshes();
        Destroy(GetGridRoot());
    }

    private GridSegment[,] BuiltSegments()
    {
        if (segments is null)
            UpdateMesh();
        return segments!;
    }

    /// <summary>
    /// The GetCell check has to come first: row -1 / 64 is 0 and would pick a real segment. Row
    /// 130, column 5 is in segment [2, 0].
    /// </summary>
    private GridSegment? SegmentOf(int row, int column) => GetCell(row, column) is null ? null : BuiltSegments()[row / SegmentX, column / SegmentY];

    private Transform AttachGridRoot()
    {
        // Looks for an existing child first, so that repeated calls don't add a second root.
        gridRoot = Transform.Find(RootName);
        if (gridRoot == null)
        {
            gridRoot = new GameObject(RootName).Transform;
            gridRoot.SetParent(Transform);
        }
        // The meshes can be rebuilt from the cells, so they stay out of saved scenes. The local
        // transform is reset because vertices are in the grid's own space.
        gridRoot.GameObject.HideFlags = HideFlags.Hidden | HideFlags.DontSave | HideFlags.DontSaveInEditor;
        (gridRoot.LocalPosition, gridRoot.LocalRotation, gridRoot.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return gridRoot;
    }

    /// <summary>
    /// Destroying the holders doesn't free meshes and materials created in code, so they are
    /// destroyed here by hand.
    /// </summary>
    private void ReleaseMeshes()
    {
        foreach (var segment in segments ?? new GridSegment[0, 0])
            segment.Release();
        segments = null;
        DestroyNow(cellMaterial);
        DestroyNow(outlineMaterial);
    }
}
