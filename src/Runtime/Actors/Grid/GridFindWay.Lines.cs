// Line-of-sight tests and the search for free cells near a point.
public sealed partial class GridFindWay
{
    [ScriptMember]
    public bool IsWayLine(int x, int y, int targetX, int targetY, bool ignoreHighArea = false, bool ignoreBlock = false) =>
        IsLineClear(new GridPoint(x, y), new GridPoint(targetX, targetY), GetBlockMask(ignoreHighArea, ignoreBlock));

    /// <summary>The last free cell on the line to the end, which is the end itself if the line is clear.</summary>
    [ScriptMember]
    public void GetLineEndXY(int x, int y, int endX, int endY, out int targetX, out int targetY, bool ignoreHighArea = false, bool ignoreBlock = false) =>
        (targetX, targetY) = GetRaycastPoint(x, y, endX, endY, GetBlockMask(ignoreHighArea, ignoreBlock));

    /// <summary>The first free cell on the line from the end back to (x, y); the end if there is no such cell.</summary>
    [ScriptMember]
    public void GetLineEndXY2(int x, int y, int endX, int endY, out int targetX, out int targetY, bool ignoreHighArea = false, bool ignoreBlock = false) =>
        (targetX, targetY) = GetRaycastPoint(endX, endY, x, y, GetBlockMask(ignoreHighArea, ignoreBlock), lastValid: false);

    /// <summary>Like <see cref="GetLineEndXY2"/>, with the cell's Manhattan distance from the end. The range doesn't limit it: a nearer cell would be blocked.</summary>
    [ScriptMember]
    public void GetTargetXY(int x, int y, int endX, int endY, float range, out int targetX, out int targetY, out int targetRange)
    {
        GetLineEndXY2(x, y, endX, endY, out targetX, out targetY);
        targetRange = Manhattan(new GridPoint(targetX, targetY), new GridPoint(endX, endY));
    }

    /// <summary>The nearest cell within a Manhattan distance that is neither blocked nor a high area; else (x, y).</summary>
    [ScriptMember]
    public bool FindNearestUnblocked(int x, int y, int range, out int outX, out int outY)
    {
        var found = FindInRings(x, y, range, BlockTypeBits | HighAreaBit);
        (outX, outY) = found ?? new GridPoint(x, y);
        return found is not null;
    }

    /// <summary>The nearest cell within a Manhattan distance that a search may use; else (x, y).</summary>
    [ScriptMember]
    public void FindNearestValidPoint(int x, int y, int range, out int out_x, out int out_y) =>
        (out_x, out_y) = FindInRings(x, y, range, BlockTypeBits) ?? new GridPoint(x, y);

    private bool IsLineClear(GridPoint from, GridPoint to, int mask) => GetRaycastPoint(from.X, from.Y, to.X, to.Y, mask) == to;

    /// <summary>
    /// Walks a four-connected line. With <paramref name="lastValid"/> it returns the last free cell before a blocked one, otherwise
    /// the first free cell; (x, y) if there is no such cell.
    /// </summary>
    private GridPoint GetRaycastPoint(int x, int y, int targetX, int targetY, int mask, bool lastValid = true)
    {
        var result = new GridPoint(x, y);
        if (!lastValid && CheckValidWithMask(x, y, mask))
            return result;
        var (distanceX, distanceY) = (Math.Abs((long)targetX - x), Math.Abs((long)targetY - y));
        var steps = distanceX + distanceY;
        var (rateX, rateY) = ((float)distanceX / steps, (float)distanceY / steps);
        var (stepX, stepY) = (targetX > x ? 1 : -1, targetY > y ? 1 : -1);
        var (errorX, errorY) = (0.5f, 0.5f);
        for (var step = 0L; step < steps; step++)
        {
            errorX += rateX;
            errorY += rateY;
            if (errorX > errorY)
                (errorX, x) = (errorX - 1f, x + stepX);
            else
                (errorY, y) = (errorY - 1f, y + stepY);

            var isFree = CheckValidWithMask(x, y, mask);
            if (isFree)
                result = new GridPoint(x, y);
            if (isFree != lastValid)
                break;
        }
        return result;
    }

    private GridPoint? FindInRings(int x, int y, int range, int mask)
    {
        var farthestCell = Math.Max(Math.Abs((long)x), Math.Abs((long)x - width)) + Math.Max(Math.Abs((long)y), Math.Abs((long)y - height));
        for (var ring = 0; ring <= Math.Min(range, farthestCell); ring++)
        {
            for (var across = 0; across <= ring; across++)
            {
                var along = ring - across;
                ReadOnlySpan<GridPoint> mirrored = [new(x + across, y + along), new(x - across, y + along), new(x - across, y - along), new(x + across, y - along)];
                foreach (var point in mirrored)
                {
                    if (CheckValidWithMask(point.X, point.Y, mask))
                        return point;
                }
            }
        }
        return null;
    }
}
