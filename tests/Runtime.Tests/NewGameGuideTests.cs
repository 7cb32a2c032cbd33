using System.Diagnostics;
using System.Text.RegularExpressions;
using Packer;

namespace Runtime.Tests;

/// <summary>
/// The game of docs/new-game.md, built from the guide's own code blocks, and the examples of the other pages in it: all that name
/// their file's path in a comment of its own.
/// </summary>
public sealed partial class NewGameGuideTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("guide").FullName;
    private readonly string guide = File.ReadAllText(Path.Join(Repository.Folder, "docs/new-game.md"));

    public NewGameGuideTests()
    {
        Follow(guide);
    }

    private string Game => Path.Join(folder, "yard");

    /// <summary>Does what a page tells to do: runs its commands and writes its files.</summary>
    /// <returns>The files.</returns>
    private string[] Follow(string page)
    {
        var commands = new ProcessStartInfo("bash", ["-ec", string.Concat(ShellBlock().Matches(page).Select(static block => block.Groups["text"].Value))])
        {
            WorkingDirectory = Repository.Folder,
            Environment = { ["game"] = Game },
        };
        using var shell = Process.Start(commands)!;
        shell.WaitForExit();
        Assert.Equal(0, shell.ExitCode);
        var files = CodeBlock().Matches(page).SelectMany(static block => FileText().Matches(block.Groups["text"].Value)).ToArray();
        foreach (var file in files)
        {
            var path = Path.Join(Game, file.Groups["file"].Value);
            var rest = file.Groups["part"].Success ? File.ReadAllText(path) : "";
            File.WriteAllText(path, file.Value + rest);
        }
        return [.. files.Select(static file => file.Groups["file"].Value)];
    }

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

    [Fact]
    public void The_examples_of_the_other_pages_work_in_it_without_a_warning()
    {
        var pages = Directory.GetFiles(Path.Join(Repository.Folder, "docs"), "*.md").Where(static path => Path.GetFileName(path) != "new-game.md");
        var files = pages.Order(StringComparer.Ordinal).SelectMany(path => Follow(File.ReadAllText(path))).ToArray();
        Assert.Empty(GamePacker.Pack(new PackOptions(Game, folder)).Warnings);

        // Two examples are scenes of their own, so they come last.
        var scripts = files.Select(Path.GetFileNameWithoutExtension).Where((_, i) => files[i].EndsWith(".lua", StringComparison.Ordinal));
        var examples = scripts.Except(["startup", "storm"]).Select(static script => $"require('{script}')");
        var run = PlayerRun.Of(folder, "--frames", "330", "--run", $"50:{string.Join(' ', examples)}", "--run", """
            51:
            PlayAudio("world", "click.asset")
            local intro = reflect("Brennik.AssetManager").LoadObjectLocal("world", "intro.prefab", Engine.GameObject):Instantiate()
            intro:GetComponent(Engine.Playables.TimelineDirector):Play()
            """, "--run", """
            250:
            local function find(path) return Engine.GameObject.Find("GameRoot/UILayer/" .. path .. "(Clone)") end
            local function near(a, b) return Vector3.Distance(a, b) < 0.1 end
            assert(near(Engine.GameObject.Find("Deer").Transform.Position, Vector3.New(4, 0, 6)), "the deer's path")
            assert(find("Ledger"):GetComponentInChildren(Engine.UI.Text).text == "Row 1", "the list")
            assert(find("Hero"):GetComponentInChildren(Engine.UI.Text).text == "30/100", "the screen's variables")
            Engine.GameObject.New("Props", MaterialSwitcher):GetComponent(MaterialSwitcher):Switch("unknown")
            require("storm")
            """, "--run", """
            290:
            assert(Engine.GameObject.Find("Rain"), "the storm")
            reflect("Brennik.AssetManager").LoadLevelSync("world", "hills", Engine.SceneManagement.SceneLoadMode.Single)
            """, "--run", """
            320:assert(Engine.Physics.Raycast(Vector3.New(480, 500, 476), Vector3.New(0, -1, 0), nil, 1000, 2 ^ GameLayers.Walkable), "the terrain")
            """);

        Assert.Empty(run.Problems);
        Assert.Equal(0, run.ExitCode);
    }

    [Fact]
    public void Scripts_have_every_class_under_the_name_that_the_component_reference_gives()
    {
        var names = ScriptName().Matches(File.ReadAllText(Path.Join(Repository.Folder, "docs/components.md"))).Select(static match => match.Groups["name"].Value).ToArray();
        Assert.Contains("Engine.UI.Button", names);
        File.WriteAllText(Path.Join(Game, "lua/lib/startup.lua"), string.Concat(names.Select(static name => $"assert({name}, [[{name}]])\n")) + "print_log('all there')");
        GamePacker.Pack(new PackOptions(Game, folder));
        Assert.Contains("[info] all there", PlayerRun.Of(folder, "--frames", "3").Log);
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

    [GeneratedRegex("scripts: `(?<name>.+?)`")]
    private static partial Regex ScriptName();

    [GeneratedRegex(@"```(jsonc|lua)\n(?<text>.*?)```", RegexOptions.Singleline)]
    private static partial Regex CodeBlock();

    /// <summary>What follows a comment with a file's path, up to the next such comment.</summary>
    [GeneratedRegex(@"^(//|--) (?<file>pack\.json|\w\S*/\S+)(?<part>, at its top)?\n(.(?!^(//|--) \w\S*/\S+$))*", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex FileText();
}
