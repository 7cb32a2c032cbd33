using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO.Enumeration;
using System.Net;
using System.Net.Sockets;
using Packer;
using SrpEngine;

namespace Runtime.Tests;

public sealed class PlayerExitTests : IDisposable
{
    private const string RootScene = """{ "objects": [{ "name": "GameRoot", "Brennik.GameRoot": {} }] }""";

    private readonly string folder = Directory.CreateTempSubdirectory("brennik-").FullName;

    [Theory]
    [InlineData(RootScene, "", 0)]
    [InlineData(RootScene, "error('broken')", 1)]
    [InlineData("[]", "", 1)]
    public void The_exit_code_tells_whether_the_game_has_started(string scene, string startScript, int exitCode)
    {
        Pack(scene, startScript, """ "scenes": ["first.scene"] """);
        var run = PlayerRun.Of(folder, "--frames", "4");
        Assert.True(run.ExitCode == exitCode, string.Join('\n', run.Log));
    }

    [Fact]
    public void Scripts_whose_frame_never_comes_are_reported()
    {
        Pack(RootScene, "", """ "scenes": ["first.scene"], "development": true """);
        var run = PlayerRun.Of(folder, "--frames", "20", "--run", "5:Engine.Application.Quit()", "--run", "19:check()", "--run", "20:check()");
        Assert.Equal(["[warning] The game has quit before the script of frame 19.", "[error] The last frame was 19, so \"check()\" hasn't run in frame 20."],
            run.Problems.Where(static line => line.Contains("frame")));
    }

