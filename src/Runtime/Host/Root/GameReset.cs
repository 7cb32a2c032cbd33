using SrpEngine;

namespace Brennik;

/// <summary>Ends the running game. A restart and the tests both reset through this class.</summary>
public static class GameReset
{
    /// <summary>Raised after every reset, for what the program itself does for a game.</summary>
    public static event Action? Finished;

    /// <summary>Runs every step; one that throws is logged and the others still run.</summary>
    /// <param name="stopScripts">Stops the running scripts. If it is null, play never started and the render engine keeps running.</param>
    public static void Run(Action? stopScripts)
    {
        Events.Try(SRPEngine.UnloadAllAssets);
        if (stopScripts is not null)
        {
            Events.Try(stopScripts);
            if (SRPEngine.IsEngineRunning)
                Events.Try(SRPEngine.DisposeEngine);
        }
        Events.Try(Scheduler.Instance.StopAllRoutines);
        Events.Try(RuntimeGUIMgr.Instance.OnGameStop);
        Events.Try(SrpEngine.Analyze.RendererProfilerMgr.OnGameStop);
        GameSession.End();
        Finished.Raise();
    }
}
