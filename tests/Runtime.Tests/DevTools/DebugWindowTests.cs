using System.Numerics;
using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class DebugWindowTests : DevToolsTest
{
    private static ConsoleRuntimeWindow Console => Manager.GetDebugGUI().LogWindow;

    [Fact]
    public void Closed_tools_draw_and_allocate_nothing()
    {
        Play("");
        Manager.ShowResourceRecorderWindow();
        Action draw = Manager.OnGUI;
        Gui.Pass += draw;
        var allocated = Allocated(() =>
        {
            Manager.Update();
            Gui.Run();
        });
        Gui.Pass -= draw;
        Assert.Equal(0, allocated);
        Assert.Empty(Texts);
    }

    [Fact]
    public void A_flood_from_several_threads_keeps_the_newest_of_each_severity()
    {
        Play(OpenTools);
        Log.Filter = LogKind.Info;
        Log.Error("the one error\nsecond line");
        TakeErrors();
        Log.Info(null!);
        var other = new Thread(static () =>
        {
            for (var i = 0; i < 20_000; i++)
                Log.Warning("elsewhere");
        });
        other.Start();
        for (var i = 0; i < 80_000; i++)
            Log.Warning($"warning {i}");
        other.Join();
        Assert.Equal((99, 1), (Console.WarningCount, Console.ErrorCount));
        Assert.Equal("warning 79901", Console.Logs.First(item => item.LogType == LogKind.Warning).LogMessage);

        Click("有报错！");
        Click("Info (");
        Click("Warning (99)");
        Click("the one error");
        Click("复制");
        Assert.Equal("the one error\nsecond line\n\n", Clipboard.Text);
        Assert.Equal(0, Preferences.GetInt("runtime_debug_warning_filter", 1));
    }

    [Fact]
    public void Errors_reach_the_file_at_once_and_no_log_is_overwritten()
    {
        File.WriteAllText(User + "/debug_log.txt", "before the crash");
        Play(OpenTools);
        for (var run = 0; run < 2; run++)
        {
            Log.Error($"error {run}");
            Assert.Contains($"] error {run}\n", File.ReadAllText(User + "/debug_log.txt"));
            Manager.OnGameStop();
            Manager.Init();
        }
        Manager.OnGameStop();
        TakeErrors();
        Assert.Equal("before the crash", File.ReadAllText(User + "/debug_log.previous.txt"));
        Assert.Equal(2, Directory.GetFiles(User + "/ErrorLog").Length);
    }

    [Fact]
    public void The_script_console_shows_errors_and_recalls_lines()
    {
        Play(OpenTools + "function SendInfoToLuaConsole(line) LuaConsole.SendLuaCmdToHost(loadstring(line)()) end");
        Click("查看日志");
        Click("其他");
        foreach (var line in (string[])["return 'forty' .. 'two'", "error('bro' .. 'ken')"])
        {
            Click(Find("Send").Center - new Vector2(0, 60));
            Type(line);
            Click("Send");
        }
        Find("fortytwo");
        Find("broken");
        for (var i = 0; i < 3; i++)
            Click("上一条");
        Assert.Contains("return 'forty' .. 'two'", Texts);
    }

    [Fact]
    public void The_scale_survives_a_restart_and_pages_register_once()
    {
        Play(OpenTools);
        Manager.GetDebugGUI().ShowPage("其他/设置");
        Click("Scale X 0.8");
        Click("关闭");
        Manager.GetDebugGUI().WindowScale = 1f;
        var old = State;
        GameRoot.Instance!.Restart();
        RunUntil(() => GameRoot.RunningScripts is { } state && state != old);
        Assert.Equal(0.8f, Manager.GetDebugGUI().WindowScale);
        Log.Error("once");
        TakeErrors();
        Assert.Single(Console.Logs, item => item.LogMessage == "once");
        Assert.Throws<ArgumentException>(() => Manager.GetDebugGUI().RegisterWindow("日志/page", new LuaConsoleGUI()));
    }

    [Fact]
    public void A_restart_shows_no_tools_before_the_scripts_do()
    {
        Play(OpenTools);
        Find("查看日志");
        Lua("GameRoot.Instance:Restart()");
        for (Frame.Run(); GameRoot.RunningScripts is null; Frame.Run())
            Assert.Empty(Texts);
    }
}
