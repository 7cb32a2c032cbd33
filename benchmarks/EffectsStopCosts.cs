using System.Diagnostics;

namespace Benchmarks;

/// <summary>What each switch of the effects stop adds to the frame, with the others as the stop starts.</summary>
internal sealed class EffectsStopCosts : Benchmark
{
    private const int SettlingFrames = 3;
    private const int MeasuredFrames = 9;

    // Each switch is measured off and on back to back, since timings drift. Its first flip goes to its camera path and viewpoint.
    private static readonly string Script = $$"""
        require("tour").OnArrival(function(visit) visit:Run(function()
          local function measure(toggle, isOn)
            toggle.IsOn = isOn
            for _ = 1, {{SettlingFrames}} do Wait.Frame() end
            for _ = 0, {{MeasuredFrames}} do print_log("Tick") Wait.Frame() end
          end
          for _, page in ipairs(require("stops.effects.switches")) do
            for _, effect in ipairs(page) do
              local toggle = visit.Switches[page.title .. "/" .. effect[1]]
              local wasOn = toggle.IsOn
              print_log("Switch: " .. (page.path .. ", " .. page.title .. ": " .. effect[1]):lower())
              visit.ChooseView(effect.view or "By the pond")
              toggle.IsOn = not wasOn
              measure(toggle, false)
              measure(toggle, true)
              toggle.IsOn = wasOn
            end
          end
          print_log("Switch: ")
        end) end)
        """;

    public override void Run()
    {
        using var data = new TemporaryFolder();
        using var game = new SampleGame("visit effects", data.Path, "--run", "3:" + Script);
        while (game.WaitFor("Switch:").Trim() is { Length: > 0 } effect)
        {
            var off = MedianFrame(game);
            Report.AtMost($"added by {effect}", MedianFrame(game) - off, "ms");
        }
    }

    private static double MedianFrame(SampleGame game)
    {
        var times = new double[MeasuredFrames];
        game.WaitFor("Tick");
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            game.WaitFor("Tick");
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[times.Length / 2];
    }
}
