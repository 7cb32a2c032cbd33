using System.Diagnostics;
using Packer;

namespace Runtime.Tests.Assets;

/// <summary>What a game sees while its bundles on disk, its manifest and its server have different versions.</summary>
public sealed class AssetUpdateTests : AssetTest
{
    private readonly List<string> warnings = [];

    public AssetUpdateTests() => Log.Written += TakeWarning;

    public override void Dispose()
    {
        HostSettings.Current.DownloadStallSeconds = new HostSettings().DownloadStallSeconds;
        Log.Written -= TakeWarning;
        base.Dispose();
    }

    /// <summary>The server has the new version, and gives it sooner or later.</summary>
    [Theory]
    [InlineData("answers late")]
    [InlineData("pauses in the middle")]
    [InlineData("stalls once")]
    [InlineData("fails six times")]
    [InlineData("lacks another file and fails once")]
    public void An_updated_bundle_is_the_new_one_however_slowly_it_comes(string behaviour)
    {
        PublishUpdate("Lamp 2");
        HostSettings.Current.DownloadStallSeconds = 3f;
        var isLate = behaviour == "answers late";
        using var server = Serve(async (name, attempt, stream, body) =>
        {
            var half = behaviour == "pauses in the middle" ? body.Length / 2 : 0;
            if (name == "maps" || (name == "props" && attempt <= (behaviour switch { "fails six times" => 6, "lacks another file and fails once" => 1, _ => 0 })))
            {
                await stream.WriteAsync(LoopbackServer.Full(404, ""));
                return;
            }
            if (behaviour == "stalls once" && attempt == 1)
                await Task.Delay(Timeout.Infinite);
            if (isLate)
                await Task.Delay(600);
            await stream.WriteAsync(LoopbackServer.Head(200, $"Content-Length: {body.Length}\r\nConnection: close"));
            await stream.WriteAsync(body.AsMemory(0, half));
            await Task.Delay(half > 0 ? 600 : 0);
            await stream.WriteAsync(body.AsMemory(half));
        });
        AssetManager.DownloadingURL = server.Address;
        LoadRemoteManifest();
        if (behaviour.StartsWith("lacks", StringComparison.Ordinal))
            Assert.NotNull(Load("maps", "city.txt").Error);
        Assert.Equal("Lamp 2", LampOf(Load("streets", "street.prefab")));
        Assert.Empty(warnings);
    }

    [Fact]
    public void What_the_server_lists_and_lacks_is_an_error_and_what_it_has_dropped_is_unknown()
    {
        WriteGame("pack.json", """{ "bundles": { "words": "words", "props": "props" }, "download": ["words"] }""");
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Server.Break("props", new Fault { Status = 503, Times = 7 });
        Assert.EndsWith("503", Load("props", "lantern").Error);
        // A script may ask again and again.
        for (var i = 0; i < 2; i++)
            Assert.Null(AssetManager.LoadObjectLocal("props", "lantern", typeof(GameObject)));
        Assert.Contains("The manifest's version of the bundle props isn't on disk", Assert.Single(warnings));
        Assert.Equal("Load asset bundle streets:street failed.", Load("streets", "street").Error);
        Assert.Equal(["The bundle streets is not record in the manifest."], TakeErrors());
        Assert.Equal(["streets"], AssetManager.GetBundlesWithoutCached("streets"));
        Assert.Equal("Lamp 2", Load("props", "lantern").GetObject<GameObject>()!.Transform.GetChild(0).Name);
    }

    [Fact]
    public void A_load_that_began_before_the_new_manifest_came_gets_the_new_version_with_what_it_needs()
    {
        WriteGame("words/hello.prefab", """{ "children": [{ "template": "props/lantern.prefab" }] }""");
        Pack();
        Start();
        WriteGame("words/hello.prefab", """{ "children": [{ "name": "City", "template": "maps/city.prefab" }] }""");
        WriteGame("maps/city.prefab", """{ "children": [{ "name": "Gate" }] }""");
        PublishUpdate("Lamp 2");
        var load = AssetManager.LoadObject("words", "hello.prefab", typeof(GameObject));
        Frame.Run();
        LoadRemoteManifest();
        RunUntil(() => !load.StillWaiting);
        Assert.Equal("Gate", load.GetObject<GameObject>()!.Transform.GetChild(0).GetChild(0).Name);
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Equal(["maps", "words"], OpenBundles());
    }

    [Theory]
    [InlineData("no network")]
    [InlineData("no address")]
    [InlineData("newer server")]
    [InlineData("silent server")]
    public void A_game_that_starts_without_a_server_during_an_update_runs_with_the_bundles_that_it_has(string server)
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        if (server == "newer server")
            PublishUpdate("Lamp 3");
        else
            Server.Dispose();
        Start();
        using var silent = new LoopbackServer(static (_, _) => Task.Delay(Timeout.Infinite));
        if (server == "no address")
            AssetManager.DownloadingURL = "";
        else if (server == "silent server")
            AssetManager.DownloadingURL = silent.Address;
        HostSettings.Current.DownloadStallSeconds = 0.5f;

        var start = Time.RealNow;
        Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
        Assert.InRange(Time.RealNow - start, 0f, server == "silent server" ? float.MaxValue : 8f);
        // The silence after which a download fails is that of both attempts together.
        var reason = server == "silent server" ? "nothing for 0.25 seconds" : "";
        Assert.Contains(warnings, warning => warning.Contains("props stays at its version on disk") && warning.Contains(reason));

