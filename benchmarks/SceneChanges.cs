using System.Diagnostics;

namespace Benchmarks;

/// <summary>Whether swapping a mesh or destroying a root object gets dearer with the number of other objects.</summary>
internal sealed class SceneChanges : Benchmark
{
    private const int Swaps = 200;

    // A cost that is linear in the number of others would give 10; cache misses explain a little above 1.
    private const double GoalRatio = 3;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        DestroyRoots(50_000); // warms up the JIT compiler
        var (fewRoots, manyRoots) = (DestroyRoots(10_000), DestroyRoots(100_000));
        Report.AtMost("destroying 100,000 root objects", manyRoots, "ms");
        Report.AtMost("for each object, compared with 10,000", manyRoots / 10 / fewRoots, "times", GoalRatio);

        var (fewUsers, manyUsers) = (SwapMeshes(1000), SwapMeshes(10_000));
        Report.AtMost("200 mesh swaps among 10,000 users of the mesh", manyUsers * 1000, "µs");
        Report.AtMost("compared with 1,000 users", manyUsers / fewUsers, "times", GoalRatio);
    }

    private static double DestroyRoots(int count)
    {
        var roots = Enumerable.Range(0, count).Select(static _ => new GameObject("root")).ToArray();
        GC.Collect();
        var start = Stopwatch.GetTimestamp();
        foreach (var root in roots)
            EngineObject.DestroyNow(root);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static double SwapMeshes(int users)
    {
        var filters = Crowd.Create(users, materialCount: 1, meshCount: 1).Select(static renderer => renderer.GetComponent<MeshFilter>()!).ToArray();
        var (shared, other) = (filters[0].SharedMesh, Crowd.Ring(4));
        var random = new Random(1);
        return Timing.Median(() =>
        {
            for (var i = 0; i < Swaps / 2; i++)
            {
                var filter = filters[random.Next(users)];
                filter.SharedMesh = other;
                filter.SharedMesh = shared;
            }
        }, warmUpRuns: 5000).Milliseconds;
    }
}
