using System.Diagnostics;
using System.Globalization;

namespace Benchmarks;

/// <summary>What a frame at one stop of the sample game's tour costs when it is really drawn.</summary>
internal sealed class TourStop(string name) : Benchmark
{
    /// <summary>Milliseconds a frame on eight cores without a GPU.</summary>
    private const double Goal = 33;

    public override string Heading => $"tour stop {name}";

    public static IEnumerable<string> Names => Directory.GetDirectories("game/lua/stops").Select(static folder => Path.GetFileName(folder)).Order();

    public static IEnumerable<Benchmark> ForAllStops() => Names.Select(static stop => new TourStop(stop));

    /// <summary>The milliseconds of a frame at a stop; the options are the player's.</summary>
    public static (double Wall, double MainThread) Measure(string stop, params string[] options)
    {
        using var data = new TemporaryFolder();
        using var game = new SampleGame($"measure {stop}", data.Path, options);
        var frames = int.Parse(game.WaitFor("Measuring ").Split(' ')[0], CultureInfo.InvariantCulture);
        var (start, mainThreadStart) = (Stopwatch.GetTimestamp(), game.MainThreadTime);
        game.WaitFor($"Measured {stop}");
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames, (game.MainThreadTime - mainThreadStart).TotalMilliseconds / frames);
    }

    public override void Run()
    {
        var (wall, mainThread) = Measure(name);
        Report.AtMost($"real frame at {ScreenWidth} x {ScreenHeight}, wall time", wall, "ms", Goal);
        Report.AtMost("of that on the main thread", mainThread, "ms");
        Report.AtMost("allocated by all threads in a frame, live counters paused", MeasureAllocations(), "bytes", 0);
    }

    /// <summary>The mean in whole bytes, like that of <see cref="Timing.Median"/>.</summary>
    private long MeasureAllocations()
    {
        using var data = new TemporaryFolder();
        using var game = SampleGame.WithoutDrawing($"allocations {name}", data.Path);
        return (long)double.Parse(game.WaitFor("Bytes a frame: "), CultureInfo.InvariantCulture);
    }
}
