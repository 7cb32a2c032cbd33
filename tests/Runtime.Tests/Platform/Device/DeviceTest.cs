using Player.Device;

namespace Runtime.Tests.Platform.Device;

/// <summary>An emulated phone with a screen, default settings and no files.</summary>
public abstract class DeviceTest : RuntimeTest
{
    protected DeviceTest()
    {
        TestDisplay.Resize(1024, 768);
        DeviceLayer.Start();
        JavaThread.Callbacks.Delay = 0;
    }

    /// <summary>Lets every callback that is under way arrive.</summary>
    protected static void Settle()
    {
        var isThrough = false;
        JavaThread.Callbacks.Post(() => SdkScheduler.PostTask(() => isThrough = true));
        RunUntil(() => isThrough);
    }

    /// <summary>Lets the player notice the open dialog, which takes no answer before.</summary>
    protected static void NoticeDialog() => RunUntil(static () => DeviceScreen.Dialog!.SecondsShown > 0.5f);

    public override void Dispose()
    {
        Settle();
        base.Dispose();
    }
}
