using System.Diagnostics;

namespace Benchmarks;

/// <summary>How long a player waits for the sample game: from the start of the program until its first frame has really been drawn.</summary>
internal sealed class ProgramStart : Benchmark
{
    private const int Rounds = 5;

    public override void Run()
    {
        Report.AtMost("start of the program to the game's first drawn frame", Median("first"), "s", 2);
        Report.AtMost("the same when it opens at the court", Median("court"), "s", 1.5);
    }

    private static double Median(string stop)
    {
        using var data = new TemporaryFolder();
        // The first start fills the driver's shader cache and records the player's start-up profile.
        Measure(stop, data.Path);
        return Enumerable.Range(0, Rounds).Select(_ => Measure(stop, data.Path)).Order().ElementAt(Rounds / 2);
    }

    private static double Measure(string stop, string data)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = new SampleGame($"open {stop}", data, "--screenshot", Path.Join(data, "first.png"));
        game.WaitFor("Arrived at");
        // The player logs this once it has read the frame back, for which the driver must have finished it.
        game.WaitFor("Saving the last frame");
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        game.WaitForExit();
        return seconds;
    }
}
