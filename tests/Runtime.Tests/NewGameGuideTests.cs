using System.Diagnostics;
using System.Text.RegularExpressions;
using Packer;

namespace Runtime.Tests;

/// <summary>The game of docs/new-game.md, built from the guide's own code blocks.</summary>
public sealed partial class NewGameGuideTests : GuideTest
{
    [Fact]
    public void The_game_packs_and_plays_without_a_warning_and_its_button_calls_the_deer()
    {
        Assert.Empty(GamePacker.Pack(new PackOptions(Game, Folder)).Warnings);

        var run = PlayerRun.Of(Folder, "--frames", "100", "--run", """
            20:Engine.GameObject.Find("GameRoot/UILayer").Transform:GetChild(0):GetComponent(Engine.UI.Button).Click:Invoke()
            """, "--run", """
            99:print_log(("at %.1f"):format(Engine.GameObject.Find("Deer").Transform.Position.x))
            """);

        Assert.Empty(run.Problems);
        Assert.Equal(0, run.ExitCode);
        Assert.Contains("[info] The deer has arrived", run.Log);
        Assert.Contains("[info] at 1.0", run.Log);
    }

    /// <summary>What ./play --watch does. The file is saved more than once, since the packer may not be watching yet.</summary>
    [Fact]
    public void A_script_that_is_saved_while_the_game_runs_is_packed_and_started()
    {
        var script = Path.Join(Game, "lua/lib/startup.lua");
        File.WriteAllText(script, "print_log('first version')");
        GamePacker.Pack(new PackOptions(Game, Folder));
        using var packer = Process.Start(new ProcessStartInfo(Path.Join(AppContext.BaseDirectory, "Brennik.Packer"), ["watch", Game, Folder]) { RedirectStandardInput = true })!;

        var save = $"local file = io.open([[{script}]], 'w') file:write([[print_log('second version') Engine.Application.Quit()]]) file:close()";
        int[] frames = [10, 1000, 10_000, 100_000];
        var run = PlayerRun.Of(Folder, ["--watch", "--frames", "1000000", .. frames.SelectMany(frame => (string[])["--run", $"{frame}:{save}"])]);

        packer.StandardInput.Close();
        packer.WaitForExit();
        Assert.Contains("[info] first version", run.Log);
        Assert.Contains("[info] second version", run.Log);
    }

    /// <summary>The packer is run from here, and nothing is published.</summary>
    [Fact]
    public void Shipping_twice_ships_the_second_version()
    {
        var commands = ShippingBlock().Match(Guide).Groups["text"].Value;
        Assert.Contains("dotnet run", commands);
        foreach (var version in new[] { "first", "second" })
        {
            File.WriteAllText(Path.Join(Game, "lua/lib/startup.lua"), $"print_log('the {version} version')");
            RunShell($$"""
                dotnet() { if [ "$1" = publish ]; then mkdir -p "${@: -1}"; else "{{AppContext.BaseDirectory}}/Brennik.Packer" "${@:7}"; fi; }
                {{commands}}
                """);

            Assert.Contains($"[info] the {version} version", PlayerRun.Of(Folder, "--package", Path.Join(Folder, "yard-release/package"), "--frames", "2").Log);
        }
    }

    /// <summary>The page's line takes the place of the one that starts the coroutine.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("1,2,3")]
    public void Players_get_updates_from_a_server(string assetKey)
    {
        var offered = Directory.CreateDirectory(Path.Join(Folder, "server/download"));
        Directory.CreateSymbolicLink(Path.Join(Folder, "server/1.0"), offered.FullName);
        using var server = new ContentServer(offered.Parent!.FullName);
        var start = Path.Join(Game, "lua/lib/startup.lua");
        var line = UpdateLine().Match(Guide).Value.Replace("https://example.org/yard", server.Url);
        File.WriteAllText(start, File.ReadAllText(start).Replace("Wait.Run(function() ", line + " ").Replace("The yard is open\")", "The yard is open\") Engine.Application.Quit()"));
        GamePacker.Pack(new PackOptions(Game, offered.Parent.FullName) { AssetKey = assetKey });
        GamePacker.Pack(new PackOptions(Game, Folder) { AssetKey = assetKey });
        Assert.Empty(PlayerRun.Of(Folder, "--frames", "100000").Problems);
        Assert.Empty(Directory.GetDirectories(Path.Join(Folder, "data"), "*BundleCache")); // they have all scripts

        var call = Path.Join(Game, "ui/call.prefab");
        File.WriteAllText(call, File.ReadAllText(call).Replace("Call the deer", "Come here"));
        GamePacker.Pack(new PackOptions(Game, offered.Parent.FullName) { AssetKey = assetKey });
        Assert.Empty(PlayerRun.Of(Folder, "--frames", "100000").Problems);
        Assert.Single(Directory.GetFiles(Path.Join(Folder, "data/AssetCache"), "ui-*"));

        File.WriteAllText(start, File.ReadAllText(start).Replace("The yard is open", "The yard is open again"));
        GamePacker.Pack(new PackOptions(Game, offered.Parent.FullName) { AssetKey = assetKey });
        var run = PlayerRun.Of(Folder, "--frames", "100000");
        Assert.Empty(run.Problems);
        Assert.Contains("[info] The yard is open again", run.Log);
    }

