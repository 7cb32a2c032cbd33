using Scripting;

namespace Brennik;

// Starting the scripts.
public sealed partial class GameRoot
{
    private LuaBundleLoader? luaLoader;

    private ScriptFunction? gameStop, gameFocus, gamePause, executeGm, collectgarbage, getMainRoleLevel, getDebugTrackback;
    private ScriptFunction? sendInfoToLuaConsole, getAllResources, getAllGameObject, getResLoaderTraceBack, getAssetBundleLeak;
    private ScriptFunction? gameClearCacheRestart, playAudio;
    private bool isSilenceReported;

    /// <summary>The last start of the scripts ended in an error.</summary>
    [OutlivesRestart] public static bool HasStartFailed { get; private set; }

    private void StartGame()
    {
        HasStartFailed = true;
        Log.Info("gameroot start game");
        ArmFixCountdown();
        EncryptMgr.InitEncryptKey();
        Events.Try(ScriptUpdate.Settle);
        MaterialMgr.Instance.OnGameStartup();
        luaLoader = new LuaBundleLoader();
        var state = new ScriptState(luaLoader);
        LuaState = state;
        state.OpenStruct();
        LuaConst.openLuaSocket = true;
        state.Preload("mime.core", ScriptModule.Mime);
        state.SetLoaded("cjson", ScriptModule.Json);
        state.SetLoaded("cjson.safe", ScriptModule.SafeJson);
        LuaLog.Register(state);
        luaLoader.RegisterAddLuaBundle(state);
        LuaBinder.Bind(state);
        state.WaitHost = this;
        looper = GameObject.AddComponent<LuaLooper>();
        looper.LuaState = state;
        state["GAME_ASSETBUNDLE"] = true;
        state["PLATFORM_ANDROID"] = Application.Platform == Platform.Android;
        luaLoader.SetupLuaLoader(state);
        state.Start();
        UtilHost.RestoreTables(state);
        RunStartScript(state);
    }

    private void RunStartScript(ScriptState state)
    {
        try
        {
            Log.Info("lib/startup lua");
            state.RunFile("lib/startup.lua");
            HasStartFailed = false;
            // The script may have asked for a restart already.
            if (LuaState != state)
                return;
            FindFunctions(state);
            ClickSound.OnClick = LuaPlayAudio;
        }
        catch (ScriptException e)
        {
            Log.Exception(e, this);
            Events.Try(() =>
            {
                if (ScriptUpdate.GiveUp())
                    Restart();
            });
        }
    }

    /// <param name="state">The scripts that the game calls from now on; null for none.</param>
    private void FindFunctions(ScriptState? state)
    {
        gameStop = state?.FindFunction("GameStop");
        gameFocus = state?.FindFunction("GameFocus");
        gamePause = state?.FindFunction("GamePause");
        executeGm = state?.FindFunction("ExecuteGm");
        collectgarbage = state?.FindFunction("Collectgarbage");
        getMainRoleLevel = state?.FindFunction("GetMainRoleLevel");
        getDebugTrackback = state?.FindFunction("GetDebugTrackback");
        sendInfoToLuaConsole = state?.FindFunction("SendInfoToLuaConsole");
        getAllResources = state?.FindFunction("GetAllResources");
        getAllGameObject = state?.FindFunction("GetAllGameObject");
        getResLoaderTraceBack = state?.FindFunction("GetResLoaderTraceBack");
        getAssetBundleLeak = state?.FindFunction("GetAssetBundleLeak");
        gameClearCacheRestart = state?.FindFunction("GameClearCacheRestart");
        if (EventDispatcher.Instance is { } dispatcher && dispatcher != null)
            dispatcher.FindFunctions(state);
        playAudio = state?.FindFunction("PlayAudio");
    }
}
