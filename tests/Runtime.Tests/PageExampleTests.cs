using System.Text.RegularExpressions;
using Packer;

namespace Runtime.Tests;

/// <summary>The examples of the other pages, in the guide's game: all whose first line is a comment with their file's path.</summary>
public sealed partial class PageExampleTests : GuideTest
{
    [Fact]
    public void The_examples_of_the_other_pages_work_in_it_without_a_warning()
    {
        var pages = Directory.GetFiles(Path.Join(Repository.Folder, "docs"), "*.md").Where(static path => Path.GetFileName(path) != "new-game.md");
        var files = pages.Order(StringComparer.Ordinal).SelectMany(path => Follow(File.ReadAllText(path))).ToArray();
        Assert.Empty(GamePacker.Pack(new PackOptions(Game, Folder)).Warnings);

        // Two examples are scenes of their own, so they come last.
        var scripts = files.Select(Path.GetFileNameWithoutExtension).Where((_, i) => files[i].EndsWith(".lua", StringComparison.Ordinal));
        var examples = scripts.Except(["startup", "storm"]).Select(static script => $"require('{script}')");
        var run = PlayerRun.Of(Folder, "--frames", "330", "--run", $"50:{string.Join(' ', examples)}", "--run", """
            51:
            PlayAudio("world", "click.asset")
            local load = reflect("Brennik.AssetManager").LoadObjectLocal
            load("world", "intro.prefab", Engine.GameObject):Instantiate():GetComponent(Engine.Playables.TimelineDirector):Play()
            for _, shader in ipairs({ "water.shader", "reeds.shader" }) do
              local bench = Engine.GameObject.Find("Bench"):Instantiate()
              bench:GetComponentInChildren(Engine.Renderer).SharedMaterial = Engine.Material.New(load("models", shader, Engine.Shader))
            end
            """, "--run", """
            250:
            local function find(path) return Engine.GameObject.Find("GameRoot/UILayer/" .. path .. "(Clone)") end
            local function near(a, b) return Vector3.Distance(a, b) < 0.1 end
            assert(near(Engine.GameObject.Find("Deer").Transform.Position, Vector3.New(4, 0, 6)), "the deer's path")
            assert(find("Ledger"):GetComponentInChildren(Engine.UI.Text).text == "Row 1", "the list")
            assert(find("Hero"):GetComponentInChildren(Engine.UI.Text).text == "30/100", "the screen's variables")
            Engine.GameObject.New("Props", MaterialSwitcher):GetComponent(MaterialSwitcher):Switch("unknown")
            local chart = Engine.GameObject.New("Chart", RadarChartPolygon):GetComponent(RadarChartPolygon)
            chart:SetVolume(3, 0.5)
            assert(chart:GetVolume(3) == 0.5, "the radar chart")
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
        GamePacker.Pack(new PackOptions(Game, Folder));
        Assert.Contains("[info] all there", PlayerRun.Of(Folder, "--frames", "3").Log);
    }

    [GeneratedRegex("scripts: `(?<name>.+?)`")]
    private static partial Regex ScriptName();
}
