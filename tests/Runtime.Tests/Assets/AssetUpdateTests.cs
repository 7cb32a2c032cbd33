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
        Log.Written -= TakeWarning;
        base.Dispose();
    }

    [Theory]
    [InlineData("no network")]
    [InlineData("no address")]
    [InlineData("newer server")]
    public void A_game_whose_update_has_only_begun_runs_with_the_bundles_that_it_has(string server)
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        if (server == "newer server")
            PublishUpdate("Lamp 3");
        else
            Server.Dispose();
        Start();
        if (server == "no address")
            AssetManager.DownloadingURL = "";

        var start = Time.RealNow;
        Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
        Assert.InRange(Time.RealNow - start, 0f, 8f);
        Assert.Contains(warnings, static warning => warning.Contains("props stays at its version on disk"));

        AssetManager.UnloadAsseBundle("streets");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Equal("Lantern", AssetManager.LoadObjectLocal("props", "lantern", typeof(GameObject))!.Name);
    }

    [Fact]
    public void A_silent_server_holds_up_each_outdated_bundle_only_for_a_moment()
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        using var silent = new LoopbackServer(static (_, _) => Task.Delay(Timeout.Infinite));
        AssetManager.DownloadingURL = silent.Address;
        HostSettings.Current.DownloadStallSeconds = 6f;
        var start = Stopwatch.GetTimestamp();
        Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 5);
        HostSettings.Current.DownloadStallSeconds = new HostSettings().DownloadStallSeconds;
    }

    [Fact]
    public void An_old_version_waits_for_no_bundle_that_only_the_new_one_needs()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "props", "streets": "streets", "decor": "decor" } }""");
        WriteGame("decor/vase.prefab", "{}");
        WriteGame("streets/street.prefab", """{ "children": [{ "template": "decor/vase.prefab" }] }""");
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Server.Dispose();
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
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Server.Dispose();
        var start = Time.RealNow;
        Assert.Equal("Lamp", LampOf(Load("streets", "street.prefab")));
        Assert.InRange(Time.RealNow - start, 0f, 8f);
        Assert.Equal("Lantern", Load("props", "lantern").GetObject()!.Name);
    }

    [Fact]
    public void What_an_update_left_alone_does_not_wait_for_the_bundle_into_which_it_moved_assets()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "things", "streets": "streets" } }""");
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Server.Dispose();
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
    public void An_update_is_used_as_soon_as_it_can_be_fetched()
    {
        PublishUpdate("Lamp 2");
        LoadRemoteManifest();
        Assert.Equal("Lamp 2", LampOf(Load("streets", "street.prefab")));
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
