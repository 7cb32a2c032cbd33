using System.Diagnostics;

namespace Benchmarks;

/// <summary>How long a player waits for the sample game: from the start of the program until its scripts have built the first picture.</summary>
internal static class ProgramStart
{
    private const string OpenedText = "The court is open"; // the game's own words
    private const int Rounds = 5;

    /// <param name="program">The player's program.</param>
    /// <param name="package">The packed game.</param>
    public static void Run(string program, string package)
    {
        var data = Directory.CreateTempSubdirectory("start").FullName;
        var seconds = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
            seconds[round] = Measure(program, ["--package", package, "--data", data, "--offscreen"]);
        Directory.Delete(data, recursive: true);
        Array.Sort(seconds);
        Report.AtMost("start of the program to the scripts' first picture", seconds[Rounds / 2], "s", 1.5);
    }

    private static double Measure(string program, string[] arguments)
    {
        var start = Stopwatch.GetTimestamp();
        using var player = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
        var isOpen = false;
        while (!isOpen && player.StandardOutput.ReadLine() is { } line)
            isOpen = line.Contains(OpenedText);
        var time = Stopwatch.GetElapsedTime(start).TotalSeconds;
        player.Kill();
        player.WaitForExit();
        return isOpen ? time : throw new InvalidOperationException("The game ended before it was open.");
    }
}
