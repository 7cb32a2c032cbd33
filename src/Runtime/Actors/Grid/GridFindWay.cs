using Brennik;

/// <summary>
/// The logic grid of a map: a ground type for each cell, an overlay of cells blocked at run time, and path finding over both. All
/// coordinates are cells.
/// </summary>
/// <remarks>
/// The flag <c>ignoreHighArea</c> has two meanings, on which scripts rely: it frees high areas in <see cref="IsBlock"/>, and it
/// blocks them in searches and line tests.
/// </remarks>
[ScriptType]
public sealed partial class GridFindWay
{
    private const int BlockTypeBits = 1 << (int)GroundType.Block | 1 << (int)GroundType.ObstacleWay | 1 << (int)GroundType.Border;
    private const int HighAreaBit = 1 << (int)GroundType.HighArea;
    private const int MaxCells = 1 << 26;

    private int width;
    private int height;
    private byte[] blocks = [];

    /// <summary>The overlay: any value but 0 blocks the cell.</summary>
    private byte[] dynamicBlocks = [];

    /// <summary>Reserves memory for a map. Every cell lies outside the grid until <see cref="LoadData"/>.</summary>
    [ScriptMember]
    public GridFindWay(int width, int height) => cells = new GridCell[CellCount(width, height)];

    /// <summary>The ground types that nobody walks on.</summary>
    [ScriptMember] public static int[] BlockCellTypes => [(int)GroundType.Block, (int)GroundType.ObstacleWay, (int)GroundType.Border];

    [ScriptMember] public int Width => width;

    [ScriptMember] public int Height => height;

    /// <summary>Replaces the map with one in the <see cref="GroundGridFormat"/> and clears the overlay. After an error the old map is still whole.</summary>
    [ScriptMember]
    public void LoadData(int width, int height, string mask)
    {
        var cellSize = CellCount(width, height);
        blocks = GroundGridFormat.Decode(mask, cellSize);
        (this.width, this.height) = (width, height);
        dynamicBlocks = new byte[cellSize];
        if (cells.Length < cellSize)
            cells = new GridCell[cellSize];
        hasPath = false;
    }

    [ScriptMember] public bool InBoundary(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    [ScriptMember]
    public bool IsBlock(int x, int y, bool ignoreHighArea = false, bool ignoreBlock = false) =>
        !InBoundary(x, y) || (!ignoreBlock && !CheckNoBlock(IndexOf(x, y), ignoreHighArea ? BlockTypeBits : BlockTypeBits | HighAreaBit));

    /// <summary>Cells outside the grid are walkable, and those blocked in the overlay are blocks.</summary>
    [ScriptMember]
    public GroundType GetCellType(int x, int y)
    {
        if (!InBoundary(x, y))
            return GroundType.Walkable;
        return dynamicBlocks[IndexOf(x, y)] != 0 ? GroundType.Block : StaticType(x, y);
    }

    [ScriptMember] public bool IsCellType(int x, int y, GroundType type) => GetCellType(x, y) == type;

    [ScriptMember] public bool GetCellTypeIsSame(int x, int y, int cell_type = 0) => IsCellType(x, y, (GroundType)cell_type);

    [ScriptMember] public bool IsWaterWay(int x, int y) => IsCellType(x, y, GroundType.Water);

    [ScriptMember] public bool IsObstacleWay(int x, int y) => IsCellType(x, y, GroundType.ObstacleWay);

    [ScriptMember] public bool IsWaterRipple(int x, int y) => IsCellType(x, y, GroundType.WaterRipple);

    [ScriptMember] public bool IsTunnelArea(int x, int y) => IsCellType(x, y, GroundType.Tunnel);

    [ScriptMember] public bool IsBorder(int x, int y) => IsCellType(x, y, GroundType.Border);

    [ScriptMember] public bool IsInSafeArea(int x, int y) => !InBoundary(x, y) || StaticType(x, y) == GroundType.Safety;

    [ScriptMember] public bool IsHighArea(int x, int y) => !InBoundary(x, y) || StaticType(x, y) == GroundType.HighArea;

    /// <summary>Blocks a cell in the overlay, whatever the type. Cells outside the grid are ignored.</summary>
    [ScriptMember]
    public void SetBlock(int x, int y, int cell_type = 0) => SetOverlay(x, y, cell_type == (int)GroundType.Safety ? (byte)2 : (byte)1);

    [ScriptMember] public void RevertBlock(int x, int y) => SetOverlay(x, y, 0);

    private static int CellCount(int width, int height) => width >= 0 && height >= 0 && (long)width * height <= MaxCells
        ? width * height
        : throw new ArgumentException($"A ground grid can't have {width} x {height} cells.");

    /// <summary>A bit for each ground type that stops searches and line tests.</summary>
    private static int GetBlockMask(bool ignoreHighArea, bool ignoreBlock) => (ignoreBlock ? 0 : BlockTypeBits) | (ignoreHighArea ? HighAreaBit : 0);

    private int IndexOf(int x, int y) => x + y * width;

    private GroundType StaticType(int x, int y) => (GroundType)blocks[IndexOf(x, y)];

    private bool CheckNoBlock(int index, int mask) => dynamicBlocks[index] == 0 && (1 << blocks[index] & mask) == 0;

    private bool CheckValidWithMask(int x, int y, int mask) => InBoundary(x, y) && CheckNoBlock(IndexOf(x, y), mask);

    private void SetOverlay(int x, int y, byte value)
    {
        if (InBoundary(x, y))
            dynamicBlocks[IndexOf(x, y)] = value;
    }
}
