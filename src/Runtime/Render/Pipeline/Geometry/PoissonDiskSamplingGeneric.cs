/*
 * Scatters random points over a rectangle so that they keep a minimum distance from each other.
 * Sample empties the grid and both lists, sets a first point, and then takes random points from
 * processList_ until none is left, trying new candidates around each. A candidate that passes
 * IsInGrid and IsInNeighborhood goes through SetPoint into the result, the grid and processList_,
 * so that it gets candidates of its own. Derived classes can override the single stages, for
 * example to vary the distance.
 */
using System.Numerics;

namespace SrpEngine;

/// <summary>
/// Poisson disk sampling of a rectangle by Bridson's algorithm: candidates are generated around
/// existing points, and a grid accelerates the neighbour search.
/// </summary>
public class PoissonDiskSamplingGeneric<T> where T : PoissonDiskSamplingPositionData, new()
{
    public float minDist = 1f;
    public float width = 10f;
    public float height = 10f;

    /// <summary>The number of candidates tried around each point.</summary>
    public int recursiveCount = 30;

    private readonly List<T> processList_ = [];
    private T[,] grid = new T[0, 0];

    public record struct GridIndex(int x, int y);

    /// <summary>Width of a cell; no cell holds two points.</summary>
    public float gridSize { get; private set; }

    public int gridWidth { get; private set; }

    public int gridHeight { get; private set; }

    /// <summary>The points found.</summary>
    public List<T> sampleList { get; } = [];

    public virtual void Sample()
    {
        InitializeGrid();
        InitializeFirstPoint();
        while (processList_.Count > 0)
        {
            // The point leaves the list for good, so it gets its recursiveCount tries once; this
            // is what lets the loop end.
            var point = PopRandomProcessList();
            for (var i = 0; i < recursiveCount; i++)
            {
                // The distance of the existing point, not of the candidate, both places the
                // candidate and decides whether it is too near to others.
                var distance = GetminDist(point);
                var next = GenerateRandomPointAround(point, distance);
                if (IsInGrid(next, distance) && !IsInNeighborhood(next, distance))
                    SetPoint(next);
            }
        }
    }

    protected virtual void InitializeGrid()
    {
        // Makes the diagonal of a cell equal to minDist. With the defaults a cell is about 0.707
        // wide, and 10 / 0.707 = 14.14 rounds up to 15 cells a side. minDist, width and height
        // have to be above zero.
        gridSize = minDist / 1.4142135f;
        gridWidth = (int)MathF.Ceiling(width / gridSize);
        gridHeight = (int)MathF.Ceiling(height / gridSize);
        Log.Info($"gridSize {gridSize} gridWidth {gridWidth} gridHeight {gridHeight}");
        grid = new T[gridWidth, gridHeight];
        // Empty cells hold a point that is not enabled instead of null, so IsInNeighborhood can
        // read enable without a null check.
        for (var x = 0; x < gridWidth; x++)
        {
            for (var y = 0; y < gridHeight; y++)
                grid[x, y] = new T();
        }
        processList_.Clear();
        sampleList.Clear();
    }

    protected virtual void SetPoint(T point)
    {
        processList_.Add(point);
        sampleList.Add(point);
        var (x, y) = GetGridIndex(point.position.X, point.position.Y);
        grid[x, y] = point;
    }

    protected virtual T GeneratePoint(Vector2 pos)
    {
        var point = new T();
        point.SetPosition(pos);
        return point;
    }

    protected virtual void InitializeFirstPoint() =>
        SetPoint(GeneratePoint(new Vector2(RandomNumbers.Range(0f, width), RandomNumbers.Range(0f, height))));

    /// <summary>The distance that other points keep from this one.</summary>
    protected virtual float GetminDist(T point) => minDist;

    protected virtual T PopRandomProcessList()
    {
        var index = RandomNumbers.Range(0, processList_.Count);
        var point = processList_[index];
        processList_.RemoveAt(index);
        return point;
    }

    protected virtual T GenerateRandomPointAround(T p, float minDistance)
    {
        // Any angle, and a distance from minDistance up to twice that: a second draw of 0.25 with
        // a minDistance of 1 gives 1.25.
        var (sin, cos) = MathF.SinCos(MathF.Tau * RandomNumbers.Range(0f, 1f));
        return GeneratePoint(p.position + new Vector2(cos, sin) * (minDistance * (1f + RandomNumbers.Range(0f, 1f))));
    }

    protected virtual bool IsInGrid(T p, float minDistance) =>
        p.position.X >= 0f && p.position.X <= width && p.position.Y >= 0f && p.position.Y <= height;

    protected virtual bool IsInDistance(T p, T p2, float minDistance) => Vector2.Distance(p.position, p2.position) < minDistance;

    /// <summary>How many cells around a point are searched for others.</summary>
    protected virtual int GetSearchGridNum() => 5;

    /// <summary>True if another point is nearer than that.</summary>
    protected virtual bool IsInNeighborhood(T p, float minDistance)
    {
        var (gx, gy) = GetGridIndex(p.position.X, p.position.Y);
        var reach = GetSearchGridNum();
        // The upper bound is exclusive: a reach of 5 covers the cells from gx − 5 to gx + 4. An
        // override of GetminDist that returns several times minDist needs a larger reach as well.
        for (var x = Math.Max(0, gx - reach); x < Math.Min(gx + reach, gridWidth); x++)
        {
            for (var y = Math.Max(0, gy - reach); y < Math.Min(gy + reach, gridHeight); y++)
            {
                if (grid[x, y].enable && IsInDistance(p, grid[x, y], minDistance))
                    return true;
            }
        }
        return false;
    }

    /// <summary>
    /// The clamp keeps points on the far edge, which IsInGrid accepts, inside the array: with cells
    /// of width 1 and a width of 10, x = 10 gives 10 and becomes 9.
    /// </summary>
    protected GridIndex GetGridIndex(float x, float y) => new(
        Math.Clamp((int)MathF.Floor(x / gridSize), 0, gridWidth - 1),
        Math.Clamp((int)MathF.Floor(y / gridSize), 0, gridHeight - 1));
}
