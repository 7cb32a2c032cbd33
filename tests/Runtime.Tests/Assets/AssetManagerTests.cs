using Packer;

namespace Runtime.Tests.Assets;

public sealed class AssetManagerTests : AssetTest
{
    private const float MoreThanReleaseDelay = 1.5f;

    [Fact]
    public void A_bundle_opens_with_its_dependencies_and_closes_when_the_last_user_is_gone()
    {
        Load("props", "lantern.prefab");
        var street = Load("streets", "street.prefab").GetObject<GameObject>()!;
        Load("streets", "street.prefab");
        Assert.Equal("Lantern", street.Transform.GetChild(0).Name);
        Assert.Equal(["props", "streets"], OpenBundles());

        Assert.True(AssetManager.UnloadAsseBundle("props"));
        AssetManager.UnloadAsseBundle("streets");
        RunSeconds(MoreThanReleaseDelay);
        Assert.Equal(["props", "streets"], OpenBundles());
        AssetManager.UnloadAsseBundle("streets");
        AssetManager.UnloadAsseBundle("streets");
        Frame.Run();
        Assert.Equal(["props", "streets"], OpenBundles());
        RunSeconds(2f * MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
        Assert.False(AssetManager.UnloadAsseBundle("streets"));
        Assert.NotNull(Load("streets", "street.prefab").GetObject());
        AssetManager.UnloadAsseBundle("streets");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Bundles_that_need_each_other_close_together()
    {
        WriteGame("pack.json", """{ "bundles": { "one": "one", "two": "two", "three": "three", "users": "users" } }""");
        WriteGame("one/a.prefab", """{ "children": [{ "template": "b.prefab" }] }""");
        WriteGame("two/b.prefab", """{ "children": [{ "template": "c.prefab" }] }""");
        WriteGame("three/c.prefab", """{ "children": [{ "template": "leaf.prefab" }] }""");
        WriteGame("one/leaf.prefab", """{ "name": "Leaf" }""");
        WriteGame("users/user.prefab", """{ "children": [{ "template": "b.prefab" }] }""");
        Pack();
        Start();
        Load("two", "b.prefab");
        Load("users", "user.prefab");
        AssetManager.UnloadAsseBundle("two");
        RunSeconds(MoreThanReleaseDelay);
        Assert.Equal(["one", "three", "two", "users"], OpenBundles());
        Load("one", "a.prefab");
        AssetManager.UnloadAsseBundle("users");
        RunSeconds(MoreThanReleaseDelay);
        Assert.Equal(["one", "three", "two"], OpenBundles());
        AssetManager.UnloadAsseBundle("one");
        RunSeconds(MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
    }

    [Theory]
    [InlineData("words", "hello.txt", false)]
    [InlineData("props", "lantern.prefab", false)]
    [InlineData("props", "lantern.prefab", true)]
    public void A_bundle_is_released_only_after_it_has_loaded(string bundle, string asset, bool sync)
    {
        var load = sync ? AssetManager.LoadObjectSync(bundle, asset, typeof(EngineObject)) : AssetManager.LoadObject(bundle, asset, typeof(EngineObject));
        Assert.True(AssetManager.UnloadAsseBundle(bundle));
        RunUntil(() => !load.StillWaiting);
        RunSeconds(MoreThanReleaseDelay);
        Assert.True(load.GetObject());
        AssetManager.UnloadAsseBundle(bundle);
        RunSeconds(MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
    }

    /// <summary>The street's own bundle opens long before the one that is downloaded for its sign.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_bundle_that_was_released_stays_open_for_the_loads_that_have_begun(bool isLevel)
    {
        WriteGame("words/sign.prefab", "{}");
        WriteGame("streets/shop.prefab", """{ "children": [{ "template": "sign.prefab" }] }""");
        WriteGame("streets/market.scene", """{ "objects": [{ "template": "shop.prefab" }] }""");
        Pack();
        Start();
        Server.Delay = TimeSpan.FromMilliseconds(300);
        WaitLoadAsset load = isLevel
            ? AssetManager.LoadLevel("streets", "market", SceneLoadMode.Additive)
            : AssetManager.LoadObject("streets", "shop", typeof(GameObject));
        RunUntil(static () => OpenBundles().Contains("streets"));
        Frame.Run();
        AssetManager.UnloadAsseBundle("streets");
        RunUntil(() => !load.StillWaiting);
        Assert.Null(load.Error);
        Assert.Contains("streets", OpenBundles());
        RunSeconds(3f * MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void A_map_that_another_one_has_replaced_is_released_while_it_is_still_loading()
    {
        WriteGame("maps/city.scene", """{ "objects": [{ "name": "City" }] }""");
        Pack();
        Start();
        Server.Delay = TimeSpan.FromMilliseconds(300);
        var city = AssetManager.LoadLevel("maps", "city", SceneLoadMode.Single);
        var square = AssetManager.LoadLevel("streets", "square", SceneLoadMode.Single);
        RunUntil(() => !city.StillWaiting && !square.StillWaiting);
        Assert.EndsWith("replaced by 'square' before it was there.", city.Error);
        Assert.DoesNotContain("maps", OpenBundles());
        AssetManager.UnloadAsseBundle("maps");
        RunUntil(static () => AssetManager.IsVersionCached("maps"));
        RunSeconds(MoreThanReleaseDelay);
        Assert.Equal(["props", "streets"], OpenBundles());
    }

    [Fact]
    public void A_failed_load_is_released_while_the_next_one_tries_again()
    {
        Server.Break("words", new Fault { Status = 503, Times = 7 });
        Assert.NotNull(Load("words", "hello.txt").Error);
        var next = AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
        AssetManager.UnloadAsseBundle("words");
        RunUntil(() => !next.StillWaiting);
        Assert.Equal(["words"], OpenBundles());
        AssetManager.UnloadAsseBundle("words");
        RunSeconds(MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void A_bundle_that_needs_a_failed_one_fails_with_the_same_error()
    {
        File.Delete(Directory.GetFiles(Output + "/packaged/AssetBundle", "props-*").Single());
        var waiting = Load("streets", "street.prefab");
        Assert.Contains("props", waiting.Error);
        AssetManager.UnloadAsseBundle("streets");
        RunSeconds(2f * MoreThanReleaseDelay);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Sync_loads_finish_within_a_frame_and_local_loads_immediately()
    {
        var waiting = AssetManager.LoadObjectSync("props", "lantern", typeof(GameObject));
        Assert.True(waiting.StillWaiting);
        Frame.Run();
        Assert.Equal("Lantern", waiting.GetObject()!.Name);
        Assert.Equal("Street", AssetManager.LoadObjectLocal(new AssetID("streets", "street"), typeof(GameObject))!.Name);
        Assert.Equal(["square.scene", "street.prefab"], AssetManager.GetAssetsNamesInBundle("streets", isFullName: false));
        Assert.Null(AssetManager.LoadBundleLocal("words"));
        Assert.Null(AssetManager.LoadObjectLocal("props", "nothing", typeof(GameObject)));
    }

    /// <summary>A shop has a lantern of "props", and a sign of "signs", which doesn't come with the program.</summary>
    [Fact]
    public void A_local_load_has_what_is_on_disk_and_the_next_load_all()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "props", "signs": "signs", "shops": "shops" }, "download": ["signs"] }""");
        WriteGame("signs/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("shops/shop.prefab", """{ "children": [{ "name": "Lantern", "template": "lantern.prefab" }, { "name": "Sign", "template": "sign.prefab" }] }""");
        WriteGame("shops/street.prefab", """{ "children": [{ "name": "Shop", "template": "shop.prefab" }] }""");
        Pack();
        Start();

        // Both bundles on disk are just being opened.
        var lantern = AssetManager.LoadObject("props", "lantern", typeof(GameObject));
        var street = AssetManager.LoadObject("shops", "street", typeof(GameObject));
        Assert.Equal([1, 0], Parts(AssetManager.LoadObjectLocal("shops", "shop", typeof(GameObject))));
        RunUntil(() => !lantern.StillWaiting && !street.StillWaiting);
        Assert.Equal([1, 1], Parts(((GameObject)street.GetObject()!).Transform.GetChild(0).GameObject));
        Assert.Equal([1, 1], Parts(AssetManager.LoadObjectLocal("shops", "shop", typeof(GameObject))));
        Assert.Equal(["props", "shops", "signs"], OpenBundles());

        static int[] Parts(EngineObject? shop) => [.. Enumerable.Range(0, 2).Select(((GameObject)shop!).Transform.GetChild).Select(static part => part.ChildCount)];
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_load_fetches_what_an_earlier_local_one_went_without_if_there_is_a_server(bool hasServer)
    {
        WriteGame("words/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("streets/shop.prefab", """{ "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        Pack();
        Start();
        Assert.Equal(0, ((GameObject)AssetManager.LoadObjectLocal("streets", "shop", typeof(GameObject))!).Transform.GetChild(0).ChildCount);
        if (!hasServer)
            Server.Dispose();
        var shop = Load("streets", "shop");
        Assert.Null(shop.Error);
        Assert.Equal(hasServer ? 1 : 0, shop.GetObject<GameObject>()!.Transform.GetChild(0).ChildCount);
    }

    [Fact]
    public void What_a_local_load_went_without_is_tried_again_when_the_network_may_be_back()
    {
        WriteGame("words/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("streets/shop.prefab", """{ "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        Pack();
        Start();
        AssetManager.LoadObjectLocal("streets", "shop", typeof(GameObject));
        AssetManager.DownloadingURL = "";
        Load("streets", "shop");
        AssetManager.DownloadingURL = Server.Url;
        RunSeconds(61f);
        Assert.Equal(1, Load("streets", "shop").GetObject<GameObject>()!.Transform.GetChild(0).ChildCount);
    }

    /// <summary>As one that has moved on to the next version while the game was offline.</summary>
    [Fact]
    public void What_a_server_no_longer_has_keeps_nothing_else_away()
    {
        WriteGame("pack.json", """{ "bundles": { "plans": "plans", "boards": "boards", "signs": "signs", "shops": "shops" }, "download": ["plans", "signs"] }""");
        WriteGame("plans/plan.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("boards/board.prefab", """{ "children": [{ "name": "Plan", "template": "plan.prefab" }] }""");
        WriteGame("signs/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("shops/shop.prefab", """{ "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        Pack();
        Start();
        AssetManager.DownloadingURL = "";
        AssetManager.LoadObjectLocal("boards", "board", typeof(GameObject));
        AssetManager.LoadObjectLocal("shops", "shop", typeof(GameObject));
        Assert.Equal((0, 0), (Parts("boards", "board"), Parts("shops", "shop")));
        AssetManager.DownloadingURL = Server.Url;
        foreach (var file in Directory.GetFiles(DownloadFolder, "plans*", SearchOption.AllDirectories))
            File.Delete(file);
        RunSeconds(61f);
        Assert.Equal((0, 1), (Parts("boards", "board"), Parts("shops", "shop")));

        static int Parts(string bundle, string name) => Load(bundle, name).GetObject<GameObject>()!.Transform.GetChild(0).ChildCount;
    }

    /// <summary>A map needs all of its parts. So does a prefab if there is a server, which has the sign's bundle.</summary>
    [Theory]
    [InlineData("shop", true)]
    [InlineData("market", true)]
    [InlineData("market", false)]
    public void What_a_local_load_went_without_is_an_error_if_it_cannot_be_fetched(string asset, bool isManifestFromServer)
    {
        WriteGame("words/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("streets/shop.prefab", """{ "name": "Shop", "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        WriteGame("streets/market.scene", """{ "objects": [{ "name": "Shop", "template": "shop.prefab" }] }""");
        Pack();
        Start();
        if (isManifestFromServer)
        {
            var manifest = AssetManager.LoadRemoteManifest(ManifestName);
            RunUntil(() => !manifest.StillWaiting);
        }
        AssetManager.LoadObjectLocal("streets", "shop", typeof(GameObject));
        AssetManager.DownloadingURL = "";
        for (var i = 0; i < 2; i++)
            Assert.StartsWith("http load error", LoadAsset().Error);

        AssetManager.DownloadingURL = Server.Url;
        var load = LoadAsset();
        Assert.Null(load.Error);
        var shop = load is WaitLoadObject prefab ? prefab.GetObject<GameObject>() : GameObject.Find("Shop");
        Assert.Equal("Text", shop!.Transform.GetChild(0).GetChild(0).Name);

        WaitLoadAsset LoadAsset()
        {
            if (asset == "shop")
                return Load("streets", asset);
            var level = AssetManager.LoadLevel("streets", asset, SceneLoadMode.Additive);
            RunUntil(() => !level.StillWaiting);
            return level;
        }
    }

    /// <summary>Only the bundle that a local load has opened can do without another one.</summary>
    [Fact]
    public void What_a_local_load_went_without_is_still_needed_by_other_bundles()
    {
        WriteGame("pack.json", """{ "bundles": { "signs": "signs", "shops": "shops", "piers": "piers" }, "download": ["signs"] }""");
        WriteGame("signs/sign.prefab", """{ "children": [{ "name": "Text" }] }""");
        WriteGame("shops/shop.prefab", """{ "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        WriteGame("piers/pier.prefab", """{ "children": [{ "name": "Sign", "template": "sign.prefab" }] }""");
        Pack();
        Start();
        Assert.Equal(0, SignParts(AssetManager.LoadObjectLocal("shops", "shop", typeof(GameObject))));

        AssetManager.DownloadingURL = "";
        var shop = Load("shops", "shop");
        Assert.Equal((null, 0), (shop.Error, SignParts(shop.GetObject())));
        Assert.Contains("http load error", Load("piers", "pier").Error);

        AssetManager.DownloadingURL = Server.Url;
        Assert.Equal(1, SignParts(Load("piers", "pier").GetObject()));
        Assert.Equal(1, SignParts(Load("shops", "shop").GetObject()));

        static int SignParts(EngineObject? prefab) => ((GameObject)prefab!).Transform.GetChild(0).ChildCount;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_bundle_may_be_closed_while_others_are_loading_it(int frames)
    {
        var lantern = AssetManager.LoadObject("props", "lantern", typeof(GameObject));
        RunFrames(frames);
        AssetManager.LoadBundleLocal("props")!.Close(destroyObjects: true);
        RunFrames(frames);
        Assert.Equal("Lantern", Load("props", "lantern").GetObject()!.Name);
        RunUntil(() => !lantern.StillWaiting);
        Assert.Equal(["props"], OpenBundles());
    }

    [Fact]
    public void A_load_whose_bundle_is_closed_before_its_end_has_an_error()
    {
        var lantern = AssetManager.LoadObject("props", "lantern", typeof(GameObject));
        RunUntil(() => OpenBundles().Length > 0);
        AssetManager.LoadBundleLocal("props")!.Close(destroyObjects: true);
        RunUntil(() => !lantern.StillWaiting);
        Assert.Contains("props was closed", lantern.Error);
    }

    [Fact]
    public void A_sync_load_retains_a_dependency_that_is_still_loading()
    {
        var lantern = AssetManager.LoadObject("props", "lantern", typeof(GameObject));
        Frame.Run();
        AssetManager.LoadBundleLocal("streets");
        AssetManager.UnloadAsseBundle("props");
        RunUntil(() => !lantern.StillWaiting);
        RunSeconds(2f * MoreThanReleaseDelay);
        Assert.Equal(["props", "streets"], OpenBundles());
        AssetManager.UnloadAsseBundle("streets");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Empty(OpenBundles());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_is_loaded_with_the_prefabs_of_other_bundles(bool sync)
    {
        var load = sync
            ? AssetManager.LoadLevelSync("streets", "streets/square.scene", SceneLoadMode.Additive)
            : AssetManager.LoadLevel("streets", "streets/square.scene", SceneLoadMode.Additive);
        RunUntil(() => !load.StillWaiting);
        Assert.Equal((null, 1f), (load.Error, load.Progress));
        Assert.Equal("Lamp", GameObject.Find("Square lantern")!.Transform.GetChild(0).Name);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_comes_from_the_bundle_that_is_named(bool sync)
    {
        WriteGame("words/square.scene", """{ "objects": [{ "name": "Words" }] }""");
        WriteGame("maps/square.scene", """{ "objects": [{ "name": "Maps" }] }""");
        Pack();
        Start();
        Scenes.Register(new ProgramScene { Name = "square" });
        foreach (var bundle in (string[])["words", "maps", "streets", "words"])
        {
            LoadLevel(bundle, "square", null);
            Assert.Equal(bundle, GameObject.Find("Words") ? "words" : GameObject.Find("Maps") ? "maps" : "streets");
        }
        LoadLevel("props", "square", "The bundle props has no scene 'square'.");

        void LoadLevel(string bundle, string scene, string? error)
        {
            var load = sync ? AssetManager.LoadLevelSync(bundle, scene, SceneLoadMode.Single) : AssetManager.LoadLevel(bundle, scene, SceneLoadMode.Single);
            RunUntil(() => !load.StillWaiting);
            Assert.Equal(error, load.Error);
        }
    }

    [Fact]
    public void Unknown_bundles_are_refused_and_missing_assets_are_null()
    {
        Assert.Equal("Load asset bundle nothing:a failed.", Load("nothing", "a").Error);
        Assert.Equal(["The bundle nothing is not record in the manifest."], TakeErrors());
        var missing = Load("props", "nothing");
        Assert.Null(missing.Error);
        Assert.Null(missing.GetObject());
    }

    [Fact]
    public void Any_version_will_do_if_hashes_are_ignored_but_not_a_bundle_whose_name_begins_alike()
    {
        var hash = new string('a', 32);
        Directory.CreateDirectory(AssetManager.CachePath);
        File.Copy(DownloadFolder + "/maps", $"{AssetManager.CachePath}/words-extra-{hash}");
        AssetManager.IgnoreHashCheck = true;
        Assert.Contains("is failed.", Load("words", "hello.txt").Error);
        TakeErrors();
        RunSeconds(0.3f);
        File.Copy(DownloadFolder + "/words", $"{AssetManager.CachePath}/words-{hash}");
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void After_a_stop_in_the_middle_of_everything_the_next_start_works()
    {
        Server.Delay = TimeSpan.FromMilliseconds(20);
        var called = 0;
        var waiting = AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
        PrefabPool.Instance.Load(new AssetID("streets", "street"), _ => called++);
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), _ => called++);
        Frame.Run();
        GameSession.End();
        Assert.Empty(OpenBundles());
        Assert.NotNull(waiting.Error);
        RunSeconds(0.2f);

        Start();
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        GameObject? street = null;
        PrefabPool.Instance.Load(new AssetID("streets", "street"), loaded => street = loaded);
        RunUntil(() => street != null);
        Assert.Equal(0, called);
        Assert.Equal(["props", "streets", "words"], OpenBundles());
    }

    [Fact]
    public void Shutting_down_waits_for_running_loads_and_leaves_loaded_objects_alive()
    {
        Server.Delay = TimeSpan.FromMilliseconds(20);
        var lantern = Load("props", "lantern.prefab").GetObject<GameObject>()!;
        AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
        Frame.Run();
        var waiting = AssetManager.Dispose();
        Assert.True(waiting.KeepWaiting);
        RunUntil(() => !waiting.KeepWaiting);
        Assert.Empty(OpenBundles());
        Assert.False(lantern == null);
        Assert.Single(Directory.GetFiles(AssetManager.CachePath));
    }

    private sealed class ProgramScene : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => throw new InvalidOperationException("This scene was not asked for.");
    }
}
