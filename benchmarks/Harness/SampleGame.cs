using System.Diagnostics;

namespace Benchmarks;

/// <summary>The packed sample game, run offscreen by the player and drawn by the real driver.</summary>
internal sealed class SampleGame : IDisposable
{
    private const string Player = "src/Player/bin/Release/net10.0/linux-x64/publish/Brennik.Player";

    private readonly Process process;

    /// <param name="tourCommand">What the tour is to do, such as "measure court".</param>
    /// <param name="dataFolder">Where the game keeps its files.</param>
    /// <param name="options">More options for the player.</param>
    public SampleGame(string tourCommand, string dataFolder, params string[] options)
        : this(tourCommand, dataFolder, draws: true, options)
    {
    }

    private SampleGame(string tourCommand, string dataFolder, bool draws, string[] options)
    {
        string[] arguments = ["--package", SampleAssets.Package, "--data", dataFolder, "--offscreen", "--size", $"{Benchmark.ScreenWidth}x{Benchmark.ScreenHeight}", .. options];
        var start = new ProcessStartInfo(Player, arguments) { RedirectStandardOutput = true, Environment = { ["TOUR"] = tourCommand } };
        start.Environment["GALLIUM_NOOP"] = draws ? null : "1";
        process = Process.Start(start)!;
    }

    /// <summary>The CPU time that the player's main thread has used so far.</summary>
    public TimeSpan MainThreadTime => Timing.MainThreadTime(process.Id);

    /// <summary>Runs the game with the GPU's work thrown away, which makes long runs quick.</summary>
    public static SampleGame WithoutDrawing(string tourCommand, string dataFolder, params string[] options) => new(tourCommand, dataFolder, draws: false, options);

    /// <summary>Reads the log up to a line that contains the text, and returns what follows it in that line.</summary>
    public string WaitFor(string text)
    {
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith("[error]", StringComparison.Ordinal))
                throw new InvalidOperationException($"The game logged: {line}");
            if (line.IndexOf(text, StringComparison.Ordinal) is >= 0 and var start)
                return line[(start + text.Length)..];
        }
        throw new InvalidOperationException($"The game ended before it logged \"{text}\".");
    }

    /// <summary>Lets a game that has been told to quit end by itself.</summary>
    public void WaitForExit()
    {
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }
}
