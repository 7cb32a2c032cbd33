/*
 * Runs the chosen benchmarks one after another, each in a child process started from this same
 * executable with its heading as argument. The child prints its rows, and the parent passes them
 * on and counts goals from their text. The exit code is 2 if no heading matches, 1 if a child
 * failed and 0 otherwise, even when goals were missed.
 */
using System.Diagnostics;
using Benchmarks;

const string childOption = "--child";

var all = Benchmark.All().ToList();
if (args is [childOption, var heading])
{
    // Headings must be unique, or Single throws.
    RunHere(all.Single(benchmark => benchmark.Heading == heading));
    return 0;
}

var chosen = all.FindAll(benchmark => args.Length == 0 || args.Any(word => benchmark.Heading.Contains(word, StringComparison.OrdinalIgnoreCase)));
if (chosen.Count == 0)
{
    Console.Error.WriteLine($"No benchmark matches. There are: {string.Join(", ", all.Select(benchmark => benchmark.Heading))}");
    return 2;
}
Report.Begin();
var summary = new Summary();
foreach (var benchmark in chosen)
    RunInChild(benchmark, summary);
summary.Write();
return summary.HasFailures ? 1 : 0;

static void RunHere(Benchmark benchmark)
{
    Log.Filter = LogKind.Warning;
    if (benchmark.NeedsDisplay)
        Display.Open("Bench", Benchmark.ScreenWidth, Benchmark.ScreenHeight, offscreen: true);
    benchmark.Run();
    Display.Close();
}

static void RunInChild(Benchmark benchmark, Summary summary)
{
    var timeLimit = TimeSpan.FromMinutes(10);
    Console.WriteLine(benchmark.Heading);
    // The driver throws all drawing away: what remains is the work of the CPU.
    var start = new ProcessStartInfo(Environment.ProcessPath!, [childOption, benchmark.Heading])
    {
        Environment = { ["GALLIUM_NOOP"] = benchmark.NeedsRealDriver ? null : "1" },
        RedirectStandardOutput = true,
    };
    using var child = Process.Start(start)!;
    // Killing the child closes its output, which ends the loop below, and its exit code then makes
    // it count as failed.
    using var limit = new Timer(_ =>
    {
        Console.WriteLine($"  not finished after {timeLimit.TotalMinutes} minutes");
        child.Kill();
    }, null, timeLimit, Timeout.InfiniteTimeSpan);
    // Reads to the end before waiting, since a child would block on a full pipe.
    while (child.StandardOutput.ReadLine() is { } row)
    {
        Console.WriteLine(row);
        summary.AddRow(benchmark.Heading, row);
    }
    child.WaitForExit();
    if (child.ExitCode == 0)
        return;
    Console.WriteLine($"  failed with exit code {child.ExitCode}");
    summary.AddFailure(benchmark.Heading);
}
