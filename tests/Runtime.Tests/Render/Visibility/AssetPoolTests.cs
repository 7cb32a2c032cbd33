using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class AssetPoolTests : RuntimeTest
{
    private readonly AssetABDelegateLoader loader;
    private readonly List<string> calls = [];
    private readonly List<EngineObject?> answers = [];
    private readonly Bundle bundle;

    public AssetPoolTests()
    {
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        loader = new AssetABDelegateLoader
        {
            loadAssetBundleDel = (name, _) => calls.Add("load " + name),
            releaseAssetBundleDel = name => calls.Add("release " + name),
            loadSetting = new() { loadAssetPerFrame = 2, asyncLoadThreadCount = 2, cacheTime = 1 },
        };
        var manifest = AssetManager.LoadLocalManifest("AssetBundle")!;
        RunUntil(() => !manifest.StillWaiting);
        var first = AssetManager.LoadObject("words", "first.txt", typeof(TextAsset));
        RunUntil(() => !first.StillWaiting);
        bundle = Bundle.All.Single();
    }

    [Fact]
    public void Requests_wait_for_one_bundle_load_and_are_served_within_the_limits()
    {
        loader.loadSetting.asyncLoadThreadCount = 1;
        Request("a", async: true);
        Request("b", async: true);
        Request("c", async: false);
        Request("missing", async: false);
        RunSeconds(0.1f);
        Assert.Empty(answers);

        loader.OnBundleLoaded("words", bundle);
        Frame.Run();
        Assert.Equal(["c"], answers.Select(static answer => answer!.Name));
        RunSeconds(0.1f);
        Assert.Equal(["c", "a", null, "b"], answers.Select(static answer => answer.OrNull()?.Name));
        Assert.Equal(["load words"], calls);
        Assert.Equal(["[ABAssetPool] OnObjectLoadFaild: bundleName=words, assetName=missing.txt, subAssetName=missing"], TakeErrors());
    }

    [Fact]
    public void An_asset_loaded_twice_at_once_stays_until_both_released_it_and_its_cache_time_is_over()
    {
        Request("a", async: true);
        Request("a", async: true);
        loader.OnBundleLoaded("words", bundle);
        RunUntil(() => answers.Count == 2);
        var asset = answers[0]!;
        loader.ReleaseObject(asset);
        RunSeconds(2);
        loader.ReleaseObject(asset);
        RunSeconds(0.5f);

        loader.StopLoad(Request("a", async: false));
        RunSeconds(0.9f);
        Assert.False(asset.IsDestroyed);
        RunSeconds(0.2f);
        Assert.True(asset.IsDestroyed);
        Assert.Equal(2, answers.Count);

        loader.OnBundleLoaded("words", bundle);
        Assert.Equal(["load words", "release words", "release words"], calls);
    }

    [Fact]
    public void An_asset_outlasts_its_cache_time_with_others_who_loaded_it()
    {
        var other = new AssetABDelegateLoader { loadSetting = loader.loadSetting };
        Request("a", async: false);
        Request("b", async: true);
        other.LoadObject("words", "b.txt", "b", typeof(TextAsset), answers.Add);
        loader.OnBundleLoaded("words", bundle);
        other.OnBundleLoaded("words", bundle);
        RunUntil(() => answers.Count == 3);
        var (a, b) = (answers[0]!, answers[1]!);
        Assert.Same(b, answers[2]);
        var load = AssetManager.LoadObject("words", "a.txt", typeof(TextAsset));
        RunUntil(() => !load.StillWaiting);

        loader.ReleaseObject(a);
        loader.ReleaseObject(b);
        RunSeconds(1.5f);
        Assert.Equal([false, false], [a.IsDestroyed, b.IsDestroyed]);
        other.ReleaseObject(b);
        RunSeconds(1.5f);
        Assert.Equal([false, true], [a.IsDestroyed, b.IsDestroyed]);
        other.Dispose();
    }

    /// <summary>"a" is the first one's, and "b" both have loaded.</summary>
    [Fact]
    public void Any_loader_takes_back_what_another_one_has_loaded()
    {
        var other = new AssetABDelegateLoader { loadSetting = loader.loadSetting };
        Request("a", async: false);
        Request("b", async: false);
        other.LoadObject("words", "b.txt", "b", typeof(TextAsset), answers.Add);
        loader.OnBundleLoaded("words", bundle);
        other.OnBundleLoaded("words", bundle);
        RunUntil(() => answers.Count == 3);
        new AssetABDelegateLoader().Dispose();

        other.ReleaseObject(answers[0]);
        loader.ReleaseObject(answers[1]);
        loader.ReleaseObject(answers[2]);
        Assert.Empty(TakeErrors());
        loader.ReleaseObject(answers[0]);
        Assert.Equal(["[AssetPool]Bug! 释放一个正在释放的资源 a"], TakeErrors());
        RunSeconds(1.5f);
        Assert.All(answers, static answer => Assert.True(answer!.IsDestroyed));
        other.Dispose();
    }

    [Fact]
    public void A_pool_outlasts_its_last_asset_while_a_request_is_open()
    {
        loader.loadSetting.cacheTime = 0;
        Request("a", async: false);
        loader.OnBundleLoaded("words", bundle);
        Frame.Run();
        loader.ReleaseObject(answers[0]!);
        Request("b", async: true);
        RunSeconds(0.1f);
        Assert.Equal("b", answers[1]!.Name);
        Assert.Equal(["load words"], calls);
    }

    [Fact]
    public void A_bundle_that_the_scripts_couldnt_load_fails_its_requests_and_is_asked_for_again()
    {
        Request("a", async: true);
        loader.OnBundleLoaded("words", null);
        Frame.Run();
        Assert.Equal([null], answers);
        Assert.Single(TakeErrors());
        Request("a", async: true);
        Assert.Equal(["load words", "load words"], calls);
    }

    [Fact]
    public void Disposal_during_a_load_gives_the_bundle_back_and_answers_nothing()
    {
        Request("a", async: true);
        loader.OnBundleLoaded("words", bundle);
        Frame.Run();
        loader.Dispose();
        ResetGame();
        loader.Dispose();
        RunSeconds(0.1f);
        Assert.Empty(answers);
        Assert.Equal(["load words", "release words"], calls);
    }

    protected override void MakePackagedFiles()
    {
        var game = Directory.CreateDirectory(Output + "-game/words").Parent!.FullName;
        File.WriteAllText(game + "/pack.json", """{ "bundles": { "words": "words" } }""");
        foreach (var name in (string[])["first", "a", "b", "c"])
            File.WriteAllText($"{game}/words/{name}.txt", name);
        PackGame(game);
    }

    private int Request(string name, bool async) => async
        ? loader.LoadObjectAsync("words", name + ".txt", name, typeof(TextAsset), answers.Add)
        : loader.LoadObject("words", name + ".txt", name, typeof(TextAsset), answers.Add);
}