    [Fact]
    public void A_game_hears_of_a_pause_before_the_program_ends_and_its_last_messages_are_sent()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var received = new MemoryStream();
        var reading = new Thread(() =>
        {
            using var client = server.AcceptTcpClient();
            client.GetStream().CopyTo(received);
        });
        reading.Start();
        Pack(RootScene, $"""
            local client = NetClient.New()
            client:Connect("127.0.0.1", {((IPEndPoint)server.LocalEndpoint).Port}, function() Engine.Application.Quit() end)
            function GamePause(isPaused)
                print_error("saved", isPaused)
                for i = 1, 20 do client:SendMsg("x") end
            end
            """, """ "scenes": ["first.scene"] """);
        var log = PlayerRun.Of(folder, "--frames", "1000000", "--screenshot", folder + "/last.png").Log;
        // The screenshot comes first, without the menu that a paused game may show.
        Assert.InRange(log.IndexOf("[error] saved    true"), log.IndexOf($"[info] Saving the last frame as {folder}/last.png") + 1, log.Length);
        reading.Join();
        Assert.Equal(20 * (sizeof(int) + 1), received.Length);
    }

    [Theory]
    [InlineData("os.exit(3)", 3)]
    [InlineData("os.execute('(sleep 0.2; kill -TERM $PPID) &')", 128 + 15)]
    [InlineData("os.execute('(sleep 0.2; kill -INT $PPID) &')", 128 + 2)]
    [InlineData("os.execute('(sleep 0.2; kill -TERM $PPID; kill -INT $PPID) &')", 128 + 15, 128 + 2)]
    public void A_script_or_signal_that_ends_the_process_loses_no_settings_and_no_log(string end, params int[] exitCodes)
    {
        // Shaders are still being compiled aside then.
        File.Copy(Path.Join(Repository.Folder, "game/program/shaders.asset"), Directory.CreateDirectory(folder + "/game/program").FullName + "/shaders.asset");
        Pack(RootScene, $"""
            function GamePause(isPaused) Engine.Preferences.SetInt("level", isPaused and 7 or 0) print_error("saved") end
            UpdateBeat:Add(function() if not ended then ended = true {end} end end)
            """, """ "scenes": ["first.scene"], "logFile": true, "shaders": "shaders.asset" """);
        var run = PlayerRun.Of(folder, "--frames", "1000000");
        Assert.True(exitCodes.Contains(run.ExitCode), string.Join('\n', run.Log));
        Assert.Contains("\"level\": 7", File.ReadAllText(folder + "/data/preferences.json"));
        var log = File.ReadAllText(folder + "/data/Log/DiagnosisLog.txt");
        Assert.Contains("saved", log);
        Assert.EndsWith("The program has ended.\n", log);
    }

    [Fact]
    public void An_interrupt_also_ends_a_script_that_loops_without_end()
    {
        Pack(RootScene, "os.execute('(for i in 1 2; do sleep 0.5; kill -INT $PPID; done) &') while true do end", """ "scenes": ["first.scene"] """);
        Assert.Equal(128 + 2, PlayerRun.Of(folder, "--frames", "1000000").ExitCode);
    }

    [Fact]
    public void Settings_survive_the_end_of_the_X_server()
    {
        Assert.SkipUnless(File.Exists("/usr/bin/Xvfb"), "There is no Xvfb.");
        using var server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1"]) { RedirectStandardOutput = true })!;
        var display = ":" + server.StandardOutput.ReadLine();
        Pack(RootScene, $"Engine.Preferences.SetInt('level', 7) os.execute('kill {server.Id}')", """ "scenes": ["first.scene"] """);
        var run = PlayerRun.Of(folder, display, ["--frames", "1000000"]);
        Assert.True(run.ExitCode == 1, string.Join('\n', run.Log));
        Assert.Contains("\"level\": 7", File.ReadAllText(folder + "/data/preferences.json"));
    }

    [Fact]
    public void A_start_that_fails_says_why_in_a_window()
    {
        Assert.SkipUnless(File.Exists("/usr/bin/Xvfb"), "There is no Xvfb.");
        using var server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-fbdir", folder]) { RedirectStandardOutput = true })!;
        var display = ":" + server.StandardOutput.ReadLine();
        PlayerRun? run = null;
        var playing = new Thread(() => run = PlayerRun.Of(folder, display, []));
        playing.Start();
        // The empty screen is black, and so is the window of a game that hasn't drawn anything.
        const int messagePixels = 10_000;
        var isShown = false;
        while (!isShown && !playing.Join(100))
            isShown = File.ReadAllBytes(folder + "/Xvfb_screen0").Count(static value => value != 0) > messagePixels;
        server.Kill();
        playing.Join();
        Assert.Contains(run!.Log, static line => line.StartsWith("There is no packed game", StringComparison.Ordinal));
        Assert.True(isShown);
    }

    [Theory]
    [InlineData("data", 1, "The file '*data' already exists. *--data names another one.")]
    [InlineData("data/Log", 0, "[warning] This run keeps no log: *")]
    [InlineData("data/Log/DiagnosisLog.previous.txt/folder/file", 0, "[warning] This run keeps no log: *")]
    public void Files_in_the_way_of_the_players_data_are_told_and_only_a_start_without_any_fails(string inTheWay, int exitCode, string message)
    {
        // A start that fails while shaders are compiled aside has to wait for them.
        File.Copy(Path.Join(Repository.Folder, "game/program/shaders.asset"), Directory.CreateDirectory(folder + "/game/program").FullName + "/shaders.asset");
        Pack(RootScene, "", """ "scenes": ["first.scene"], "logFile": true, "shaders": "shaders.asset" """);
        FilesUtility.WriteAllText(folder + "/data/Log/DiagnosisLog.txt", "the last run");
        if (Directory.Exists(Path.Join(folder, inTheWay)))
            Directory.Delete(Path.Join(folder, inTheWay), recursive: true);
        FilesUtility.WriteAllText(Path.Join(folder, inTheWay), "");

        var run = PlayerRun.Of(folder, "--frames", "4");
        Assert.True(run.ExitCode == exitCode, string.Join('\n', run.Log));
        Assert.Contains(run.Log, line => FileSystemName.MatchesSimpleExpression(message, line));
    }

    [Fact]
    public void A_frame_without_end_is_logged()
    {
        using var messages = new BlockingCollection<string>();
        void Add(string message, string trace, LogKind kind) => messages.Add(message);
        Log.Written += Add;
        using var watch = new Player.StandstillWatch(TimeSpan.FromSeconds(0.01), log: null);
        Assert.True(messages.TryTake(out var message, TimeSpan.FromMinutes(1)));
        Log.Written -= Add;
        Assert.StartsWith("The game has stood still for 0.01 seconds", message);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private void Pack(string scene, string startScript, string settings)
    {
        FilesUtility.WriteAllText(folder + "/game/pack.json", """{ "program": ["program"] }""");
        FilesUtility.WriteAllText(folder + "/game/program/game.asset", $$"""{ "class": "GameProgram", {{settings}} }""");
        FilesUtility.WriteAllText(folder + "/game/program/first.scene", scene);
        FilesUtility.WriteAllText(folder + "/game/lua/lib/startup.lua", startScript);
        GamePacker.Pack(new PackOptions(folder + "/game", folder));
    }
}