    [Fact]
    public void What_players_have_downloaded_doesnt_hide_a_new_version()
    {
        var cache = Directory.CreateDirectory(Path.Join(Folder, "data/AssetCache/ui")).Parent!.FullName;
        string[] files = ["AssetBundle", "version.txt", "ui/menu-" + new string('a', 32)];
        var settings = File.ReadAllText(Path.Join(Game, "program/game.asset"));
        foreach (var (version, areCurrent) in new[] { ("1.0", false), ("1.0", true), ("1.1", false) })
        {
            File.WriteAllText(Path.Join(Game, "program/game.asset"), settings.Replace("\"1.0\"", $"\"{version}\""));
            GamePacker.Pack(new PackOptions(Game, Folder));
            foreach (var file in files)
                File.Copy(Path.Join(Folder, "packaged/AssetBundle/AssetBundle"), Path.Join(cache, file), overwrite: true);

            PlayerRun.Of(Folder, "--frames", "3");

            Assert.Equal([areCurrent, areCurrent, true], files.Select(file => File.Exists(Path.Join(cache, file))));
        }
    }

    [Fact]
    public void A_player_finds_the_errors_of_the_last_two_runs_in_files()
    {
        var log = Path.Join(Folder, "data/Log/DiagnosisLog.txt");
        File.WriteAllText(Path.Join(Game, "program/game.asset"), File.ReadAllText(Path.Join(Game, "program/game.asset")).Replace("\"development\": true,", ""));
        foreach (var gate in new[] { "north", "south" })
        {
            File.WriteAllText(Path.Join(Game, "lua/lib/startup.lua"), $"print_log('no error') error('the {gate} gate is shut')");
            GamePacker.Pack(new PackOptions(Game, Folder));
            PlayerRun.Of(Folder, "--frames", "2");
            Assert.Matches($@"\n\[Error\]\[Yard\]\[[^]]+\]: lua/lib/startup.lua:1: the {gate} gate is shut\n", File.ReadAllText(log));
        }
        Assert.Contains("the north gate is shut", File.ReadAllText(Path.ChangeExtension(log, ".previous.txt")));

        // A crash outside C# tells nobody.
        File.WriteAllText(Path.Join(Game, "lua/lib/startup.lua"), "print_error('last words') Scheduler.Delay(function() os.execute('kill -KILL $PPID') end, 1)");
        GamePacker.Pack(new PackOptions(Game, Folder));
        PlayerRun.Of(Folder, "--frames", "100");
        PlayerRun.Of(Folder, "--frames", "100");
        Assert.Contains("last words", File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Join(Folder, "data/CrashReports")))));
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

        string[] messages = [.. GamePacker.Pack(new PackOptions(Game, Folder)).Warnings, .. PlayerRun.Of(Folder, "--frames", "50").Log];

        Assert.Contains(messages, message => message.Contains(explanation));
        Assert.DoesNotContain(messages, static message => message.Contains("Brennik/Error"));
    }

    [Theory]
    [InlineData(typeof(GameProgram))]
    [InlineData(typeof(HostSettings))]
    public void The_guide_has_a_row_for_every_field_of_the_programs_settings(Type settings) =>
        Assert.All(settings.GetFields(), field => Assert.Contains($"| `{field.Name}` |", Guide, StringComparison.OrdinalIgnoreCase));

    [GeneratedRegex(@"^require\(""update""\).*$", RegexOptions.Multiline)]
    private static partial Regex UpdateLine();

    [GeneratedRegex(@"## Shipping.*?```\n(?<text>.*?)```", RegexOptions.Singleline)]
    private static partial Regex ShippingBlock();
}
