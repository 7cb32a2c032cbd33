using Player.Device;

namespace Runtime.Tests.Platform.Device;

/// <summary>A pretended phone with default settings and an empty folder for its files.</summary>
public abstract class DeviceTest : EngineTest
{
    protected DeviceTest()
    {
        Application.Start(new ApplicationFacts { PersistentDataFolder = Folder });
        DeviceLayer.Start();
        JavaThread.Callbacks.Delay = 0;
    }

    protected string Folder { get; } = Directory.CreateTempSubdirectory("device").FullName;

    /// <summary>Lets every callback that is under way arrive.</summary>
    protected static void Settle()
    {
        var isThrough = false;
        JavaThread.Callbacks.Post(() => SdkScheduler.PostTask(() => isThrough = true));
        Patience.RunUntil(() => isThrough);
    }

    public override void Dispose()
    {
        Settle();
        Application.End();
        Directory.Delete(Folder, recursive: true);
        base.Dispose();
    }
}
