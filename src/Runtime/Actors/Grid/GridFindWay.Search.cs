using System.Runtime.CompilerServices;

// A* over four neighbours with unit costs, and the smoothing of its result.
public sealed partial class GridFindWay
{
    /// <summary>The most removals from the open list in one search.</summary>
    private const int _maxIteration = 1_000_000;

    /// <summary>The most cells that are walked back along a path.</summary>
    private const int _maxInflex = 10_000;

    /// <summary>The waypoints, in travel order.</summary>
    private readonly List<GridPoint> inflexPoints = [];

    // With the Manhattan heuristic a step keeps F or raises it by 2, so the open list is a bucket queue of two stacks. Among equal
    // F the cell added last comes first, which decides between equally short paths.
    private Stack<GridPoint> _openList = new();
    private Stack<GridPoint> laterList = new();

    private GridCell[] cells;
    private int searchNumber;
    private GridPoint start;
    private GridPoint end;
    private bool hasPath;

    /// <summary>Searches for a shortest path; <see cref="GenerateInflexPoints"/> then turns it into waypoints.</summary>
    /// <returns>False if start and end are the same cell, if either is blocked or outside, or if they aren't connected.</returns>
    [ScriptMember]
    public bool FindWay(int startX, int startY, int endX, int endY, bool ignoreHighArea = false, bool ignoreBlock = false)
    {
        var mask = GetBlockMask(ignoreHighArea, ignoreBlock);
        (start, end) = (new GridPoint(startX, startY), new GridPoint(endX, endY));
        hasPath = start != end && CheckValidWithMask(startX, startY, mask) && CheckValidWithMask(endX, endY, mask) && Search(mask);
        return hasPath;
    }

    /// <summary>Reduces the path of the last search to the cells at which a straight walk must turn. After a failed search there are no waypoints.</summary>
    [ScriptMember]
    public void GenerateInflexPoints(bool ignoreHighArea = false, bool ignoreBlock = false)
    {
        inflexPoints.Clear();
        if (!hasPath)
            return;
        var startIndex = IndexOf(start.X, start.Y);
        for (var index = IndexOf(end.X, end.Y); index != startIndex && inflexPoints.Count < _maxInflex; index = cells[index].Parent)
            inflexPoints.Add(new GridPoint(index % width, index / width));
        inflexPoints.Reverse();

        var mask = GetBlockMask(ignoreHighArea, ignoreBlock);
        var anchor = start;
        var kept = 0;
        for (var i = 0; i < inflexPoints.Count; i++)
        {
            if (i + 1 == inflexPoints.Count || !IsLineClear(anchor, inflexPoints[i + 1], mask))
                inflexPoints[kept++] = anchor = inflexPoints[i];
        }
        inflexPoints.RemoveRange(kept, inflexPoints.Count - kept);
    }

    [ScriptMember] public int GetPathLenth() => inflexPoints.Count;

    /// <summary>A waypoint: 0 is the first one after the start, and the last one is the end.</summary>
    [ScriptMember] public void GetPathPoint(int index, out int x, out int y) => (x, y) = inflexPoints[index];

    private static int Manhattan(GridPoint a, GridPoint b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y);

    private int GetHeuristic(GridPoint point) => Manhattan(point, end);

    private void ResetAStar()
    {
        _openList.Clear();
        laterList.Clear();
        if (searchNumber == int.MaxValue)
        {
            Array.Clear(cells);
            searchNumber = 0;
        }
        searchNumber++;
    }

    private bool Search(int mask)
    {
        ResetAStar();
        var f = GetHeuristic(start);
        cells[IndexOf(start.X, start.Y)] = new GridCell { visited = searchNumber, F = f };
        _openList.Push(start);
        for (var removals = 0; removals <= _maxIteration; removals++)
        {
            if (_openList.Count == 0)
                (_openList, laterList, f) = (laterList, _openList, f + 2);
            if (!_openList.TryPop(out var point))
                return false;
            var index = IndexOf(point.X, point.Y);
            if (cells[index].F == GridCell.Closed)
                continue;
            cells[index].F = GridCell.Closed;
            if (GetHeuristic(point) == 1)
            {
                cells[IndexOf(end.X, end.Y)].Parent = index;
                return true;
            }
            AppendOpenCells(point.X, point.Y, index, f, mask);
        }
        return false;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void AppendOpenCells(int x, int y, int index, int f, int mask)
    {
        if (y + 1 < height)
            AppendOpenCell(new GridPoint(x, y + 1), index + width, index, f, isCloser: y < end.Y, mask);
        if (x + 1 < width)
            AppendOpenCell(new GridPoint(x + 1, y), index + 1, index, f, isCloser: x < end.X, mask);
        if (y > 0)
            AppendOpenCell(new GridPoint(x, y - 1), index - width, index, f, isCloser: y > end.Y, mask);
        if (x > 0)
            AppendOpenCell(new GridPoint(x - 1, y), index - 1, index, f, isCloser: x > end.X, mask);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void AppendOpenCell(GridPoint point, int index, int parent, int parentF, bool isCloser, int mask)
    {
        ref var cell = ref cells[index];
        var f = isCloser ? parentF : parentF + 2;
        if (cell.visited == searchNumber ? f >= cell.F : !CheckNoBlock(index, mask))
            return;
        cell = new GridCell { visited = searchNumber, F = f, Parent = parent };
        (isCloser ? _openList : laterList).Push(point);
    }
}
