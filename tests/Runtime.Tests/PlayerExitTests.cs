using System.Collections.Concurrent;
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
        FilesUtility.WriteAllText(folder + "/game/pack.json", """{ "program": ["program"] }""");
        FilesUtility.WriteAllText(folder + "/game/program/game.asset", """{ "class": "GameProgram", "scenes": ["first.scene"] }""");
        FilesUtility.WriteAllText(folder + "/game/program/first.scene", scene);
        FilesUtility.WriteAllText(folder + "/game/lua/lib/startup.lua", startScript);
        GamePacker.Pack(new PackOptions(folder + "/game", folder));

        var run = PlayerRun.Of(folder, "--frames", "4");
        Assert.True(run.ExitCode == exitCode, string.Join('\n', run.Log));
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
}
