namespace Benchmarks;

/// <summary>What LOD and culling save in the real frame of the town stop.</summary>
internal sealed class TownWithoutLod : Benchmark
{
    private const double Goal = 75; // percent; the houses are cheap even in full

    public override void Run()
    {
        var with = TourStop.Measure("town").Wall;
        var without = TourStop.Measure("town", "--run", "5:require('stops.town.stop').SwitchOff()").Wall;
        Report.AtMost("real frame with LOD and culling off", without, "ms");
        Report.AtMost("the frame with them, as a part of that", 100 * with / without, "%", Goal);
    }
}
