using Brennik;
using Player;
using Player.Device;

namespace Runtime.Tests;

public sealed class StartNoticeTests : HostTest
{
    [Fact]
    public void Who_sees_a_game_whose_scripts_have_failed_is_told_why_until_it_starts_again()
    {
        DeviceLayer.Start();
        using var notice = new StartNotice();
        void RunUntilDialog(bool isOpen) => RunUntil(() =>
        {
            notice.Update();
            return DeviceScreen.Dialog is not null == isOpen;
        });
        Play("""
            UpdateBeat:Add(function() if not failed then failed = true error("in a frame") end end)
            error("the gate is shut")
            """);
        RunUntilDialog(isOpen: true);
        Assert.Contains("the gate is shut", DeviceScreen.Dialog!.Message);
        TakeErrors();

        GameRoot.Instance!.Restart();
        RunUntilDialog(isOpen: false);
        RunUntilDialog(isOpen: true);
        Assert.Contains("the gate is shut", DeviceScreen.Dialog!.Message);
        TakeErrors();
    }
}
