/*
 * Measures the weather stop in a new run of the game for each setting, with a Lua snippet that
 * chooses the setting once the stop is ready. Run takes the sunny frame first, because the cost of
 * each switch is its own frame less that one. These differences have no goal, and one can be
 * negative where a choice is cheaper than the default.
 */
namespace Benchmarks;

/// <summary>The weather stop's frame in a storm, and what each of its switches adds to a sunny morning.</summary>
internal sealed class WeatherCosts : Benchmark
{
    private const double GoalMilliseconds = 50;

    /// <summary>
    /// Each snippet is pasted into the script that Measure builds, after the local variable stop is
    /// set, so it can use that name.
    /// </summary>
    private static readonly (string What, string Lua)[] Switches =
    [
        ("the scattering sky instead", "stop.ChooseSky(2)"),
        ("the gradient sky instead", "stop.ChooseSky(3)"),
        ("the painted sky instead", "stop.ChooseSky(4)"),
        ("the fading sky instead", "stop.ChooseSky(5)"),
        ("rain", "stop.ChooseWeather(2)"),
        ("the cloud dome", "stop.Switch('Clouds/Dome', true)"),
        ("marched clouds", "stop.Switch('Clouds/Marched', true)"),
        ("volume clouds", "stop.Switch('Clouds/Volume', true)"),
        ("cartoon clouds", "stop.Switch('Clouds/Cartoon', true)"),
        ("sun shafts", "stop.Switch('Shafts', true)"),
        ("volumetric fog", "stop.Switch('Volumetric fog', true)"),
        ("standing in the fog area", "require('stops.weather.air_and_water').GoTo('mist')"),
        ("standing at the reflecting pond", "require('stops.weather.air_and_water').GoTo('bank')"),
        ("diving", "require('stops.weather.air_and_water').GoTo('dived')"),
    ];

    public override void Run()
    {
        // An empty snippet leaves the stop as it is when entered.
        var sunny = Measure("");
        Report.AtMost("real frame in sun", sunny, "ms", GoalMilliseconds);
        Report.AtMost("real frame in a storm", Measure("stop.ChooseWeather(3)"), "ms", GoalMilliseconds);
        foreach (var (what, lua) in Switches)
            Report.AtMost($"  added by {what}", Measure(lua) - sunny, "ms");
    }

    // The script waits for the stop to be entered, which the frames for settling follow.
    private static double Measure(string lua) => TourStop.Measure("weather", "--run",
        $"3:Wait.Run(function() local stop = require('stops.weather.stop') while not stop.Day do Wait.Frame() end {lua} end)").Wall;
}
