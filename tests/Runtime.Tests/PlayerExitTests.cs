using System.Diagnostics;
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

        var start = new ProcessStartInfo(
            Path.Join(AppContext.BaseDirectory, "Brennik.Player"),
            ["--package", folder + "/packaged", "--data", folder + "/data", "--offscreen", "--size", "64x64", "--frames", "4"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // With a data folder of its own the player needs no home that it can write to.
            Environment = { ["GALLIUM_NOOP"] = "1", ["HOME"] = "/proc", ["XDG_DATA_HOME"] = null },
        };
        using var player = Process.Start(start)!;
        var output = player.StandardOutput.ReadToEnd() + player.StandardError.ReadToEnd();
        player.WaitForExit();
        Assert.True(player.ExitCode == exitCode, output);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
