using SrpEngine;

namespace Brennik;

/// <summary>Clears the game state of every subsystem. A restart and the tests both reset through this class.</summary>
public static class GameReset
{
    /// <summary>What ends beside the state that is <see cref="PerGame{T}"/>. <see cref="SRPEngine.DisposeEngine"/> ends the render modules.</summary>
    private static readonly Action[] Steps =
    [
        Tweens.StopAll,
        static () => Scheduler.Instance.StopAllRoutines(),
        static () => RuntimeGUIMgr.Instance.OnGameStop(),
        SrpEngine.Analyze.RendererProfilerMgr.OnGameStop,
        static () => Bundle.CloseAll(destroyObjects: true),

        // Last and in this order: the steps above may begin state anew, and state that ends may set something in the engine.
        GameSession.End,
        static () => ProgramAssets.Restore(except: HostSettings.Current),
        GlobalState.Reset,
    ];

    /// <summary>Raised after every reset, for what the program itself does for a game.</summary>
    public static event Action? Finished;

    /// <summary>Runs every step; one that throws is logged and the others still run.</summary>
    /// <param name="stopScripts">Stops the running scripts. If it is null, play never started and the render engine keeps running.</param>
    public static void Run(Action? stopScripts)
    {
        Guard.Run(SRPEngine.UnloadAllAssets);
        if (stopScripts is not null)
        {
            Guard.Run(stopScripts);
            if (SRPEngine.IsEngineRunning)
                Guard.Run(SRPEngine.DisposeEngine);
        }
        foreach (var step in Steps)
            Guard.Run(step);
        Finished.Raise();
    }
}
