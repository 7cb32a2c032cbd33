using System.Diagnostics;

namespace Benchmarks;

/// <summary>How long a player waits: from the start of the program to the first picture that the sample game's scripts have made.</summary>
internal static class GameStart
{
    private const string Player = "src/Player/bin/Release/net10.0/linux-x64/Brennik.Player";
    private const string Package = "out/game/packaged";
    private const string Shown = "the court is there";
    private const int Runs = 3;

    // The game's scripts take their loading screen away once there is something to see.
    private const string Watch = $"""
        Wait.Run(function()
          while Engine.GameObject.Find("Loading"):GetComponent(Engine.Canvas).Enabled do Wait.Frame() end
          Wait.EndOfFrame()
          Log.Info("{Shown}")
          Engine.Application.Quit()
        end)
        """;

    public static void Run()
    {
        var data = Directory.CreateTempSubdirectory("bench").FullName;
        var best = Enumerable.Range(0, Runs).Min(_ => Measure(data));
        Directory.Delete(data, recursive: true);
        Report.AtMost("start of the program to the scripts' first picture", best, "s", 1.5);
    }

    private static double Measure(string data)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(Player, ["--package", Package, "--data", data, "--offscreen", "--frames", "3000", "--run", $"3:{Watch}"])
        {
            RedirectStandardOutput = true,
        })!;
        var seconds = double.PositiveInfinity;
        while (game.StandardOutput.ReadLine() is { } line)
        {
            if (line.EndsWith(Shown, StringComparison.Ordinal))
                seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        game.WaitForExit();
        return seconds;
    }
}
