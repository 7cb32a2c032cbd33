namespace Brennik;

/// <summary>Will own the developer windows. They stay shut until the scripts force them open, which nothing can do yet.</summary>
public sealed class RuntimeGUIMgr : Singleton<RuntimeGUIMgr>
{
    private static readonly string[] DeveloperKeys =
    [
        "is_local_windows_debug_exe_quick_login", "is_local_windows_debug_exe_lua", "local_windows_debug_exe_net_speed",
        "local_windows_debug_exe_query_url", "local_windows_debug_exe_agent_id", "is_local_windows_debug_exe_lua_ab",
        "is_local_windows_debug_check",
    ];

    /// <summary>True once the scripts have forced the windows open.</summary>
    public bool IsGUIOpening { get; }

    /// <summary>The developer wants scripts from loose files instead of bundles.</summary>
    public bool IsUseLocalLuaFile { get; }

    public void Init()
    {
    }

    public void ShowLoginWindow(Action playGameCallBack)
    {
    }

    public void Update()
    {
    }

    /// <summary>Lets a normal run forget the developer's settings.</summary>
    public void DelAllCache()
    {
        foreach (var key in DeveloperKeys)
            Preferences.DeleteKey(key);
    }
}
