using Brennik;

namespace Player.Device;

/// <summary>Emulates the phone that the game expects: its Java classes and their system UI.</summary>
internal static class DeviceLayer
{
    static DeviceLayer() => GameReset.Finished += EndRequests;

    /// <summary>Call it once the application has started, before the first scene.</summary>
    public static void Start()
    {
        JavaClassRegistry.Add(typeof(DeviceLayer).Assembly);
        DeviceSettings.Load();
        LocalNotification.Load();
        DeviceScreen.Open();
        // It delivers the callbacks of the emulated classes to the scripts.
        _ = SdkScheduler.Instance;
    }

    /// <summary>Tells the game that the user has closed it, and gives it a moment for what it still has to do.</summary>
    public static void End()
    {
        const int maxFrames = 100;
        var isDelivered = false;
        ChannelAgent.getInstance().Exit();
        JavaThread.Callbacks.Post(() => SdkScheduler.PostTask(() => isDelivered = true));
        for (var frame = 0; frame < maxFrames && !isDelivered; frame++)
        {
            Frame.Run();
            Thread.Sleep(1);
        }
    }

    /// <summary>What a stopped game has asked for concerns the next one no more.</summary>
    private static void EndRequests()
    {
        DeviceScreen.CloseDialogs();
        Microphone.Close();
        Recordings.Cancel();
    }
}
