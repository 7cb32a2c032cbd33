using Scripting;

namespace Brennik;

/// <summary>The persistent root of the client: it boots the game, drives its scripts and restarts it on request.</summary>
[ScriptType]
[CallbackOrder(FrameOrder.GameRoot)]
public sealed partial class GameRoot : Behaviour
{
    private const int MaxShortSide = 1080;

    [OutlivesRestart] private static bool checkedVersion;
    [OutlivesRestart] private static ConsoleLogAppender? consoleLog;

    /// <summary>Covers the screen from the start on. Scripts hide its object, which outlasts scenes and is called as the prefab is.</summary>
    [Saved] private GameObject? loadingPrefab = null;

    private readonly HashSet<string> warmupSet = [];
    private LuaLooper? looper;

    /// <summary>What scripts want diagnostics to do.</summary>
    [OutlivesRestart] public static bool isCollectGraphicMem { get; private set; }

    /// <inheritdoc cref="isCollectGraphicMem"/>
    [OutlivesRestart] public static bool isShowGraphicWindow { get; private set; }

    /// <inheritdoc cref="isCollectGraphicMem"/>
    [OutlivesRestart] public static bool isLowMemColllect { get; private set; }

    /// <summary>Raised by a restart before the scripts' state is dropped.</summary>
    public event Action? StopEvent;

    [ScriptMember] public static GameRoot? Instance { get; private set; }

    /// <summary>The running scripts; null before play starts and once a restart has begun.</summary>
    public ScriptState? LuaState { get; private set; }

    /// <summary>Whether play was started once in this process; a restart then skips the developer login.</summary>
    [OutlivesRestart] internal static bool HasEnteredPlay { get; set; }

    /// <summary>The scripts of the current root; null if there is no root or they aren't running.</summary>
    internal static ScriptState? RunningScripts => Instance != null ? Instance.LuaState : null;

    /// <summary>
    /// Lets the packaged scripts and assets take the place of downloaded ones, now and for the rest of this run: who plays a game from its
    /// sources wants what was packed last.
    /// </summary>
    public static void PreferPackage()
    {
        ScriptUpdate.KeepScripts();
        DropDownloadedManifests();
    }

    protected override void OnCreate()
    {
        Log.Info("game root awake");
        UpdateLogEnable(false);
        if (GameObject.Find("Loading") == null && loadingPrefab != null)
        {
            var loading = Instantiate(loadingPrefab);
            loading.Name = loading.Name.Replace("(Clone)", "");
            loading.KeepAcrossScenes();
        }
        StartCrashReports();
        Instance = this;
        Scenes.Built += LeaveOutSecondRoots;
        GameObject.KeepInGame();
        _ = Scheduler.Instance; // from now on posted and delayed tasks run
        AddConsoleLog();
        Application.LowMemory -= OnLowMemory;
        Application.LowMemory += OnLowMemory;
        if (Screen.IsFullScreen)
            LimitScreenResolution(MaxShortSide);
    }

    protected override void OnStart()
    {
        CheckPackageVersion();
        if (!RuntimeGUIMgr.Instance.IsGUIOpening())
        {
            RuntimeGUIMgr.Instance.DelAllCache();
            OnGamePlay();
            return;
        }
        Screen.SetResolution(Screen.Width, Screen.Height, false);
        RuntimeGUIMgr.Instance.Init();
        if (UtilHost.GetCacheData("is_quick_reconnect_ing") is true || HasEnteredPlay)
            OnGamePlay();
        else
            RuntimeGUIMgr.Instance.ShowLoginWindow(OnGamePlay);
    }

    protected override void OnDestroy()
    {
        Scenes.Built -= LeaveOutSecondRoots;
        Application.LowMemory -= OnLowMemory;
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    private void OnGamePlay()
    {
        HasEnteredPlay = true;
        if (Shader.Find("Qel/UIDefault") is { } shader && shader != null)
            Graphic.DefaultMaterial.Shader = shader;
        else
            Log.Error("The shader \"Qel/UIDefault\" is missing; the UI keeps its built-in look.");
        OverrideOrderGroupMgr.Instance.OnGameStartup();
        StartGame();
    }

    /// <summary>The first scene, or one made from it, may be loaded while the game runs: its scripts, UI and event system would run twice.</summary>
    private static void LeaveOutSecondRoots(IReadOnlyList<GameObject> roots)
    {
        foreach (var second in roots.SelectMany(static root => root.GetComponentsInChildren<GameRoot>(includeInactive: true)))
        {
            Log.Info($"The game runs already, so the loaded scene's '{second.GameObject.Name}' with the component GameRoot stays inactive, and all below it.");
            second.GameObject.SetActive(false);
        }
    }

    private static void StartCrashReports()
    {
        try
        {
            CrashReport.Configure(ChannelAgent.GetChannelID(), Application.Version, user: "", delay: 0);
            CrashReport.Initialize(HostSettings.Current.CrashReportId);
            CrashReport.EnableExceptionHandler();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }

    // Each restart makes a new root, but one appender is enough.
    private static void AddConsoleLog()
    {
        if (consoleLog is not null)
            return;
        consoleLog = new ConsoleLogAppender();
        LogSystem.AddAppender(consoleLog);
    }

    /// <summary>A changed package brings its own scripts and assets: the downloaded manifests of the old one must not be used with it.</summary>
    private static void CheckPackageVersion()
    {
        const string key = "GameRootPackageVersion";
        if (checkedVersion)
            return;
        checkedVersion = true;
        // The developer login has updates of its own.
        if (WorkingCopy.ConfiguredFolder is not null && !RuntimeGUIMgr.Instance.IsGUIOpening())
            Events.Try(PreferPackage);
        var version = Application.Version;
        if (version.Length == 0)
        {
            Log.Error($"Application Version is null {Application.ProductName} {Application.InstallerName}");
            return;
        }
        var oldVersion = Preferences.GetString(key);
        if (oldVersion == version)
            return;
        bool deleted;
        try
        {
            deleted = DropDownloadedManifests();
        }
        catch (Exception e)
        {
            Log.Error($"[CheckPackageVersion]删除lua缓存失败 Message:{e.Message} OldVersion:{oldVersion} NewVersion:{version} ProductName:{Application.ProductName}");
            return;
        }
        Preferences.SetString(key, version);
        if (deleted)
            Log.Error($"[CheckPackageVersion]换包了删除缓存 OldVersion:{oldVersion} NewVersion:{version} ProductName:{Application.ProductName}");
    }

    /// <returns>Whether there were scripts.</returns>
    private static bool DropDownloadedManifests()
    {
        EncryptMgr.InitEncryptKey();
        var hadScripts = LuaBundleFiles.DeleteCachedManifest();
        AssetManager.DropDownloadedManifest();
        return hadScripts;
    }
}
