namespace Benchmarks;

/// <summary>The effects stop's frame, and what each of its render features adds to it.</summary>
internal sealed class EffectsStopCosts : Benchmark
{
    private const double GoalMilliseconds = 50;

    private static readonly string[] Additions = ["Polished floor", "Lens flare", "Heat haze", "Height fog", "Ground mist", "Gradient ring"];

    public override void Run()
    {
        var usual = Measure("Pond reflection", isOn: true);
        Report.AtMost("real frame with bloom, grading and the pond's reflection", usual, "ms", GoalMilliseconds);
        Report.AtMost("  of which the reflection", usual - Measure("Pond reflection", isOn: false), "ms");
        foreach (var effect in Additions)
            Report.AtMost($"  added by {effect.ToLowerInvariant()}", Measure(effect, isOn: true) - usual, "ms");
    }

    private static double Measure(string effect, bool isOn) => TourStop.Measure("effects", "--run",
        "3:Wait.Run(function() local stop = require('stops.effects.stop') while not stop.Root do Wait.Frame() end "
        + $"stop.Root:Find('{effect}').GameObject:SetActive({(isOn ? "true" : "false")}) end)").Wall;
}
