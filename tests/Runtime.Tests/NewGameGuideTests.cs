using System.Diagnostics;
using System.Text.RegularExpressions;
using Packer;

namespace Runtime.Tests;

/// <summary>The game of docs/new-game.md, built from the guide's own code blocks.</summary>
public sealed partial class NewGameGuideTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("guide").FullName;
    private readonly string guide = File.ReadAllText(Path.Join(Repository.Folder, "docs/new-game.md"));

    public NewGameGuideTests()
    {
        var commands = new ProcessStartInfo("bash", ["-ec", ShellBlock().Match(guide).Groups["text"].Value])
        {
            WorkingDirectory = Repository.Folder,
            Environment = { ["game"] = Game },
        };
        using var shell = Process.Start(commands)!;
        shell.WaitForExit();
        Assert.Equal(0, shell.ExitCode);
        foreach (Match block in FileBlock().Matches(guide))
            File.WriteAllText(Path.Join(Game, block.Groups["file"].Value), block.Groups["text"].Value);
    }

    private string Game => Path.Join(folder, "yard");

    [Fact]
    public void The_game_packs_and_plays_without_a_warning_and_its_button_calls_the_deer()
    {
        Assert.Empty(GamePacker.Pack(new PackOptions(Game, folder)).Warnings);

        var run = PlayerRun.Of(folder, "--frames", "100", "--run", """
            20:Engine.GameObject.Find("GameRoot/UILayer").Transform:GetChild(0):GetComponent(Engine.UI.Button).Click:Invoke()
            """, "--run", """
            99:print_log(("at %.1f"):format(Engine.GameObject.Find("Deer").Transform.Position.x))
            """);

        Assert.Empty(run.Problems);
        Assert.Equal(0, run.ExitCode);
        Assert.Contains("[info] The deer has arrived", run.Log);
        Assert.Contains("[info] at 1.0", run.Log);
    }

    [Theory]
    [InlineData("program/start.scene", "\"Brennik.GameRoot\": {},", "", "no active object with the component Brennik.GameRoot")]
    [InlineData("program/start.scene", "\"name\": \"UILayer\",", "\"name\": \"UILayer\", \"template\": \"bench.glb\",", "'models/bench.glb' will be missing")]
    [InlineData("program/game.asset", "\"development\": true,", "", "Only errors are logged")]
    [InlineData("program/game.asset", "\"start.scene\"", "", "names no scene to start with")]
    [InlineData("program/features.asset", "\"height-fog.asset\"", "", "SrpEngine.SrpMatHeightFog doesn't run")]
    [InlineData("world/yard.scene", "\"tag\": \"MainCamera\",", "", "no enabled Camera with the tag")]
    [InlineData("models/granite.mat", "Brennik/Lit", "Brennik/Lid", "There is no shader 'Brennik/Lid'")]
    [InlineData("lua/lib/startup.lua", "call.prefab", "cal.prefab", "ui has no cal.prefab")]
    public void A_beginners_mistake_is_explained(string file, string right, string wrong, string explanation)
    {
        var path = Path.Join(Game, file);
        File.WriteAllText(path, File.ReadAllText(path).Replace(right, wrong));

        string[] messages = [.. GamePacker.Pack(new PackOptions(Game, folder)).Warnings, .. PlayerRun.Of(folder, "--frames", "50").Log];

        Assert.Contains(messages, message => message.Contains(explanation));
        Assert.DoesNotContain(messages, static message => message.Contains("Brennik/Error"));
    }

    [Theory]
    [InlineData(typeof(GameProgram))]
    [InlineData(typeof(HostSettings))]
    public void The_guide_has_a_row_for_every_field_of_the_programs_settings(Type settings) =>
        Assert.All(settings.GetFields(), field => Assert.Contains($"| `{field.Name}` |", guide, StringComparison.OrdinalIgnoreCase));

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [GeneratedRegex(@"```sh\n(?<text>.*?)```", RegexOptions.Singleline)]
    private static partial Regex ShellBlock();

    /// <summary>A code block whose first line is a comment with a file's path.</summary>
    [GeneratedRegex(@"```\w+\n(?<text>(//|--) (?<file>\S+)\n.*?)```", RegexOptions.Singleline)]
    private static partial Regex FileBlock();
}
