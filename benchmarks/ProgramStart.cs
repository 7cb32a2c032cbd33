using System.Diagnostics;

namespace Benchmarks;

/// <summary>How long a player waits for the sample game: from the start of the program until the court's first frame has been drawn.</summary>
internal sealed class ProgramStart : Benchmark
{
    private const int Rounds = 5;

    public override void Run()
    {
        var data = Directory.CreateTempSubdirectory("start").FullName;
        var seconds = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
            seconds[round] = Measure(data);
        Directory.Delete(data, recursive: true);
        Array.Sort(seconds);
        Report.AtMost("start of the program to the court's first drawn frame", seconds[Rounds / 2], "s", 1.5);
    }

    private static double Measure(string data)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = new SampleGame("open court", data, "--screenshot", Path.Join(data, "court.png"));
        game.WaitFor("Arrived at court");
        // The player logs this once it has read the frame back, for which the driver must have finished it.
        game.WaitFor("Saving the last frame");
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
