using Scripting;

namespace Brennik;

// Back to the state right after the start, without ending the process.
public sealed partial class GameRoot
{
    /// <summary>
    /// Keeps the old screens, which stay until the first scene has been reloaded, from taking input and from filling their lists: the state
    /// of their scripts and the prefabs of their cells are gone before that.
    /// </summary>
    private readonly OverrideSet oldScreens = new();

    private bool isStopping;

    /// <summary>Stops the game and starts it again in the next frame, with scripts and assets as they are then.</summary>
    [ScriptMember]
    public void Restart()
    {
        // Scripts that are told to stop may answer with a restart.
        if (isStopping)
            return;
        var stopsScripts = LuaState is not null;
        GameReset.Run(LuaState is { } oldState ? () => StopScripts(oldState) : null);
        if (stopsScripts)
            SuspendOldScreens();
        Events.Try(static () => Bundle.SweepUnused());
        GC.Collect();
        Destroy(looper);
        looper = null;

        // Before play has started no scene is reloaded, so the login that the reset has closed is offered again.
        if (!HasEnteredPlay && RuntimeGUIMgr.Instance.IsGUIOpening())
        {
            RuntimeGUIMgr.Instance.Init();
            RuntimeGUIMgr.Instance.ShowLoginWindow(OnGamePlay);
        }
    }

    private void SuspendOldScreens()
    {
        foreach (var part in (Behaviour[])[.. Scenes.FindAll<EventSystem>(), .. Scenes.FindAll<ListView>(), .. Scenes.FindAll<RecyclingList>()])
            oldScreens.Set(Behaviour.SuspendedState, part, true);
    }

    private void StopScripts(ScriptState oldState)
    {
        isStopping = true;
        // The text field that has the focus tells the scripts of its end.
        EventSystem.Current.OrNull()?.Deselect();
        Events.Try(() => gameStop?.Call());
        StopEvent.Raise();
        isStopping = false;
        LuaState = null;
        luaLoader = null;

        // The restart may have been called from Lua, so the state is disposed only after that call has returned. A delayed task would end with the game.
        Scheduler.PostTask(() => ReloadFirstScene(oldState));

        // Only the function that runs already goes on: no listener, update event or coroutine is called until the state is closed.
        Events.Try(oldState.EndBeats);
        oldState.IsPaused = true;
        FindFunctions(null);
        StopAllRoutines();
    }

    private void ReloadFirstScene(ScriptState oldState)
    {
        oldState.IsPaused = false;
        UtilHost.StoreTables();
        Events.Try(oldState.Dispose);
        // Not earlier, since the script that asked for the restart may have gone on and connected.
        Events.Try(SrpEngine.Modules.NetConnection.EndAll);
        Array.ForEach(Scenes.KeptInGame.Roots, Destroy);
        if (this != null)
            Destroy(GameObject);
        Scenes.ActiveChanged += EndLateChanges;
        Scenes.Load(0).Completed += _ =>
        {
            Scenes.ActiveChanged -= EndLateChanges;
            oldScreens.Clear();
            SrpEngine.SRPEngine.StartUpEngine();
        };
    }

    /// <summary>Ends what the old scripts and objects have begun or set since the restart. The last of them have just gone.</summary>
    private static void EndLateChanges(Scene old, Scene first) => GameSession.End();
}
