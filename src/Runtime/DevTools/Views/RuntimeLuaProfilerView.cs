/*
 * Offers two buttons that store the profiler option and then restart the running game, while
 * TryOpenLuaProfiler reports the stored choice.
 */
namespace Brennik;

/// <summary>Switches the script profiler option and restarts the game, whose scripts read the option when they start.</summary>
public sealed class RuntimeLuaProfilerView() : RuntimeBaseView(RuntimeViewName.LUA_PROFILER)
{
    /// <summary>
    /// Only reads the option: a stored 1 means on, and any other number means off.
    /// </summary>
    public bool TryOpenLuaProfiler() => Preferences.GetInt(DeveloperKeys.LuaProfiler) == 1;

    protected override void OnReapintWindow(int windowid)
    {
        var button = new GuiOptions(Height: 40f);
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("开始调试(须重启)", button))
            RestartWith(isProfiling: true);
        if (GuiLayout.Button("停止调试(须重启)", button))
            RestartWith(isProfiling: false);
        GuiLayout.EndHorizontal();
    }

    private static void RestartWith(bool isProfiling)
    {
        PlayerPrefHelper.SetBool(DeveloperKeys.LuaProfiler, isProfiling);
        // With no scripts running there is nothing to restart, and the stored option simply waits
        // for their next start.
        if (GameRoot.RunningScripts is not null)
            GameRoot.Instance!.Restart();
    }
}
