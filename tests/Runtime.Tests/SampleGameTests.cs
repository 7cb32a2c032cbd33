using Packer;

namespace Runtime.Tests;

/// <summary>The sample game as players get it: packed, run by the program, with its servers beside it.</summary>
public sealed class SampleGameTests : IDisposable
{
    /// <summary>Frames without GPU work are short, and servers take their time: this is a minute or more.</summary>
    private const int MostFrames = 300_000;

    private readonly string folder = Directory.CreateTempSubdirectory("game").FullName;

    [Fact]
    public void All_its_screens_work_after_a_restart_during_its_start()
    {
        GamePacker.Pack(new PackOptions(Path.Join(Repository.Folder, "game"), folder));
        using var servers = new GameServers(Path.Join(folder, "download"));

        var log = Play(servers.Url, "--run", "10:GameRoot.Instance:Restart()", "--run", "30:" + """
            local function wait(f)
              while true do
                local fine, value = pcall(f)
                if fine and value then return end
                Wait.Frame()
              end
            end
            local function part(path, class) return require("ui.widgets").layer:Find(path):GetComponent(class) end
            local function click(path) part(path, Engine.UI.Button).Click:Invoke() end
            Wait.Run(function()
              wait(function() return part("chat/input", Engine.UI.InputField).Interactable end)
              for _, name in ipairs({ "Drawing", "Device", "Console", "Festival" }) do
                click("dock/" .. name)
                Wait.Frame()
              end
              require("screens.chat").Say("Good evening")
              wait(function() return part("chat/Lines/Text", Engine.UI.Text).text:find("Good evening") end)
              ExecuteGm("print_log('console', 6 * 7)")
              click("dock/Language")
              wait(function() return part("dock/Restart/Label", Engine.UI.Text).text == "重启" end)

              wait(function() return part("Lantern festival/button", Engine.UI.Button).IsActiveAndEnabled end)
              click("Lantern festival/button")
              wait(function() return require("stops.court.festival").isOn and Engine.GameObject.Find("sky-lantern(Clone)") end)
              print_log("lanterns rise")
              Engine.Application.Quit()
            end)
            """);

        Assert.DoesNotContain(log, static line => line.StartsWith("[error]", StringComparison.Ordinal) || line.StartsWith("[warning]", StringComparison.Ordinal));
        Assert.Contains("[info] console    42", log);
        Assert.Contains("[info] lanterns rise", log);
    }

    [Fact]
    public void It_starts_at_a_modest_quality_level_without_a_GPU_and_keeps_the_players_choice_over_a_restart()
    {
        GamePacker.Pack(new PackOptions(Path.Join(Repository.Folder, "game"), folder));
        using var servers = new GameServers(Path.Join(folder, "download"));
        const string script = """
            checking = checking or Wait.Run(function()
              local Quality = require("lib.quality")
              while not require("tour").Current() do Wait.Frame() end
              local pipeline = reflect("SrpEngine.SRPEngine").GetPipelineAsset()
              print_log(QualityConfig.Instance:GetLevel(Quality.Level()).Name .. " " .. pipeline.quality.mainCameraResolution)
              if Quality.Level() == Quality.Low then return Engine.Application.Quit() end
              Quality.Choose("Low")
              GameRoot.Instance:Restart()
            end)
            """;

        // How many frames a start takes varies, so the script is offered several times; each Lua state runs it once.
        int[] frames = [10, 1000, 5000, 25_000, 125_000];
        var log = Play(servers.Url, [.. frames.SelectMany(static frame => (string[])["--run", $"{frame}:{script}"])]);

        Assert.Equal(["[info] Medium 100", "[info] Low 70"], log.Where(static line => line.Split(' ') is ["[error]", ..] or [_, "Medium" or "Low", _]));
    }

    [Fact]
    public void The_camera_follows_through_gates_without_a_jump_and_a_tree_before_it_fades_as_a_whole()
    {
        GamePacker.Pack(new PackOptions(Path.Join(Repository.Folder, "game"), folder));
        var log = Play("http://127.0.0.1:1", "--run", "10:" + """
            Wait.Run(function()
              while not require("tour").Current() do Wait.Frame() end
              local hero, camera, longest = require("tour").Current().Hero, require("tour").Current().Camera, 0
              -- In at the moon gate and out at the front gate, each at a slant.
              for _, way in ipairs({ { -14, 2.4, 60 }, { 3, 10.6, -50 } }) do
                hero.Mover:SetPosition(way[1], 0, way[2])
                camera.Rig:ChangeAngle(Vector2.New(7, way[3]))
                for _ = 1, 40 do Wait.Frame() end
                require("tour.steering").Movement = function() return 0, 1 end
                for _ = 1, 70 do
                  local last = Engine.Camera.Main.Transform.Position
                  Wait.Frame()
                  longest = math.max(longest, Vector3.Distance(last, Engine.Camera.Main.Transform.Position))
                end
                require("tour.steering").Movement = function() return 0, 0 end
                hero:Halt()
              end
              print_log(longest < 1.2 and "smooth" or "a jump of " .. longest)

              local maple
              for _, renderer in iter(Engine.GameObject.Find("Outskirts"):GetComponentsInChildren(Engine.Renderer)) do
                if renderer.Name == "maple" then maple = renderer end
              end
              local trunk = maple.Transform.Position
              local function fade(angle)
                camera.Rig:ChangeAngle(Vector2.New(7, angle))
                for _ = 1, 40 do Wait.Frame() end
                local material = maple.SharedMaterials[0]
                return material.Shader.Name == "Court/SeeThrough" and material:GetFloat("_Fade") or 0
              end
              hero.Mover:SetPosition(trunk.x, 0, trunk.z - 2)
              print_log(("fades %g behind the hero, %g before her"):format(fade(0), fade(180)))
              Engine.Application.Quit()
            end)
            """);
        Assert.Contains("[info] smooth", log);
        Assert.Contains("[info] fades 0 behind the hero, 1 before her", log);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Runs the program until the game ends itself.</summary>
    /// <returns>The lines of its log.</returns>
    private string[] Play(string server, params string[] arguments)
    {
        var run = PlayerRun.Of(folder, ["--server", server, "--frames", MostFrames.ToString(), .. arguments]);
        Assert.Equal(0, run.ExitCode);
        return run.Log;
    }
}
