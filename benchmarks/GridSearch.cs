/*
 * Times searches on a maze and a city map made from one seeded random sequence. Measure loads a
 * map into a grid, then repeats the same chain of searches and divides the median run by their
 * number: 50 ms a run is 0.5 ms a search.
 */
using Brennik;

namespace Benchmarks;

/// <summary>What a search between two random cells of the logic grid costs on average.</summary>
internal sealed class GridSearch : Benchmark
{
    private const int Size = 512;
    private const int Searches = 100;

    public override void Run()
    {
        var random = new Random(1);
        Measure("maze", GeneratedMaps.Maze(Size, pitch: 32, random), random);
        Measure("city", GeneratedMaps.City(Size, random), random);
    }

    private static void Measure(string map, bool[] free, Random random)
    {
        var grid = new GridFindWay(Size, Size);
        grid.LoadData(Size, Size, GroundGridFormat.Encode(Array.ConvertAll(free, isFree => (byte)(isFree ? GroundType.Walkable : GroundType.Block))));
        // One cell more than there are searches, as each search starts where the last one ended.
        var cells = GeneratedMaps.FreeCells(free, Size, Searches + 1, random);
        var (milliseconds, bytes) = Timing.Median(() =>
        {
            for (var i = 0; i < Searches; i++)
                grid.FindWay(cells[i].X, cells[i].Y, cells[i + 1].X, cells[i + 1].Y);
        }, warmUpRuns: 3, runs: 7);
        Report.AtMost($"search in a {map} of {Size} x {Size} cells", milliseconds / Searches, "ms", 2);
        Report.AtMost("allocated by such a search", bytes / Searches, "bytes", 0);
    }
}
