using System.Diagnostics;
using System.Numerics;
using Packer;

namespace Benchmarks;

/// <summary>What baking and querying the navigation mesh of a city of 256 x 256 cells costs.</summary>
internal sealed class NavigationMesh : Benchmark
{
    private const int Size = 256;
    private const int Queries = 200;

    public override void Run()
    {
        var random = new Random(1);
        var free = GeneratedMaps.City(Size, random);
        var start = Stopwatch.GetTimestamp();
        var floor = Outline.Of(Enumerable.Range(0, free.Length).Where(index => free[index]).Select(index => Square(index % Size, index / Size)));
        var data = NavMeshBaker.Bake([new NavRegion(floor.Offset(-0.2f), Height: 0f, Area: 0)]);
        Report.AtMost($"bake of a city into {data.Areas.Length:#,0} polygons", Stopwatch.GetElapsedTime(start).TotalSeconds, "s");

        NavMesh.AddData(data);
        var points = Array.ConvertAll(GeneratedMaps.FreeCells(free, Size, Queries + 1, random), cell => new Vector3(cell.X + 0.5f, 0f, cell.Y + 0.5f));
        var path = new NavMeshPath();
        var bytes = Measure("path between two random points", 350, i => NavMesh.CalculatePath(points[i], points[i + 1], NavAreas.All, path), runs: 15);
        bytes += Measure("nearest point", 1.7, i => NavMesh.SamplePosition(points[i] + new Vector3(0.7f, 0f, 0.7f), out _, 2f, NavAreas.All), runs: 2000);
        bytes += Measure("ray towards a random point", null, i => NavMesh.Raycast(points[i], points[i + 1], out _, NavAreas.All), runs: 500);
        Report.AtMost("allocated by these queries", bytes, "bytes", 0);

        var wall = new GameObject("wall").AddComponent<NavMeshObstacle>();
        var (milliseconds, _) = Timing.Median(() =>
        {
            wall.Transform.Position = points[random.Next(Queries)];
            NavMesh.SamplePosition(points[0], out _, 1f, NavAreas.All);
        }, warmUpRuns: 30, runs: 30);
        Report.AtMost("first query after an obstacle has changed", milliseconds, "ms");
        MeasureDoors();
    }

    /// <summary>Opens or shuts a door in a hall of many polygons and asks for a path past it each time.</summary>
    private static void MeasureDoors()
    {
        const int side = 100; // tiles
        const float tile = 4f; // metres
        NavMeshFindWay.ClearAll();
        NavMesh.RemoveAll();
        Vector3[] corners = [Vector3.Zero, new(0f, 0f, tile), new(tile, 0f, tile), new(tile, 0f, 0f)];
        NavMeshFindWay.AddNavMeshData(new NavMeshData
        {
            Vertices = [.. Enumerable.Range(0, side * side).SelectMany(i => corners.Select(corner => corner + new Vector3(i % side * tile, -10f, i / side * tile)))],
            VertexCounts = [.. Enumerable.Repeat(corners.Length, side * side)],
            Areas = new int[side * side],
        });
        NavMeshFindWay.NavObstacleHandle? door = null;
        var (milliseconds, _) = Timing.Median(() =>
        {
            if (door is { } shut)
                NavMeshFindWay.RemoveBlockWall(shut);
            door = door is null ? NavMeshFindWay.SetBlockWall(198f, 100f, 199f, 130f) : null;
            NavMeshFindWay.FindWay(190f, 115f, 210f, 116f, level: 0);
        }, warmUpRuns: 50, runs: 100);
        Report.AtMost($"door opened or shut among {side * side:#,0} polygons, and a path past it", milliseconds, "ms", 2);
    }

    private static Vector2[] Square(int x, int y) => [new(x, y), new(x + 1, y), new(x + 1, y + 1), new(x, y + 1)];

    private static long Measure(string what, double? goalMicroseconds, Action<int> query, int runs)
    {
        var (milliseconds, bytes) = Timing.Median(() =>
        {
            for (var i = 0; i < Queries; i++)
                query(i);
        }, warmUpRuns: runs, runs);
        Report.AtMost(what, milliseconds * 1000 / Queries, "µs", goalMicroseconds);
        return bytes;
    }
}
