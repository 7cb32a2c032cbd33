namespace Brennik;

/// <summary>The preference keys of the developer login, which scripts read too.</summary>
internal static class DeveloperKeys
{
    public const string UseLocalLua = "is_local_windows_debug_exe_lua";
    public const string NetSpeed = "local_windows_debug_exe_net_speed";
    public const string Check = "is_local_windows_debug_check";
    public const string DebugLuaBundles = "is_local_windows_debug_exe_lua_ab";
    public const string LuaProfiler = "is_local_windows_debug_exe_lua_profiler";
    public const string ViewMode = "is_local_windows_debug_exe_view_model_index";
    public const string QueryUrl = "local_windows_debug_exe_query_url_rv41_k8";
    public const string AgentId = "local_windows_debug_exe_agent_id_rv41_k8";
    public const string IsQuickLogin = "is_quick_login";

    /// <summary>The query URL and agent are deleted only under their old, unsuffixed names: the current ones survive.</summary>
    public static readonly string[] ClearedByNormalRun =
    [
        "is_local_windows_debug_exe_quick_login", UseLocalLua, NetSpeed, "local_windows_debug_exe_query_url",
        "local_windows_debug_exe_agent_id", DebugLuaBundles, Check,
    ];
}
