using System.Numerics;

// The logic grid that all flights consult, and how world positions map to its cells. Without a grid every test is false.
public sealed partial class ActorQingGong
{
    private static readonly PerGame<GridFindWay?> grid = new();
    private static readonly PerGame<(int X, int Y, int Width, int Height)> cells = new();

    public static GridFindWay? gridFindWay
    {
        get => grid.Value;
        set => grid.Value = value;
    }

    /// <summary>Sets the world x and z of the logic grid's origin, and the size of a cell along both, in metres.</summary>
    public static void SetLogicMap(int origin_x, int origin_y, int width, int height) =>
        cells.Value = (origin_x, origin_y, width, height);

    /// <summary>Whether the cell is neither blocked nor a high area.</summary>
    public static bool IsValidArea(Vector3 p) => gridFindWay is not null && !gridFindWay.IsBlock(CellX(p), CellY(p));

    public static bool IsBorder(Vector3 p) => gridFindWay is not null && gridFindWay.IsBorder(CellX(p), CellY(p));

    public static bool IsTunnelArea(Vector3 p) => gridFindWay is not null && gridFindWay.IsTunnelArea(CellX(p), CellY(p));

    private static int CellX(Vector3 position) => Maths.ToInt((position.X - cells.Value.X) / cells.Value.Width);

    private static int CellY(Vector3 position) => Maths.ToInt((position.Z - cells.Value.Y) / cells.Value.Height);
}
