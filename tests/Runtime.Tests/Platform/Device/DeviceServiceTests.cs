using Player.Device;
using ClipboardTool = Brennik.ClipboardTool;
using DeviceTool = Brennik.DeviceTool;
using LocalNotification = Brennik.LocalNotification;
using NetWorkState = Brennik.NetWorkState;

namespace Runtime.Tests.Platform.Device;

public sealed class DeviceServiceTests : DeviceTest
{
    private readonly List<string> heard = [];

    [Theory]
    [InlineData("", 0, 0, 0, 0, 0, 0)]
    [InlineData("0_0_100_50", 0, 0, 0, 0, 0, 0)]
    [InlineData("10_0_1060.5_1920_1080_1920_x", 10, 0, 1060.5f, 1920, 1080, 1920)]
    public void The_safe_area_is_what_the_device_says(string text, float x, float y, float width, float height, int screenWidth, int screenHeight)
    {
        DeviceSettings.Current.NotchScreenInfo = text;
        DeviceTool.GetScreenSafeArea2(out var area, out var referenceWidth, out var referenceHeight);
        Assert.Equal((new Rect(x, y, width, height), screenWidth, screenHeight), (area, referenceWidth, referenceHeight));
        DeviceSettings.Current.NotchScreenHeight = 40f;
        DeviceTool.GetScreenSafeArea(out area, out referenceWidth, out _);
        Assert.Equal((new Rect(40, 0, Screen.Width - 80, Screen.Height), 0), (area, referenceWidth));
    }

    [Fact]
    public void The_notch_that_F10_adds_grows_with_the_window()
    {
        GuiUser.Press(Key.F10);
        TestDisplay.Resize(2000, 1000);
        Frame.Run();
        DeviceTool.GetScreenSafeArea2(out var area, out var width, out var height);
        Assert.Equal((new Rect(60, 0, 1940, 1000), 2000, 1000), (area, width, height));
        GuiUser.Press(Key.F10);
        TestDisplay.Resize(1000, 500);
        Frame.Run();
        DeviceTool.GetScreenSafeArea2(out area, out _, out _);
        Assert.Equal(default, area);
    }

    [Fact]
    public void Settings_are_written_once_and_read_at_the_next_start()
    {
        var id = DeviceTool.GetDeviceID();
        var file = Path.Combine(User, "platform-agent.json");
        File.WriteAllText(file, File.ReadAllText(file).Replace("\"encryptKey\": \"\"", "\"encryptKey\": \"1,2\", // on"));
        DeviceSettings.Load();
        Assert.Equal((id, "1,2"), (DeviceTool.GetDeviceID(), Brennik.ChannelAgent.GetEncryptKey()));
        File.WriteAllText(file, "{ broken");
        DeviceSettings.Load();
        Assert.Equal("", Brennik.ChannelAgent.GetEncryptKey());
        Assert.Equal("{ broken", File.ReadAllText(file));
    }

    [Fact]
    public void The_network_state_is_told_at_once_and_on_changes()
    {
        NetWorkState.SetNetWorkStateListener((state, message) => heard.Add(message));
        Assert.Single(heard);
        Settle();
        Assert.Equal(2, heard.Count);
        NetWorkState.SetNetWorkStateListener(null);
        Settle();
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void Notifications_outlive_the_run_and_repeat()
    {
        var now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        LocalNotification.SendRepeatingNotification(1, now - 50, LocalNotification.CalendarUnit.Quarter, "Boss", "He is back.");
        LocalNotification.SendNotification(2, now - 40, "Energy", "Full");
        LocalNotification.SendNotification(3, now - 30, "Never", "");
        LocalNotification.CancelNotification(3);
        Player.Device.LocalNotification.Load();
        Application.SetPaused(true);
        Frame.Run();
        Assert.Null(DeviceScreen.Banner);
        Application.SetPaused(false);
        Frame.Run();
        Assert.Equal("Boss", DeviceScreen.Banner!.Title);
        Clock.Advance(6);
        Frame.Run();
        Assert.Equal("Energy", DeviceScreen.Banner!.Title);
        Clock.Advance(6);
        Frame.Run();
        Assert.Null(DeviceScreen.Banner);
        Assert.Equal(now - 50 + 900_000, Player.Device.LocalNotification.TakeDue(now + 900_000)!.Due);
        LocalNotification.CancelAllNotifications(5);
        Assert.Null(Player.Device.LocalNotification.TakeDue(long.MaxValue));
    }

    [Fact]
    public void A_daily_notification_comes_again_after_a_start_with_a_clock_far_ahead()
    {
        const long day = 86_400_000;
        var first = 2 * day;
        LocalNotification.SendRepeatingNotification(1, first, LocalNotification.CalendarUnit.Day, "Boss", "He is back.");
        Assert.Null(Player.Device.LocalNotification.TakeDue(0));
        Assert.Equal(first, Player.Device.LocalNotification.TakeDue(first + 30_000 * day + 5)!.Due);
        Player.Device.LocalNotification.Load();
        Assert.Null(Player.Device.LocalNotification.TakeDue(first + day - 5));
        Assert.Equal(first + day, Player.Device.LocalNotification.TakeDue(first + day + 5)!.Due);
        LocalNotification.CancelAllNotifications(5);
    }

    [Fact]
    public void Clipboard_and_brightness_keep_what_they_are_given()
    {
        ClipboardTool.CopyTextToClipboard("灯笼");
        Assert.Equal("灯笼", ClipboardTool.GetTextClipboard());
        Assert.Equal(-1f, ApplicationBrightness.GetApplicationBrightness());
        ApplicationBrightness.SetApplicationBrightnessTo(0.25f);
        RunUntil(static () => ApplicationBrightness.GetApplicationBrightness() == 0.25f);
        DeviceTool.SetScreenBrightness(0.5f);
        Assert.Equal((0.5f, 1f), (DeviceTool.GetScreenBrightness(), DeviceTool.GetUserScreenBrightness()));
        ApplicationBrightness.SetApplicationBrightnessTo(-1f);
        RunUntil(static () => ApplicationBrightness.GetApplicationBrightness() == -1f);
    }

    [Fact]
    public void A_second_scheduler_neither_runs_tasks_nor_drops_them()
    {
        var runs = 0;
        SdkScheduler.AddFrameListener(() => runs++);
        SdkScheduler.PostTask(() => heard.Add("posted"));
        var second = new GameObject("another").AddComponent<SdkScheduler>();
        Frame.Run();
        EngineObject.DestroyNow(second.GameObject);
        Frame.Run();
        Assert.Equal(["posted"], heard);
        Assert.Equal(2, runs);
    }
}
