/*
 * Draws 1,000 objects with 1,000 materials, so that none is shared, and reports the main thread's
 * CPU time for a frame as the mean of 40.
 */
namespace Benchmarks;

/// <summary>What the driver costs the main thread when every object has a material of its own.</summary>
internal sealed class ManyMaterials : Benchmark
{
    private const int Frames = 40;

    public override bool NeedsDisplay => true;

    public override bool NeedsRealDriver => true;

    public override void Run()
    {
        foreach (var (index, renderer) in Crowd.Create(1000, materialCount: 1000).Index())
            renderer.SharedMaterial!.SetColor("_MainColor", new Color(index / 1000f, 0.5f, 1f));
        // A first round goes unmeasured, to keep the cost of first use out of the figure.
        RunFrames();
        var before = Timing.MainThreadTime(Environment.ProcessId);
        RunFrames();
        Report.AtMost("1,000 materials, real driver, main thread", (Timing.MainThreadTime(Environment.ProcessId) - before).TotalMilliseconds / Frames, "ms", 15);
    }

    private static void RunFrames()
    {
        for (var i = 0; i < Frames; i++)
            Frame.Run();
    }
}
