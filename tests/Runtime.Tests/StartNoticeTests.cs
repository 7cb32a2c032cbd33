using Brennik;
using Player;
using Player.Device;

namespace Runtime.Tests;

public sealed class StartNoticeTests : HostTest
{
    private const float Long = 15f;

    private readonly StartNotice notice;

    public StartNoticeTests()
    {
        DeviceLayer.Start();
        notice = new StartNotice();
    }

    public override void Dispose()
    {
        notice.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Who_sees_a_black_window_since_the_scripts_have_failed_is_told_why_until_they_start_again()
    {
        Play("""
            UpdateBeat:Add(function() if not failed then failed = true error("in a frame") end end)
            error("the gate is shut")
            """);
        Assert.True(HasDialogWithin(Long));
        Assert.Contains("the gate is shut", DeviceScreen.Dialog!.Message);
        TakeErrors();

        GameRoot.Instance!.Restart();
        Assert.False(HasDialogWithin(1f));
        Assert.True(HasDialogWithin(Long));
        Assert.Contains("the gate is shut", DeviceScreen.Dialog!.Message);
        TakeErrors();

        DeviceScreen.Answer(yes: false);
        Assert.False(HasDialogWithin(Long));
    }

    [Theory]
    [InlineData("Engine.GameObject.New('Camera', Engine.Camera)")]
    [InlineData("Engine.GameObject.New('Screen', Engine.Canvas) Engine.GameObject.New('Bar', Engine.RectTransform, Engine.UI.Image).Transform:SetParent(Engine.GameObject.Find('Screen').Transform, false)")]
    public void A_game_that_plays_although_its_start_script_has_failed_is_left_alone(string show)
    {
        Play($$"""
            function show() {{show}} end
            Wait.Run(function() Wait.Seconds(5) show() Wait.Seconds(3) Engine.EngineObject.Destroy(Engine.GameObject.Find('Camera') or Engine.GameObject.Find('Screen')) end)
            late.line()
            """);
        Assert.False(HasDialogWithin(2f * Long));
        Assert.Contains("late", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_game_that_shows_itself_late_closes_the_notice()
    {
        Play("Wait.Run(function() Wait.Seconds(12) Engine.GameObject.New('Camera', Engine.Camera) end) late.line()");
        TakeErrors();
        Assert.True(HasDialogWithin(11f));
        RunUntil(() =>
        {
            notice.Update();
            return DeviceScreen.Dialog is null;
        });
    }

    private bool HasDialogWithin(float seconds)
    {
        for (var end = Time.RealNow + seconds; Time.RealNow < end && DeviceScreen.Dialog is null;)
        {
            Frame.Run();
            notice.Update();
        }
        return DeviceScreen.Dialog is not null;
    }
}
