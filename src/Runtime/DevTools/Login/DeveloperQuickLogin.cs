namespace Brennik;

/// <summary>The stored values of the quick login.</summary>
[ScriptOpen]
public static class DeveloperQuickLogin
{
    private const string UserNameKey = "quick_login_user_name";
    private const string ServerIdKey = "quick_login_server_id";
    private const string PathKey = "quick_login_screen_shot_path";

    public static string UserName { get => Preferences.GetString(UserNameKey); set => Preferences.SetString(UserNameKey, value); }

    public static string ServerId
    {
        get => Preferences.GetString(ServerIdKey) is { Length: > 0 } id ? id : "1";
        set => Preferences.SetString(ServerIdKey, value);
    }

    /// <summary>Where screenshots go.</summary>
    public static string Path { get => Preferences.GetString(PathKey); set => Preferences.SetString(PathKey, value); }
}
