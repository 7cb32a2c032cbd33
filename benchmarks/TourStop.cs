using System.Diagnostics;
using System.Globalization;

namespace Benchmarks;

/// <summary>What a frame at one stop of the sample game's tour costs when it is really drawn.</summary>
internal sealed class TourStop(string name) : Benchmark
{
    /// <summary>Milliseconds a frame on eight cores without a GPU, for the stops that have a goal.</summary>
    private static readonly Dictionary<string, double> Goals = new()
    {
        ["actors"] = 50,
        ["court"] = 33,
        ["terrain"] = 50,
    };

    public override string Heading => $"tour stop {name}";

    public static IEnumerable<Benchmark> ForAllStops() =>
        Directory.GetDirectories("game/lua/stops").Select(folder => new TourStop(Path.GetFileName(folder)));

    public override void Run()
    {
        var data = Directory.CreateTempSubdirectory("stop").FullName;
        using (var game = new SampleGame($"measure {name}", data))
        {
            var frames = int.Parse(game.WaitFor("Measuring ").Split(' ')[0], CultureInfo.InvariantCulture);
            var (start, mainThreadStart) = (Stopwatch.GetTimestamp(), game.MainThreadTime);
            game.WaitFor($"Measured {name}");
            var (wall, mainThread) = (Stopwatch.GetElapsedTime(start), game.MainThreadTime - mainThreadStart);
            Report.AtMost($"real frame at {ScreenWidth} x {ScreenHeight}, wall time", wall.TotalMilliseconds / frames, "ms", Goals.TryGetValue(name, out var goal) ? goal : null);
            Report.AtMost("of that on the main thread", mainThread.TotalMilliseconds / frames, "ms");
        }
        Directory.Delete(data, recursive: true);
    }
}
