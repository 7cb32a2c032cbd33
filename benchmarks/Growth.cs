using System.Runtime;

namespace Benchmarks;

/// <summary>
/// How costs grow with the number of things: all is done for some of them and for four times as many, mostly making them, drawing some
/// frames and removing them one by one. A cost that grows like the number gives 4, one that grows like its square 16.
/// </summary>
internal sealed partial class Growth : Benchmark
{
    private const int Factor = 4;
    private const double Goal = 5; // times
    private const int MaxAllocated = 200_000_000; // bytes in a run
    private const int MinRounds = 5, MaxRounds = 20;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        using var folder = new TemporaryFolder();
        SetUp(folder.Path);
        foreach (var (things, count, prepare) in Cases)
        {
            var (few, many) = (prepare(count), prepare(count * Factor));
            // The two are measured in turns, since whatever else the machine does may last for many rounds.
            var ratios = new List<double>();
            while (ratios.Count < MinRounds || (ratios.Count < MaxRounds && MedianOf(ratios) > Goal))
            {
                // As often as it takes for as many things, so that both use the same amount of fresh memory.
                var fewTime = Measure(few, Factor);
                ratios.Add(Measure(many, 1) * Factor / fewTime);
            }
            Report.AtMost($"{count * Factor:#,0} {things}, against {count:#,0}", MedianOf(ratios), "times", Goal);
        }
    }

    private static double MedianOf(List<double> values) => values.Order().ElementAt(values.Count / 2);

    /// <summary>The CPU time of doing something several times, in milliseconds.</summary>
    private static double Measure(Action action, int times)
    {
        // A garbage collection would mostly fall into the larger run.
        GC.TryStartNoGCRegion(MaxAllocated);
        var start = Timing.ThreadTime;
        for (var i = 0; i < times; i++)
            action();
        var time = (Timing.ThreadTime - start).TotalMilliseconds;
        if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion)
            GC.EndNoGCRegion();
        return time;
    }
}
