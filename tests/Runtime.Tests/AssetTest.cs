using Packer;

namespace Runtime.Tests;

/// <summary>
/// A test with a small packed game and a server. The prefabs of "streets" use one of "props"; "words" and "maps" don't come
/// with the program.
/// </summary>
public abstract class AssetTest : RuntimeTest
{
    protected const string ManifestName = "AssetBundle";

    private readonly string game = Directory.CreateTempSubdirectory("game-").FullName;

    protected AssetTest()
    {
        Server = new ContentServer(DownloadFolder);
        Start();
    }

    protected ContentServer Server { get; }

    protected string DownloadFolder => Output + "/download";

    public override void Dispose()
    {
        Server.Dispose();
        base.Dispose();
        Directory.Delete(game, recursive: true);
    }

    protected override void MakePackagedFiles()
    {
        WriteGame("pack.json", """
            {
              "bundles": { "words": "words", "maps": "maps", "props": "props", "streets": "streets" },
              "download": ["words", "maps"]
            }
            """);
        WriteGame("words/hello.txt", "hello");
        WriteGame("maps/city.txt", "city");
        WriteGame("props/lantern.prefab", """{ "name": "Lantern", "children": [{ "name": "Lamp" }] }""");
        WriteGame("streets/street.prefab", """{ "name": "Street", "children": [{ "name": "Lantern", "template": "props/lantern.prefab" }] }""");
        WriteGame("streets/square.scene", """{ "objects": [{ "name": "Square lantern", "template": "props/lantern.prefab" }] }""");
        WriteGame("props/spark.prefab", """
            { "Brennik.PoolStrategy": { "prefabReleaseAfterFree": 6, "instanceReleaseAfterFree": 3, "instancePoolCount": 1 } }
            """);
        Pack();
    }

    protected void WriteGame(string name, string text) => WriteGame(name, System.Text.Encoding.UTF8.GetBytes(text));

    protected void WriteGame(string name, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName($"{game}/{name}")!);
        File.WriteAllBytes($"{game}/{name}", content);
    }

    protected void Pack() => PackGame(game);

    /// <summary>Starts the asset system as the scripts do, also after a stop.</summary>
    protected void Start()
    {
        GameSession.End();
        Scheduler.AddFrameListener(ReferenceDict.Update);
        AssetManager.DownloadingURL = Server.Url;
        var waiting = AssetManager.LoadLocalManifest(ManifestName)!;
        RunUntil(() => !waiting.StillWaiting);
        Assert.Null(waiting.Error);
    }

    protected static WaitLoadObject Load(string bundle, string name)
    {
        var waiting = AssetManager.LoadObject(bundle, name, typeof(EngineObject));
        RunUntil(() => !waiting.StillWaiting);
        return waiting;
    }

    protected static string? LoadText(string bundle, string name) => Load(bundle, name).GetObject<TextAsset>().OrNull()?.Text;

    protected static string[] OpenBundles() => [.. Bundle.All.Select(bundle => bundle.Name).Order(StringComparer.Ordinal)];
}
