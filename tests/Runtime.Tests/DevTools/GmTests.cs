using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class GmTests : DevToolsTest
{
    [Fact]
    public void Configured_buttons_send_their_commands_or_fill_the_field()
    {
        Write("lua/config/gm_command_list.lua", """
            return { gm_command_list = {
              { btn_name = "both", auto_execute = "true", gm = { { command = "/gm a" }, { command = "/gm b" } } },
              { btn_name = "later", gm = { { command = "/gm c" } } },
            } }
            """);
        Play(OpenTools);
        Click("GM调试");
        Click("both");
        Click("later");
        Assert.Equal("/gm a;/gm b", Sent);
        Click("发送命令");
        Assert.Equal("/gm a;/gm b;/gm c", Sent);
    }

    [Theory]
    [InlineData("error('no list')")]
    [InlineData("return { gm_command_list = { { btn_name = 'x', auto_execute = true, gm = {} } } }")]
    public void A_broken_list_is_logged_once_and_the_built_in_buttons_work(string module)
    {
        Write("lua/config/gm_command_list.lua", module);
        Play(OpenTools);
        Click("GM调试");
        Click("关闭自动挂机");
        Assert.Equal("/cmd guaji off", Sent);
        Assert.Single(TakeErrors());
    }

    [Theory]
    [InlineData("typo()")]
    [InlineData(OpenTools + "typo()")]
    public void Scripts_that_failed_to_start_can_be_started_again_once_they_are_mended(string startup)
    {
        Write("lua/config/gm_command_list.lua", "return { gm_command_list = {} }");
        Manager.ForceOpenGUI();
        Manager.Init();
        GameRoot.HasEnteredPlay = true;
        Play(startup);
        TakeErrors();
        Write("lua/lib/startup.lua", "mended = true");
        PackGame(Sources);
        Click("GM调试");
        Click("重新登陆");
        RunUntil(static () => !GameRoot.HasStartFailed);
        Assert.Equal(true, Lua("return mended"));
    }

    [Fact]
    public void Hot_reload_names_only_the_changed_files()
    {
        Write("lua/ui/fgui/skipped.lua", "");
        Play(OpenTools + "ExecuteHotUpdate, ExecuteQuickRestart = ExecuteGm, ExecuteGm");
        Click("GM调试");
        Click("重新载入lua");
        Assert.Equal($"/cmd ReloadLuaGm {Sources}/lua/lib/startup.lua", Sent);
        TakeErrors();

        Lua("sent = {}");
        DeveloperHotupdate.CacheAllFileModifyTime();
        Edit("lua/a.luax/b.lua", "");
        DeveloperHotupdate.StartHotupdate();
        DeveloperHotupdate.StartHotupdate();
        Edit("lua/lib/startup.lua", "");
        DeveloperQuickRestart.Restart();
        Assert.Equal("a.luax.b;lib.startup|", Sent);
    }

    [Fact]
    public void A_module_that_fails_to_reload_is_offered_again_and_holds_up_no_other()
    {
        Play(OpenTools + "function ExecuteHotUpdate(name) sent[#sent + 1] = name; assert(name ~= 'a' or fixed) end");
        DeveloperHotupdate.CacheAllFileModifyTime();
        Edit("lua/a.lua", "");
        Edit("lua/b.lua", "");
        Edit("lua/.#c.lua", "");
        Assert.ThrowsAny<Exception>(DeveloperHotupdate.StartHotupdate);
        Assert.Equal("a;b", Lua("table.sort(sent); return table.concat(sent, ';')"));

        Lua("function ExecuteQuickRestart(names) error(names) end");
        Assert.Contains("a|", Assert.ThrowsAny<Exception>(DeveloperQuickRestart.Restart).Message);
        Lua("ExecuteQuickRestart = nil");
        DeveloperQuickRestart.Restart();
        Lua("sent, fixed = {}, true");
        DeveloperHotupdate.StartHotupdate();
        Assert.Equal("a", Sent);
    }

    [Fact]
    public void The_stored_history_has_the_newest_commands_in_order()
    {
        Play(OpenTools);
        DeveloperGm.ReloadHistory();
        foreach (var number in Enumerable.Range(0, 25).Append(24))
        {
            DeveloperGm.GmContent = $"command {number}";
            DeveloperGm.ExecuteGm();
        }
        DeveloperGm.ReloadHistory();
        Assert.Equal(("command 4", "command 24"), (Preferences.GetString("history_gm_0"), DeveloperGm.GetLastGm()));
    }

    [Fact]
    public void The_profiler_option_is_stored_and_restarts_the_scripts()
    {
        Play(OpenTools);
        var oldState = State;
        RuntimeViewMgr.Instance.OpenView(RuntimeViewName.TOOL);
        Click("LuaProfiler");
        Click("开始调试(须重启)");
        RunUntil(() => GameRoot.RunningScripts is { } running && running != oldState);

        Assert.True(((RuntimeLuaProfilerView)RuntimeViewMgr.Instance.GetView(RuntimeViewName.LUA_PROFILER)!).TryOpenLuaProfiler());
    }

    [Fact]
    public void The_recorder_counts_the_loads_that_scripts_report()
    {
        Play(OpenTools + "level = 3; function GetMainRoleLevel() return level end; manager:ShowResourceRecorderWindow()");
        Click("Clean");
        Click("Start");
        Lua("manager:OnLoadObject('ui', 'a', nil); level = 9; manager:OnLoadObject('ui', 'b', nil); manager:OnLoadObject('map', '', nil)");
        Click("Stop");
        Lua("manager:OnLoadObject('ui', 'c', nil)");
        Click("Save");
        var file = File.ReadAllBytes(Sources + "/Resource Recordings.csv");
        Assert.Matches(@"^\ufeffBundleName,Level,FirstUseTimeStamp,UseCount\nui,3,\d+,2,\n$", System.Text.Encoding.UTF8.GetString(file));

        // A player's machine has no working copy.
        WorkingCopy.ConfiguredFolder = Sources + "/missing";
        Click("Save");
        Assert.Equal(file, File.ReadAllBytes(Application.PersistentDataFolder + "/Resource Recordings.csv"));
    }
}
