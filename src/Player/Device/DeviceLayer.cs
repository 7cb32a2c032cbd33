using Brennik;

namespace Player.Device;

/// <summary>The phone that the game believes to run on: stand-ins for its Java classes, and what they show.</summary>
internal static class DeviceLayer
{
    /// <summary>Call it once the application has started, before the first scene.</summary>
    public static void Start()
    {
        JavaStandIns.Add(typeof(DeviceLayer).Assembly);
        DeviceSettings.Load();
        LocalNotification.Load();
        DeviceScreen.Open();
        // The one that brings all answers of the stand-ins to the scripts.
        _ = SdkScheduler.Instance;
    }

    /// <summary>Tells the game that the user has closed it, and gives it a moment for what it still has to do.</summary>
    public static void End()
    {
        const int mostFrames = 100;
        var isTold = false;
        ChannelAgent.getInstance().Exit();
        JavaThread.Callbacks.Post(() => SdkScheduler.PostTask(() => isTold = true));
        for (var frame = 0; frame < mostFrames && !isTold; frame++)
        {
            Frame.Run();
            Thread.Sleep(1);
        }
    }
}
