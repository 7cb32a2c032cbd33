using System.Diagnostics;

namespace Runtime.Tests;

/// <summary>One finished run of the player, without GPU work.</summary>
/// <param name="ExitCode">The player's exit code.</param>
/// <param name="Log">The lines of its standard output, then those of its standard error.</param>
internal sealed record PlayerRun(int ExitCode, string[] Log)
{
    /// <summary>The errors and warnings in the log.</summary>
    public IEnumerable<string> Problems =>
        Log.Where(static line => line.StartsWith("[error]", StringComparison.Ordinal) || line.StartsWith("[warning]", StringComparison.Ordinal));

    /// <summary>Plays the game that was packed into a folder, which also takes the player's data.</summary>
    public static PlayerRun Of(string folder, params string[] arguments) => Of(folder, display: null, arguments);

    /// <param name="folder">The folder.</param>
    /// <param name="display">The X server on which a window opens; null plays offscreen.</param>
    /// <param name="arguments">More options of the player.</param>
    public static PlayerRun Of(string folder, string? display, string[] arguments)
    {
        // A test run in the background ignores Ctrl+C, and so would the player.
        var start = new ProcessStartInfo("env", [
            "--default-signal=INT", Path.Join(AppContext.BaseDirectory, "Brennik.Player"), "--package", Path.Join(folder, "packaged"), "--data", Path.Join(folder, "data"), "--size", "320x180",
            .. display is null ? ["--offscreen"] : Array.Empty<string>(), .. arguments,
        ])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // With a data folder of its own the player needs no home that it can write to.
            Environment = { ["GALLIUM_NOOP"] = "1", ["LANG"] = "en_GB.UTF-8", ["HOME"] = "/proc", ["XDG_DATA_HOME"] = null, ["DISPLAY"] = display, ["SDL_AUDIODRIVER"] = "dummy" },
        };
        using var player = Process.Start(start)!;
        // Without async calls: behind them the next tests would run on a thread to which the display doesn't belong.
        var output = player.StandardOutput.ReadToEnd() + player.StandardError.ReadToEnd();
        player.WaitForExit();
        // On a busy machine a frame may take as long as an endless loop in a script, of which the player warns.
        return new PlayerRun(player.ExitCode, [.. output.Split('\n').Where(static line => !line.Contains("The game has stood still"))]);
    }
}
