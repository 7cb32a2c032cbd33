using System.Numerics;

// The logic grid that all flights consult, and how world positions map to its cells. Without a grid every test is false.
public sealed partial class ActorQingGong
{
    public static GridFindWay? gridFindWay;

    private static int origin_x;
    private static int origin_y;
    private static int width;
    private static int height;

    /// <summary>Sets the world x and z of the logic grid's origin, and the size of a cell along both, in metres.</summary>
    public static void SetLogicMap(int origin_x, int origin_y, int width, int height) =>
        (ActorQingGong.origin_x, ActorQingGong.origin_y, ActorQingGong.width, ActorQingGong.height) = (origin_x, origin_y, width, height);

    /// <summary>Whether the cell is neither blocked nor a high area.</summary>
    public static bool IsValidArea(Vector3 p) => gridFindWay is not null && !gridFindWay.IsBlock(CellX(p), CellY(p));

    public static bool IsBorder(Vector3 p) => gridFindWay is not null && gridFindWay.IsBorder(CellX(p), CellY(p));

    public static bool IsTunnelArea(Vector3 p) => gridFindWay is not null && gridFindWay.IsTunnelArea(CellX(p), CellY(p));

    private static int CellX(Vector3 position) => Maths.ToInt((position.X - origin_x) / width);

    private static int CellY(Vector3 position) => Maths.ToInt((position.Z - origin_y) / height);
}
