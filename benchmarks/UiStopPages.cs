/*
 * Reads the names of the menu's pages from its Lua source and measures the UI stop once for each,
 * with a script that opens the page on arrival.
 */
using System.Text.RegularExpressions;

namespace Benchmarks;

/// <summary>The UI stop's frame with each page of its menu open.</summary>
internal sealed partial class UiStopPages : Benchmark
{
    private const double GoalMilliseconds = 50;

    public override void Run()
    {
        foreach (Match line in PageLine().Matches(File.ReadAllText("game/lua/stops/ui/pages.lua")))
        {
            var page = line.Groups[1].Value;
            var (wall, _) = TourStop.Measure("ui", "--run", $"3:require('tour').OnArrival(function(visit) visit.Menu:Open('{page}') end)");
            Report.AtMost($"real frame with the page \"{page}\"", wall, "ms", GoalMilliseconds);
        }
    }

    /// <summary>
    /// Matches a line that starts with two spaces, a quoted word and a comma; the word is the
    /// page's name.
    /// </summary>
    [GeneratedRegex("""^  "(\w+)",""", RegexOptions.Multiline)]
    private static partial Regex PageLine();
}
