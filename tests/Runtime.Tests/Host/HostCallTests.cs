using System.Numerics;
using System.Text.Json.Nodes;

namespace Runtime.Tests.Host;

/// <summary>Calls from the client into the game's scripts that events of the system or of components cause.</summary>
public sealed class HostCallTests : HostTest
{
    [Fact]
    public void Low_memory_makes_the_scripts_collect_garbage()
    {
        Play("function Collectgarbage(option) asked = option; return 0 end");
        Application.ReportLowMemory();
        Frame.Run();
        Assert.Equal("collect", State["asked"]);
    }

    [Fact]
    public void A_projectiles_hit_effect_reaches_the_scripts_at_once()
    {
        Play("""
            function ProjectileSingleEffectEvent(effect, position, rotation, isRotated, scale, layer)
              heard = table.concat({ effect.name, position.y, rotation.w, tostring(isRotated), scale.x, layer }, " ")
            end
            """);
        var effect = new GameObject("sparks").AddComponent<EffectControl>();
        EventDispatcher.Instance!.OnProjectileSingleEffect(effect, new Vector3(0, 2, 0), Quaternion.Identity, true, new Vector3(3), 9);
        Assert.Equal("sparks 2 1 true 3 9", State["heard"]);
    }

    [Fact]
    public void Review_mode_blanks_the_UI_and_passes_messages_on_until_a_restart()
    {
        Play("IosAuditMgr.BindMsgCallback(function(json) heard = json end)");
        var camera = new GameObject("UICamera").AddComponent<Camera>();
        camera.Transform.SetParent(GameRoot.Instance!.Transform);
        Lua("IosAuditMgr.SwitchToIosAuditUI()");
        IosAuditMgr.OnReceiveMsgFromAuditUI(new JsonObject { ["page"] = 2 });
        Assert.Equal(0u, camera.CullingMask);
        Assert.Equal("""{"page":2}""", State["heard"]);

        // The callback of the closed state would throw.
        ResetGame();
        IosAuditMgr.OnReceiveMsgFromAuditUI(new JsonObject());
    }

    [Fact]
    public void A_click_plays_its_sound_through_the_scripts_unless_it_has_none()
    {
        Play("heard = ''; function PlayAudio(bundle, asset) heard = heard .. bundle .. ':' .. asset end");
        using var ui = new UiScreen();
        ui.AddEvents();
        var sound = ui.Add<Image>(0, 0, 50, 50).GameObject.AddComponent<ClickSound>();
        Frame.Run();

        UiScreen.Click(10, 10);
        sound.audioAsset = new AssetID("sounds", "click");
        UiScreen.Click(10, 10);
        Assert.Equal("sounds:click", State["heard"]);
    }

    [Fact]
    public void Scripts_can_still_be_required_after_their_bundles_were_pruned()
    {
        Write("lua/lib/late.lua", "return 42");
        Play("");
        Assert.NotEmpty(Bundle.All);
        Lua("GameRoot.Instance:PruneLuaBundles()");
        Assert.Empty(Bundle.All);
        Assert.Equal(42.0, Lua("return require('lib.late')"));
    }
}
