using System.Diagnostics;
using System.Globalization;

namespace Benchmarks;

/// <summary>
/// The longest frame while each stop of the sample game's tour is entered, played and left, with the control or the script line that
/// was at work in it. <c>TOUR="hitches ui" ./play</c> logs further ones.
/// </summary>
internal sealed class TourHitches : Benchmark
{
    private const string Packer = "src/Packer/bin/Release/net10.0/linux-x64/Brennik.Packer";
    private const double LongestFrame = 33; // milliseconds
    private const int Rounds = 3;

    public override void Run()
    {
        using var servers = Process.Start(new ProcessStartInfo(Packer, ["servers", "out/game/download"]) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        var address = servers.StandardOutput.ReadLine()!;
        using var data = new TemporaryFolder();
        using var stalls = new MachineStalls();
        foreach (var stop in TourStop.Names)
        {
            // The first round downloads what the stop shows, and other programs only ever add to the longest frame.
            var (milliseconds, step) = Enumerable.Range(0, Rounds).Select(_ => Measure(stop, address, data.Path, stalls)).MinBy(static frame => frame.Milliseconds);
            Report.AtMost($"{stop}, at {step}", milliseconds, "ms", LongestFrame);
        }
        servers.StandardInput.Close();
        servers.WaitForExit();
    }

    private static (double Milliseconds, string Step) Measure(string stop, string server, string data, MachineStalls stalls)
    {
        using var game = SampleGame.WithoutDrawing($"hitches {stop}", data, "--server", server);
        while (true)
        {
            // Such as "12.3 ms until 4567.890 s, ui: Close", the longest first.
            var frame = game.WaitFor("Long frame: ").Split([" ms until ", " s, "], 3, StringSplitOptions.None);
            var (milliseconds, end) = (double.Parse(frame[0], CultureInfo.InvariantCulture), double.Parse(frame[1], CultureInfo.InvariantCulture));
            if (stalls.Overlap(end - milliseconds / 1000.0, end))
                continue;
            game.WaitForExit();
            return (milliseconds, frame[2]);
        }
    }
}
