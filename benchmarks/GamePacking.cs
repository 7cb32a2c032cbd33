/*
 * Runs the packer as a separate process on a generated game and reports time and peak memory. The
 * runs share one output folder, and between them the game is changed by one file, one shared
 * material, one renamed folder and finally its bundle rules. The order therefore matters: the
 * first figure needs an empty output, and the later ones start from what the run before has left.
 */
using System.Diagnostics;

namespace Benchmarks;

/// <summary>How long an author waits for the packer, for the first time and after a change, and how much memory it takes.</summary>
internal sealed class GamePacking : Benchmark
{
    /// <summary>
    /// The path is relative, so the benchmark needs a Release build of the packer and a working
    /// directory that contains src.
    /// </summary>
    private const string Packer = "src/Packer/bin/Release/net10.0/linux-x64/Brennik.Packer";

    public override void Run()
    {
        using var folder = new TemporaryFolder();
        var game = new GeneratedGame(Path.Join(folder.Path, "game"));
        var (first, memory) = Pack(folder.Path);
        Report.AtMost("first pack of 1,400 files", first, "s", 4);
        Report.AtMost("memory for that", memory, "MB", 600);
        Report.AtMost("nothing has changed", Pack(folder.Path).Seconds, "s", 0.5);
        game.Write("sounds/s0/new.txt", "new"u8.ToArray());
        Report.AtMost("a file was added", Pack(folder.Path).Seconds, "s", 1);
        File.AppendAllText(Path.Join(game.Folder, "common/materials/wood.mat"), "\n");
        Report.AtMost("a material that many use was changed", Pack(folder.Path).Seconds, "s", 1);
        Directory.Move(Path.Join(game.Folder, "prefabs/p0"), Path.Join(game.Folder, "prefabs/renamed"));
        Report.AtMost("a folder of prefabs was renamed", Pack(folder.Path).Seconds, "s", 1);
        // The memory must not depend on how the files are divided.
        game.Write("pack.json", """{ "bundles": { "": "all" } }"""u8.ToArray());
        Report.AtMost("memory for all in one bundle", Pack(folder.Path).Megabytes, "MB", 600);
    }

    private static (double Seconds, double Megabytes) Pack(string folder)
    {
        var start = Stopwatch.GetTimestamp();
        using var process = Process.Start(new ProcessStartInfo(Packer, ["pack", $"{folder}/game", $"{folder}/out"]) { RedirectStandardOutput = true })!;
        var peak = 0L;
        // Polls about every 10 ms until the process ends. Refresh drops the cached figures,
        // without which the peak would stay at the first reading.
        while (!process.WaitForExit(10))
        {
            try
            {
                process.Refresh();
                peak = Math.Max(peak, process.PeakWorkingSet64);
            }
            catch (InvalidOperationException)
            {
                // It has just ended.
            }
        }
        return process.ExitCode == 0
            ? (Stopwatch.GetElapsedTime(start).TotalSeconds, peak / 1e6)
            : throw new InvalidOperationException("The game couldn't be packed.");
    }
}
