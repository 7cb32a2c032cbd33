using System.Diagnostics;
using Benchmarks;

const string childOption = "--child";

var all = Benchmark.All().ToList();
if (args is [childOption, var heading])
{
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
return chosen.Count(benchmark => !RunInChild(benchmark)) == 0 ? 0 : 1;

static void RunHere(Benchmark benchmark)
{
    Log.Filter = LogKind.Warning;
    if (benchmark.NeedsDisplay)
        Display.Open("Bench", Benchmark.ScreenWidth, Benchmark.ScreenHeight, offscreen: true);
    benchmark.Run();
    Display.Close();
}

static bool RunInChild(Benchmark benchmark)
{
    Console.WriteLine(benchmark.Heading);
    // The driver throws all drawing away: what remains is the work of the CPU.
    var start = new ProcessStartInfo(Environment.ProcessPath!, [childOption, benchmark.Heading]) { Environment = { ["GALLIUM_NOOP"] = "1" } };
    if (benchmark.NeedsRealDriver)
        start.Environment.Remove("GALLIUM_NOOP");
    using var child = Process.Start(start)!;
    child.WaitForExit();
    if (child.ExitCode != 0)
        Console.WriteLine($"  failed with exit code {child.ExitCode}");
    return child.ExitCode == 0;
}
