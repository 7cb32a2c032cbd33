using System.Diagnostics;
using Brennik;

namespace Benchmarks;

/// <summary>What it costs to take a small object from its pool and to give it back.</summary>
internal sealed class PooledSpawns : Benchmark
{
    private const int Batch = 1000;

    public override void Run()
    {
        var pool = GameObjectPool.Instance;
        var template = new GameObject("spark");
        var parent = new GameObject("parent").Transform;
        var best = double.PositiveInfinity;
        var allocated = 0L;
        for (var batch = 0; batch < 300; batch++)
        {
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Batch; i++)
                pool.Free(pool.Spawn(template, parent));
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / Batch);
            allocated = GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        Report.AtMost("spawn of a small object from its pool, and its return", best, "µs", 5);
        Report.AtMost("allocated by that", (double)allocated / Batch, "bytes", 0);
        pool.Clear();
        EngineObject.DestroyNow(template);
        EngineObject.DestroyNow(parent.GameObject);
    }
}
