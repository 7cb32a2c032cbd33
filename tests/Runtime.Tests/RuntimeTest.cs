namespace Runtime.Tests;

/// <summary>A test with folders of its own, a running scheduler and an asset system in the state of a new program.</summary>
public abstract class RuntimeTest : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("brennik-").FullName;

    protected RuntimeTest()
    {
        Application.Start(new ApplicationFacts
        {
            Version = "1.0",
            DataFolder = folder + "/program",
            StreamingAssetsFolder = Packaged,
            PersistentDataFolder = folder + "/user",
        });
        Directory.CreateDirectory(Packaged);
        _ = Scheduler.Instance;
    }

    /// <summary>The folder of the files that come with the program.</summary>
    protected string Packaged => folder + "/program/StreamingAssets";

    protected string User => Application.PersistentDataFolder;

    public override void Dispose()
    {
        Application.End();
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Runs frames until something is true; what other threads do may take its time.</summary>
    protected static void RunUntil(Func<bool> isReached, int most = 2000)
    {
        for (var frame = 0; !isReached(); frame++)
        {
            Assert.True(frame < most, "It doesn't come to an end.");
            Frame.Run();
            Thread.Sleep(frame < 20 ? 0 : 1);
        }
    }
}
