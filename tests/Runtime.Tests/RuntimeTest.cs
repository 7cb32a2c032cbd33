using Packer;

namespace Runtime.Tests;

/// <summary>A test with folders of its own, a running scheduler and managers in the state of a new program.</summary>
public abstract class RuntimeTest : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("brennik-").FullName;

    private readonly StaticState state;

    protected RuntimeTest()
    {
        Application.Start(new ApplicationInfo
        {
            Version = "1.0",
            DataFolder = folder + "/program",
            StreamingAssetsFolder = Output + "/packaged",
            PersistentDataFolder = folder + "/user",
        });
        MakePackagedFiles();
        LogSystem.ClearAppenders();
        _ = Scheduler.Instance;
        ResetGame();
        ProgramSettings.Reset();
        state = new StaticState();
    }

    /// <summary>Where the packer writes to; the program finds its packaged files there.</summary>
    protected string Output => folder + "/out";

    protected static string User => Application.PersistentDataFolder;

    /// <summary>Runs before anything looks for files that come with the program.</summary>
    protected virtual void MakePackagedFiles()
    {
    }

    /// <summary>Packs a game for the client. What the packer warns of counts as an error of the log, but for folders that the test leaves out.</summary>
    protected void PackGame(string game, string assetKey = "")
    {
        var warnings = GamePacker.Pack(new PackOptions(game, Output) { AssetKey = assetKey }).Warnings;
        foreach (var warning in warnings.Where(static warning => !warning.EndsWith("names no bundle for its folder", StringComparison.Ordinal)))
            Log.Error(warning.Replace(game + "/", ""));
    }

    public override void Dispose()
    {
        // The scene ends before the reset, which would hide what its components have left behind.
        var scripts = GameRoot.Instance.OrNull()?.LuaState;
        Scenes.Reset();
        string[] overridden = [.. Overridable.Overridden];
        if (Application.IsPlaying)
            GameReset.Run(() => scripts?.Dispose());
        string[] outlived = [.. state.Leftovers()];
        Application.End();
        LogSystem.ClearAppenders();
        Log.Filter = LogKind.Info;
        base.Dispose();
        // A worker may still be storing a download there.
        Directory.Move(folder, folder + "-ended");
        Directory.Delete(folder + "-ended", recursive: true);
        Assert.Empty(overridden);
        Assert.Empty(outlived);
    }

    /// <summary>Resets every subsystem with the code that a restart uses.</summary>
    protected static void ResetGame() => GameReset.Run(static () => GameRoot.Instance.OrNull()?.LuaState?.Dispose());

    /// <summary>Lets game time pass.</summary>
    protected static void RunSeconds(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end;)
            Frame.Run();
    }
}
