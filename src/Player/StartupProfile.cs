using System.Runtime;

namespace Player;

/// <summary>Multicore JIT: a run records which methods it compiles, and the next one compiles them ahead of need on another core.</summary>
internal static class StartupProfile
{
    /// <param name="dataFolder">The game's data folder if the command line names one; the default one isn't known this early.</param>
    public static void Start(string? dataFolder)
    {
        // Without the folder, as in the very first run, nothing is recorded.
        ProfileOptimization.SetProfileRoot(Path.GetFullPath(dataFolder ?? Options.DefaultDataRoot));
        ProfileOptimization.StartProfile("startup.jitprofile");
    }
}
