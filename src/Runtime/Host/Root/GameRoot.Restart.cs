using Scripting;

namespace Brennik;

// Back to the state right after the start, without ending the process.
public sealed partial class GameRoot
{
    private bool isStopping;

    /// <summary>Stops the game and begins it anew in the next frame, with scripts and assets as they are then.</summary>
    [ScriptMember]
    public void Restart()
    {
        // Scripts that are told to stop may answer with a restart.
        if (isStopping)
            return;
        SrpEngine.SRPEngine.UnloadAllAssets();
        if (LuaState is { } oldState)
        {
            StopScripts();
            DropFunctions();
            SrpEngine.SRPEngine.DisposeEngine();
            // A restart may come from a frame listener, whose delayed tasks still run in this frame: the state's end waits
            // for the scripts that are running.
            Scheduler.Delay(() => BeginAnew(oldState));
            luaLoader = null;
        }
        Tweens.StopAll();
        StopManagers();
        // Whom these routines would tell goes with the game.
        Scheduler.Instance.StopAllRoutines();
        Guarded(AssetManager.OnGameStop);
        Bundle.CloseAll(destroyObjects: true);
        Bundle.SweepUnused();
        GC.Collect();
        Destroy(looper);
        looper = null;
    }

    // A broken game must still be able to restart.
    private void StopScripts()
    {
        isStopping = true;
        Guarded(() => gameStop?.Call());
        foreach (var listener in Delegate.EnumerateInvocationList(StopEvent))
            Guarded(listener);
        isStopping = false;
        LuaState = null;
        // No beat, wait or request of the scripts goes on in this frame.
        if (looper != null)
            looper.LuaState = null;
        StopAllRoutines();
    }

    private static void StopManagers()
    {
        Guarded(OverrideOrderGroupMgr.Instance.OnGameStop);
        Guarded(MaterialMgr.Instance.OnGameStop);
        Guarded(CameraCullObjMgr.Instance.OnGameStop);
        Guarded(FontTextureReBuild.Instance.OnGameStop);
        Guarded(EffectOrderGroup.OnGameStop);
        Guarded(GPUInstancingOrderGroup.OnGameStop);
        Guarded(RichTextGroup.ClearPool);
        Guarded(CameraDepthMgr.Instance.OnGameStop);
        Guarded(DownloadBufferMgr.OnGameStop);
    }

    private void BeginAnew(ScriptState oldState)
    {
        oldState.Dispose();
        if (this != null)
            Destroy(GameObject);
        Scenes.Load(0).Completed += static _ => SrpEngine.SRPEngine.StartUpEngine();
    }

    private void DropFunctions()
    {
        gameStop = gameFocus = gamePause = executeGm = collectgarbage = getMainRoleLevel = getDebugTrackback = null;
        sendInfoToLuaConsole = getAllResources = getAllGameObject = getResLoaderTraceBack = getAssetBundleLeak = null;
        gameClearCacheRestart = playAudio = null;
        ClickSound.OnClick = null;
        if (EventDispatcher.Instance is { } dispatcher && dispatcher != null)
            dispatcher.DropFunctions();
    }

    private static void Guarded(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
