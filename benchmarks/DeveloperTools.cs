/*
 * Measures a bare frame first, then the same frame with the closed tools and the diagnostics
 * component added, and reports the difference. It then opens the log page, floods the log from two
 * threads and times the open console. The steps share the manager and the log, so the baseline
 * must come before the tools become part of the frame.
 */
using System.Diagnostics;
using Brennik;

namespace Benchmarks;

/// <summary>What the developer tools add to a frame while they are closed, and how the log console copes with a flood.</summary>
internal sealed class DeveloperTools : Benchmark
{
    private const int FloodLines = 100_000;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        using var data = new TemporaryFolder();
        Application.Start(new ApplicationInfo { IsDevelopmentBuild = true, PersistentDataFolder = data.Path });
        Log.Output = TextWriter.Null;
        var manager = RuntimeGUIMgr.Instance;

        var empty = Timing.Median(Frame.Run, warmUpRuns: 3000, runs: 3000);
        new GameObject("Diagnostics").AddComponent<DiagnosticsSystem>();
        Gui.Pass += manager.OnGUI;
        var closed = Timing.Median(RunFrame, warmUpRuns: 3000, runs: 3000);
        // Noise can make the second median the smaller one, hence the floor of 0. A difference of
        // 0.004 ms is reported as 4 µs.
        Report.AtMost("added to a frame by the closed tools and diagnostics bench", Math.Max(closed.Milliseconds - empty.Milliseconds, 0) * 1000, "µs", 10);
        Report.AtMost("allocated by such a frame", closed.Bytes, "bytes", 0);

        manager.ForceOpenGUI();
        manager.Init();
        manager.GetDebugGUI().ShowPage("日志");
        Log.Filter = LogKind.Info;
        var start = Stopwatch.GetTimestamp();
        var otherThread = Task.Run(() => Flood(FloodLines / 5));
        Flood(FloodLines - FloodLines / 5);
        otherThread.Wait();
        // This frame belongs to the timed part, so work that the console leaves until its next
        // update is counted too.
        RunFrame();
        Report.AtMost("100,000 log lines, a fifth from another thread", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        Report.AtMost("a frame with the full log console open", Timing.Median(RunFrame).Milliseconds, "ms", 2);

        Application.End();

        void RunFrame()
        {
            manager.Update();
            Frame.Run();
        }
    }

    private static void Flood(int lines)
    {
        Action<string, EngineObject?>[] severities = [Log.Info, Log.Warning, Log.Error];
        for (var i = 0; i < lines; i++)
            severities[i % severities.Length]($"Line {i} of a flood of log messages", null);
    }
}
