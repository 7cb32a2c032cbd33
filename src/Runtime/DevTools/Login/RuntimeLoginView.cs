using System.Text;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>The developer launcher: it updates the script bundles and lets the developer choose options before the game starts.</summary>
public sealed partial class RuntimeLoginView() : RuntimeBaseView(RuntimeViewName.LOGIN, isHadCloseBtn: false)
{
    private const int PcMode = 0;
    private const int MobileMode = 1;

    private readonly BuildStampPoll stamps = new();
    private LuaBundleUpdate? update;
    private Action? playGameCallBack;
    private GameObject? loginGameObj;
    private bool isOpenDeveloperSwitch;
    private bool isUseLocalLuaFile;
    private bool isSwitchQueryUrl;
    private bool isOpenCheck;
    private bool isDebugLuaAB;
    private bool isLuaProfiler;
    private string user_name = "";
    private string server_id = "1";
    private string queryUrl = "";
    private string agentId = "dev";
    private string updateUrl = "";
    private string version = "";
    private GameSpeed gamSpeed;
    private int view_model_index;

    public DownloadState State => update?.State ?? DownloadState.FINISH;

    /// <summary>Whether a play callback is waiting for a login.</summary>
    public bool IsWaitingForLogin => playGameCallBack is not null;

    public bool IsUseLocalLuaFile() => isUseLocalLuaFile;

    public bool IsDebugLuaAB() => isDebugLuaAB;

    public int GetViewModelIndex() => view_model_index;

    public string GetCurUseSVNTime() => stamps.CurUseSvnTime;

    public string GetNewSvnTime() => stamps.NewSvnTime;

    public GameSpeed GetGameSpeed() => gamSpeed;

    public void SetPlayGameCallback(Action? callback) => playGameCallBack = callback;

    /// <summary>Called in every frame, also while the view is closed.</summary>
    public void Update()
    {
        update?.UpdateDownload();
        stamps.Update();
    }

    /// <summary>Abandons the running update.</summary>
    public void Clear() => update?.Cancel();

    /// <summary>Stores the options and starts the game, unless an update is running.</summary>
    public void Login(bool isQuick)
    {
        if (State != DownloadState.FINISH)
            return;
        SaveValue();
        Preferences.SetString(DeveloperKeys.IsQuickLogin, isQuick ? "1" : "0");
        var play = playGameCallBack;
        playGameCallBack = null;
        Close();
        ShowLoadingScreen();
        play.Raise();
    }

    /// <summary>The play callback belongs to the root or to the scripts, which both end with the game.</summary>
    public override void OnGameStop()
    {
        playGameCallBack = null;
        Close();
        ShowLoadingScreen();
    }

    protected override void OpenCallback()
    {
        var loading = GameObject.Find("Loading");
        if (loading != null)
        {
            loginGameObj = loading;
            loading.SetActive(false);
        }
        LoadValues();
        RequestQueryUrl();
    }

    protected override void CloseCallback()
    {
        Clear();

        // Running scripts count on their loading screen. Before they start, it would hide the scene viewer's scene.
        if (GameRoot.RunningScripts is not null)
            ShowLoadingScreen();
    }

    private void ShowLoadingScreen()
    {
        loginGameObj.OrNull()?.SetActive(true);
        loginGameObj = null;
    }

    private void LoadValues()
    {
        isUseLocalLuaFile = Preferences.GetInt(DeveloperKeys.UseLocalLua) == 1;
        isOpenCheck = Preferences.GetInt(DeveloperKeys.Check) == 1;
        isDebugLuaAB = Preferences.GetInt(DeveloperKeys.DebugLuaBundles) == 1;
        isLuaProfiler = Preferences.GetInt(DeveloperKeys.LuaProfiler) == 1;
        gamSpeed = (GameSpeed)Preferences.GetInt(DeveloperKeys.NetSpeed);
        view_model_index = Preferences.GetInt(DeveloperKeys.ViewMode) == MobileMode ? MobileMode : PcMode;
        queryUrl = Preferences.GetString(DeveloperKeys.QueryUrl, HostSettings.Current.DevelopmentInitUrl);
        agentId = Preferences.GetString(DeveloperKeys.AgentId, agentId);
        user_name = DeveloperQuickLogin.UserName is { Length: > 0 } stored ? stored : $"n{Random.Shared.Next(1, 100_000_000)}";
        server_id = DeveloperQuickLogin.ServerId;
        ShowModeResolution();
    }

    private void SaveValue()
    {
        PlayerPrefHelper.SetBool(DeveloperKeys.UseLocalLua, isUseLocalLuaFile);
        PlayerPrefHelper.SetBool(DeveloperKeys.Check, isOpenCheck);
        PlayerPrefHelper.SetBool(DeveloperKeys.DebugLuaBundles, isDebugLuaAB);
        PlayerPrefHelper.SetBool(DeveloperKeys.LuaProfiler, isLuaProfiler);
        Preferences.SetInt(DeveloperKeys.NetSpeed, (int)gamSpeed);
        Preferences.SetInt(DeveloperKeys.ViewMode, view_model_index);
        Preferences.SetString(DeveloperKeys.AgentId, agentId);

        // The default may differ in the next run, as the port of a local server does, so only an edited URL is stored.
        if (queryUrl == HostSettings.Current.DevelopmentInitUrl)
            Preferences.DeleteKey(DeveloperKeys.QueryUrl);
        else
            Preferences.SetString(DeveloperKeys.QueryUrl, queryUrl);
    }

    private void RequestQueryUrl()
    {
        var url = $"{queryUrl}?os=windows&plat={Uri.EscapeDataString(agentId)}";
        Log.Info($"request query url, {url}");
        DeveloperRequests.Get(url, content =>
        {
            if (content is null)
                Log.Error($"request query url fail {url}");
            else
                AcceptQuery(Encoding.UTF8.GetString(content));
        });
    }

    private void AcceptQuery(string response)
    {
        var url = ValueOf("update_url", response);
        if (updateUrl.Length == 0 && Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            updateUrl = url.TrimEnd('/');
        if (version.Length == 0)
            version = ValueOf("lua_version", response) is { Length: > 0 } named ? named : $"{Random.Shared.Next(10_000_000)}";
        if (updateUrl.Length == 0)
        {
            Log.Error($"解析query.php失败, {updateUrl}, {version}");
            return;
        }
        Log.Info($"解析query.php成功, {updateUrl}, {version}");
        RuntimeGUIResMgr.Instance.SetUpdateUrl(updateUrl);
        stamps.Start(updateUrl);

        // The developer may have logged in while a slow server was answering.
        if (!IsOpening())
            return;
        Clear();
        EncryptMgr.InitEncryptKey();
        update = new LuaBundleUpdate(updateUrl, version);
        update.Start();
    }

    /// <summary>The first value of a key, at any depth of a response that needn't be valid JSON.</summary>
    private static string ValueOf(string key, string response) =>
        Regex.Match(response, $$"""
            "{{key}}"\s*:\s*"?([^",}]*)
            """).Groups[1].Value.Replace("\\/", "/").Trim();
}
