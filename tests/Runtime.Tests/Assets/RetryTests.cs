using Packer;

namespace Runtime.Tests.Assets;

/// <summary>What happens around failed downloads. "a" needs "b", which needs "c"; "c" and "far0" to "far5" are downloads.</summary>
public sealed class RetryTests : AssetTest
{
    private const int AllAttempts = 7;
    private const float LongerThanAnyReleaseDelay = 3f;

    private static readonly string[] FarBundles = [.. Enumerable.Range(0, 6).Select(static n => $"far{n}")];

    public override void Dispose()
    {
        HostSettings.Current.DownloadStallSeconds = new HostSettings().DownloadStallSeconds;
        base.Dispose();
    }

    protected override void MakePackagedFiles()
    {
        var bundles = string.Join(", ", FarBundles.Concat(["a", "b", "c", "near"]).Select(static name => $"\"{name}\": \"{name}\""));
        WriteGame("pack.json", $$"""{ "bundles": { {{bundles}} }, "download": ["c", "{{string.Join("\", \"", FarBundles)}}"] }""");
        WriteGame("a/a.prefab", """{ "children": [{ "template": "b/b.prefab" }] }""");
        WriteGame("b/b.prefab", """{ "children": [{ "template": "c/c.prefab" }] }""");
        WriteGame("c/c.prefab", "{}");
        foreach (var name in FarBundles.Append("near"))
            WriteGame($"{name}/{name}.txt", name);
        Pack();
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(0.3f)]
    [InlineData(LongerThanAnyReleaseDelay)]
    public void A_dependency_that_failed_once_leaves_no_trace_after_a_retry(float pause)
    {
        Server.Break("c", new Fault { Status = 404, Times = AllAttempts });
        Assert.EndsWith("404", Load("a", "a").Error);
        AssetManager.UnloadAsseBundle("a");
        RunSeconds(pause);
        var prefab = Load("a", "a").GetObject();
        RunSeconds(LongerThanAnyReleaseDelay);
        Assert.Null(Load("b", "b").Error);
        AssetManager.UnloadAsseBundle("b");
        RunSeconds(LongerThanAnyReleaseDelay);
        Assert.True(prefab);
        Assert.Equal(["a", "b", "c"], OpenBundles());

        AssetManager.UnloadAsseBundle("a");
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Releasing_a_failed_load_does_not_take_the_reference_of_a_later_one()
    {
        Server.Break("c", new Fault { Status = 404, Times = AllAttempts });
        Assert.NotNull(Load("c", "c").Error);
        RunSeconds(LongerThanAnyReleaseDelay);
        var prefab = Load("c", "c").GetObject();
        AssetManager.UnloadAsseBundle("c");
        RunSeconds(LongerThanAnyReleaseDelay);
        Assert.True(prefab);
    }

    [Fact]
    public void A_pool_retries_at_once_and_keeps_no_reference_of_the_failed_load()
    {
        Server.Break("c", new Fault { Status = 404, Times = AllAttempts });
        var results = new List<GameObject?>();
        PrefabPool.Instance.Load(new AssetID("a", "a"), first =>
        {
            results.Add(first);
            PrefabPool.Instance.Load(new AssetID("a", "a"), results.Add, isSync: true);
        });
        RunUntil(() => results.Count == 2);
        Assert.EndsWith("404", Assert.Single(TakeErrors()));
        Assert.True(results[1]);
        PrefabPool.Instance.Free(results[1], destroy: true);
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Every_request_for_a_failed_bundle_starts_a_new_try()
    {
        AssetManager.DownloadingURL = "";
        var failed = LoadFarBundles();
        RunUntil(() => failed.All(static load => load.Error is not null));
        AssetManager.DownloadingURL = Server.Url;
        var retried = LoadFarBundles();
        RunUntil(() => retried.All(static load => !load.StillWaiting));
        Assert.Equal(FarBundles, retried.Select(static load => load.GetObject<TextAsset>().OrNull()?.Text));
    }

    [Fact]
    public void A_download_that_failed_is_next_when_a_worker_is_free()
    {
        var (requests, others) = (0, new TaskCompletionSource());
        using var server = new LoopbackServer(async (_, stream) =>
        {
            if (Interlocked.Increment(ref requests) > 1)
                await others.Task;
            await stream.WriteAsync(LoopbackServer.Full(404, ""));
        });
        AssetManager.DownloadingURL = server.Address;
        var started = new List<string>();
        AssetManager.DownloadStartEvent += started.Add;
        var failing = AssetManager.LoadObject(FarBundles[0], FarBundles[0], typeof(TextAsset));
        RunUntil(() => Volatile.Read(ref requests) == 1);
        LoadFarBundles();
        RunUntil(() => Volatile.Read(ref requests) == 5);
        RunSeconds(0.3f);
        others.SetResult();
        RunUntil(() => started.Count > 5);
        Assert.Contains(FarBundles[0], started[5]);
    }

    /// <summary>The server has no copy under the name with the hash, as after an older packer.</summary>
    [Fact]
    public void A_bundle_arrives_though_a_cache_is_a_little_behind()
    {
        var stale = 2;
        var current = File.ReadAllBytes(DownloadFolder + "/c");
        using var server = new LoopbackServer((request, stream) => stream.WriteAsync(
            !request.StartsWith("GET /c?") ? LoopbackServer.Full(404, "")
            : stale-- > 0 ? LoopbackServer.Full(200, "the old version")
            : [.. LoopbackServer.Head(200, $"Content-Length: {current.Length}\r\nConnection: close"), .. current]).AsTask());
        AssetManager.DownloadingURL = server.Address;
        Assert.Null(Load("c", "c").Error);
    }

    /// <summary>The server has got the next version and keeps this one under the name with the hash.</summary>
    [Fact]
    public void An_earlier_version_that_breaks_off_goes_on_where_it_was()
    {
        var earlier = File.ReadAllBytes(DownloadFolder + "/c");
        var half = earlier.Length / 2;
        var requests = new List<string>();
        using var server = new LoopbackServer((request, stream) =>
        {
            requests.Add(request);
            return stream.WriteAsync(requests.Count switch
            {
                1 => LoopbackServer.Full(200, "the next version"),
                2 => [],
                3 => [.. LoopbackServer.Head(200, $"Content-Length: {earlier.Length}"), .. earlier[..half]],
                4 => LoopbackServer.Full(503, ""),
                _ => [.. LoopbackServer.Head(206, $"Content-Length: {earlier.Length - half}\r\nConnection: close"), .. earlier[half..]],
            }).AsTask();
        });
        AssetManager.DownloadingURL = server.Address;
        Assert.Null(Load("c", "c").Error);
        Assert.Equal(5, requests.Count);
        Assert.All(requests[1..], static request => Assert.StartsWith("GET /c-", request));
        Assert.Contains($"Range: bytes={half}-", requests[^1]);
    }

    [Fact]
    public void A_listener_that_ends_the_game_ends_the_downloads_that_wait_too()
    {
        var started = new List<string>();
        AssetManager.DownloadStartEvent += started.Add;
        AssetManager.DownloadFinishEvent += static _ => ResetGame();
        LoadFarBundles();
        RunUntil(() => !AssetManager.HasManifest);
        Assert.Equal(4, started.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_silent_server_holds_up_no_packaged_bundle_and_its_downloads_fail(bool sendsHeaders)
    {
        var never = new TaskCompletionSource();
        using var silent = new LoopbackServer(async (_, stream) =>
        {
            if (sendsHeaders)
                await stream.WriteAsync(LoopbackServer.Head(200, "Content-Length: 100"));
            await never.Task;
        });
        AssetManager.DownloadingURL = silent.Address;
        HostSettings.Current.DownloadStallSeconds = 0.4f;
        var failed = LoadFarBundles();
        RunUntil(() => failed.All(static load => !load.StillWaiting));
        Assert.All(failed, static load => Assert.Contains("sent nothing", load.Error));

        // With the usual stall time, which the local load can't outlast.
        HostSettings.Current.DownloadStallSeconds = new HostSettings().DownloadStallSeconds;
        var stalled = LoadFarBundles();
        Assert.Equal("near", LoadText("near", "near.txt"));
        Assert.All(stalled, static load => Assert.True(load.StillWaiting));
        never.SetResult();
    }

    private static WaitLoadObject[] LoadFarBundles() => [.. FarBundles.Select(static name => AssetManager.LoadObject(name, name, typeof(TextAsset)))];
}
