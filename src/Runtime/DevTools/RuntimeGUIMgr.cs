using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Owns the developer tools. They do nothing until <see cref="ForceOpenGUI"/> is called, and survive restarts.</summary>
[ScriptType(HasNew = true)]
[OutlivesRestart]
public sealed class RuntimeGUIMgr : Singleton<RuntimeGUIMgr>
{
    private readonly RuntimeLoginView loginView = new();
    private readonly RuntimeToolView toolView = new();
    private readonly RuntimeGmView gmView = new();
    private readonly RuntimeSceneView sceneView = new();
    private readonly RuntimeLuaProfilerView luaProfilerView = new();
    private readonly GameRuntimeGUI gameRuntimeGUI = new();
    private readonly ResourceRecorderRuntimeGUI resourceRecorderRumtimeGUI = new();
    private readonly DebugRuntimeGUI debugRuntimeGUI = new();
    private readonly RuntimeGUIBlock guiBlockRuntimeGUI = new();
    private bool isForceOpenGui;
    private Action<string, string, EngineObject?>? loadAssetCallback;

    internal RuntimeLoginView LoginView => loginView;

    /// <summary>Switches the tools on for the rest of the process.</summary>
    [ScriptMember]
    public void ForceOpenGUI()
    {
        if (isForceOpenGui)
            return;
        isForceOpenGui = true;
        RuntimeGUIStyle.Init();
    }

    [ScriptMember] public bool IsGUIOpening() => isForceOpenGui;

    /// <summary>Prepares the debug window and the raycast block; called at each start of the game.</summary>
    [ScriptMember]
    public void Init()
    {
        debugRuntimeGUI.Init();
        guiBlockRuntimeGUI.Init();
    }

    [ScriptMember]
    public void ShowLoginWindow(Action? playGameCallBack)
    {
        RuntimeGUIStyle.Init();
        loginView.SetPlayGameCallback(playGameCallBack);
        RuntimeViewMgr.Instance.OpenView(RuntimeViewName.LOGIN);
    }

    [ScriptMember]
    public void Update()
    {
        if (!isForceOpenGui)
            return;
        loginView.Update();
        debugRuntimeGUI.Update();
    }

    /// <summary>Draws the tools. Scripts call it from <see cref="Gui.Pass"/>; until they run, and if they can't start, the root draws them.</summary>
    [ScriptMember]
    public void OnGUI()
    {
        if (!GameRoot.HasStartFailed)
            Draw();
    }

    internal void Draw()
    {
        if (!isForceOpenGui)
            return;
        gameRuntimeGUI.OnGUI();
        resourceRecorderRumtimeGUI.OnGUI();
        debugRuntimeGUI.OnGUI();
        RuntimeViewMgr.Instance.OnGUI();
        if (Gui.Event.Kind == GuiEventKind.Repaint)
            PlaceBlock();
    }

    [ScriptMember]
    public void OnGameStop()
    {
        debugRuntimeGUI.Destroy();
        RuntimeViewMgr.Instance.OnGameStop();

        // The recorder goes on across restarts, but a listener of the scripts ends with them.
        if (!ResourceRecorderRuntimeGUI.isRecording)
            loadAssetCallback = null;
    }

    [ScriptMember] public void OnApplicationQuit() => RuntimeViewMgr.Instance.OnApplicationQuit();

    /// <summary>Deletes the developer's preferences, so that a normal run isn't affected by them.</summary>
    [ScriptMember]
    public void DelAllCache()
    {
        foreach (var key in DeveloperKeys.ClearedByNormalRun)
            Preferences.DeleteKey(key);
    }

    /// <summary>The asset folder of the developer's working copy.</summary>
    [ScriptMember] public string GetDataPath() => WorkingCopy.Folder;

    [ScriptMember] public bool IsUseLocalLuaFile() => loginView.IsUseLocalLuaFile();

    [ScriptMember] public bool IsDebugLuaAB() => loginView.IsDebugLuaAB();

    [ScriptMember] public string GetCurUseSVNTime() => loginView.GetCurUseSVNTime();

    [ScriptMember] public string GetNewSVNTime() => loginView.GetNewSvnTime();

    /// <summary>0 is high, 1 medium, 2 low.</summary>
    [ScriptMember] public int GetGameSpeed() => (int)loginView.GetGameSpeed();

    /// <summary>Whether the profiler option is on; the profiler itself is up to the scripts.</summary>
    [ScriptMember] public bool TryOpenLuaProfiler() => luaProfilerView.TryOpenLuaProfiler();

    [ScriptMember] public void ShowResourceRecorderWindow() => resourceRecorderRumtimeGUI.ShowGUI();

    [ScriptMember] public DebugRuntimeGUI GetDebugGUI() => debugRuntimeGUI;

    [ScriptMember] public RuntimeGUIBlock GetGUIBlock() => guiBlockRuntimeGUI;

    [ScriptMember] public void SetLoadObjectCallback(Action<string, string, EngineObject?>? callback) => loadAssetCallback = callback;

    /// <summary>Scripts report each asset that they load here.</summary>
    [ScriptMember]
    public void OnLoadObject([AllowNull] string bundleName, [AllowNull] string assetName, EngineObject? asset) =>
        loadAssetCallback.Raise(bundleName ?? "", assetName ?? "", asset);

    public void HideLoadingView()
    {
        var loading = GameObject.Find("Loading");
        loading.OrNull()?.SetActive(false);
    }

    /// <summary>There is one block for several windows. A mouse announces where it will click; a finger gets the largest window.</summary>
    private void PlaceBlock()
    {
        if (Gui.HoveredWindow is { } hovered)
            guiBlockRuntimeGUI.ShowRect(hovered, 1f);
        else if (debugRuntimeGUI.IsExpanded)
            guiBlockRuntimeGUI.ShowRect(debugRuntimeGUI.WindowRect, debugRuntimeGUI.WindowScale);
        else if (RuntimeViewMgr.Instance.OpenedView is { } view)
            guiBlockRuntimeGUI.ShowRect(view.GetWindowRect(), 1f);
        else
            guiBlockRuntimeGUI.HideRect();
    }
}