        AssetManager.UnloadAsseBundle("streets");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Equal("Lantern", AssetManager.LoadObjectLocal("props", "lantern", typeof(GameObject))!.Name);
    }

    [Fact]
    public void A_game_that_finds_its_server_later_gets_the_update()
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        var port = new Uri(Server.Url).Port;
        Server.Dispose();
        Start();
        var start = Time.RealNow;
        var manifest = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !manifest.StillWaiting);
        Assert.NotNull(manifest.Error);
        Assert.Equal("Lantern", AssetManager.LoadObjectLocal("props", "lantern", typeof(GameObject))!.Name);
        Assert.InRange(Time.RealNow - start, 0f, 8f);

        using var back = new ContentServer(DownloadFolder, port);
        LoadRemoteManifest();
        AssetManager.UnloadAsseBundle("props");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Null(AssetManager.LoadObjectLocal("props", "lantern", typeof(GameObject)));
        Assert.Equal("Lamp 2", LampOf(Load("streets", "street.prefab")));
    }

    [Fact]
    public void An_old_version_waits_for_no_bundle_that_only_the_new_one_needs()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "props", "streets": "streets", "decor": "decor" } }""");
        WriteGame("decor/vase.prefab", "{}");
        WriteGame("streets/street.prefab", """{ "children": [{ "template": "decor/vase.prefab" }] }""");
        StartInUpdateWithoutServer();
        for (var start = Time.RealNow; Time.RealNow < start + 5f;)
            Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
    }

    /// <summary>The street needs the props' lantern, and the new manifest says otherwise.</summary>
    [Theory]
    [InlineData("props", "{}")]
    [InlineData("things", """{ "children": [{ "name": "Lantern", "template": "props/lantern.prefab" }] }""")]
    public void An_old_version_gets_what_the_new_manifest_has_dropped(string bundleOfProps, string street)
    {
        WriteGame("pack.json", $$"""{ "bundles": { "props": "{{bundleOfProps}}", "streets": "streets" } }""");
        WriteGame("streets/street.prefab", street);
        WriteGame("streets/square.scene", "{}");
        StartInUpdateWithoutServer();
        var start = Time.RealNow;
        Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
        Assert.InRange(Time.RealNow - start, 0f, 8f);
        Assert.Equal("Lantern", Load("props", "lantern").GetObject()!.Name);
    }

    [Fact]
    public void What_an_update_left_alone_does_not_wait_for_the_bundle_into_which_it_moved_assets()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "things", "streets": "streets" } }""");
        StartInUpdateWithoutServer();
        var start = Time.RealNow;
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
            AssetManager.UnloadAsseBundle("streets");
            AssetManager.UnloadAllUnUsedAssetBundle();
        }
        Assert.InRange(Time.RealNow - start, 0f, 8f);
    }

    [Fact]
    public void An_asset_that_only_the_new_version_of_an_open_bundle_has_is_explained()
    {
        Load("props", "lantern");
        WriteGame("props/torch.txt", "torch");
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        warnings.Clear();
        Assert.Null(LoadText("props", "nothing") ?? LoadText("props", "torch"));
        Assert.Contains("open in another version", warnings[^1]);
        AssetManager.UnloadAsseBundle("props");
        AssetManager.UnloadAsseBundle("props");
        AssetManager.UnloadAsseBundle("props");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Equal("torch", LoadText("props", "torch"));
    }

    [Fact]
    public void A_short_outage_fails_no_download()
    {
        var port = new Uri(Server.Url).Port;
        Server.Dispose();
        var load = AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
        RunSeconds(3f);
        Assert.True(load.StillWaiting);
        using var back = new ContentServer(DownloadFolder, port);
        RunUntil(() => !load.StillWaiting);
        Assert.Equal("hello", load.GetObject<TextAsset>()!.Text);
    }

    private static string LampOf(WaitLoadObject street)
    {
        Assert.Null(street.Error);
        return street.GetObject<GameObject>()!.Transform.GetChild(0).GetChild(0).Name;
    }

    private static void LoadRemoteManifest()
    {
        var waiting = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !waiting.StillWaiting);
        Assert.Null(waiting.Error);
    }

    /// <summary>An earlier run has fetched the manifest of an update, and none of its bundles.</summary>
    private void StartInUpdateWithoutServer()
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Server.Dispose();
        Start();
    }

    /// <summary>A server whose answers get the file's name, the number of the request for it, and its content.</summary>
    private LoopbackServer Serve(Func<string, int, Stream, byte[], Task> answer)
    {
        var attempts = new System.Collections.Concurrent.ConcurrentDictionary<string, int>();
        return new LoopbackServer((request, stream) =>
        {
            var name = request.Split(' ')[1].Split('?')[0].Trim('/');
            return answer(name, attempts.AddOrUpdate(name, 1, static (_, count) => count + 1), stream, File.ReadAllBytes($"{DownloadFolder}/{name}"));
        });
    }

    /// <summary>Changes the props on the server, but not those that came with the program.</summary>
    private void PublishUpdate(string lamp)
    {
        WriteGame("props/lantern.prefab", $$"""{ "name": "Lantern", "children": [{ "name": "{{lamp}}" }] }""");
        Directory.Move(Output + "/packaged", Output + "/old");
        Pack();
        Directory.Delete(Output + "/packaged", recursive: true);
        Directory.Move(Output + "/old", Output + "/packaged");
    }

    private void TakeWarning(string message, string trace, LogKind kind)
    {
        if (kind == LogKind.Warning)
            warnings.Add(message);
    }
}
