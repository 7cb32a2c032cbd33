using Packer;
using Player.Device;
using Scripting;
using SrpEngine;

namespace Runtime.Tests.Platform;

/// <summary>The services as the game's scripts use them.</summary>
public sealed class PlatformScriptTests : Device.DeviceTest
{
    private readonly ScriptState state = new(new NoScripts());

    public PlatformScriptTests()
    {
        state.Bind();
        SRPScheduler.Instance.Initialize();
        Scheduler.AddFrameListener(SRPScheduler.Instance.Update);
    }

    [Fact]
    public void A_script_talks_to_a_game_server()
    {
        using var server = new ChatServer();
        state["port"] = server.Port;
        state.Run("""
            heard = {}
            client = NetClient.New()
            client.ReceiveEvent = client.ReceiveEvent + function(message, length)
                table.insert(heard, message:sub(1, length))
            end
            client.DisconnectEvent = client.DisconnectEvent + function() closed = true end
            client:Connect("127.0.0.1", port, function(ok)
                connected = ok
                client:StartReceive()
                client:SendMsg("hello")
                client:SendMsg("a\0b")
            end)
            """, "=test");
        RunUntil(() => (double)state.Run("return #heard", "=test")! == 2);
        Assert.Equal("hello|a\0b", state.Run("return table.concat(heard, '|')", "=test"));
        state.Run("client:Disconnect()", "=test");
        Assert.Equal(true, state["closed"]);
    }

    [Fact]
    public void A_script_asks_the_device()
    {
        DeviceSettings.Current.NotchScreenInfo = "10_0_1060_1920_1080_1920";
        state.Run("""
            area, width, height = DeviceTool.GetScreenSafeArea2(nil, nil, nil)
            function login(json) account = json end
            ChannelAgent.LoginEvent = ChannelAgent.LoginEvent + login
            local info = ChannelUserInfo.New()
            info.RoleName = "Li"
            info.CreateTime = 5
            ChannelAgent.Login(info)
            ChannelAgent.LoginEvent = ChannelAgent.LoginEvent - login
            ChannelAgent.LoginEvent = ChannelAgent.LoginEvent + login
            DialogManager.ShowConfirm("a", "b", "Yes", function() answer = "yes" end, "No", nil)
            LocalNotification.SendRepeatingNotification(1, 1e15, LocalNotification.CalendarUnit.Day, "a", "b")
            """, "=test");
        DeviceScreen.Answer(yes: true);
        Settle();
        Assert.Equal("10 1080 1920", state.Run("return area.X .. ' ' .. width .. ' ' .. height", "=test"));
        Assert.Equal("""{"uid":"player","name":"Player"}""", state["account"]);
        Assert.Equal("yes", state["answer"]);
        state.Run("ChannelAgent.LoginEvent = ChannelAgent.LoginEvent - login", "=test");
    }

    [Fact]
    public void Callbacks_into_closed_scripts_are_dropped_silently()
    {
        using (var old = new ScriptState(new NoScripts()))
        {
            old.Bind();
            old.Run("""
                ChannelAgent.LoginEvent = ChannelAgent.LoginEvent + function() end
                I18N.ListenLanguageChanged(function() end)
                DialogManager.ShowMessage("a", "b", "OK", function() end)
                """, "=test");
        }
        DeviceScreen.Answer(yes: true);
        Brennik.ChannelAgent.Login(new ChannelUserInfo());
        Settle();
        I18N.Language = SystemLanguage.Thai;
        Assert.Equal(["Can not find i18n catalog."], TakeErrors());
    }

    [Fact]
    public void A_script_translates()
    {
        Assert.Equal("3 files 7 %, file, Files", state.Run("""
            return I18N.GetString("{0} {1} {2} %", 3, "files", 0.07 * 100) .. ", " .. I18N.GetPluralString("file", "files", 2) .. ", " .. I18N.GetParticularString("menu", "Files")
            """, "=test"));
    }

    [Fact]
    public void A_script_drives_a_sound()
    {
        state["item"] = new AudioItem
        {
            Name = "bell",
            subItems = [new AudioSubItem { audioClip = new AudioClip("bell", 1, new short[AudioClip.SampleRate]) }],
        };
        state["used"] = new GameObject("used").Transform;
        state["idle"] = new GameObject("idle").Transform;
        state.Run("""
            local pool = AudioSourcePool.New(used, idle)
            bell = item:Play(pool)
            bell:Play()
            silence = AudioItem.New():Play(pool)
            """, "=test");
        Frame.Run();
        Assert.Equal("true bell 1 false", state.Run("""
            bell:Update()
            local text = tostring(bell.IsPlaying) .. " " .. tostring(bell) .. " " .. bell.LeftTime .. " " .. tostring(silence.IsPlaying)
            bell:Stop()
            bell:FinshAudio()
            return text
            """, "=test"));
        Assert.Equal("Free Audio Source", GameObject.Find("idle")!.Transform.GetChild(0).GameObject.Name);
        state["manager"] = AudioManager.Instance;
        Assert.Equal(true, state.Run("return manager.Play(item, used).IsPlaying", "=test"));
    }

    public override void Dispose()
    {
        state.Dispose();
        SRPScheduler.Instance.Dispose();
        base.Dispose();
    }
}
