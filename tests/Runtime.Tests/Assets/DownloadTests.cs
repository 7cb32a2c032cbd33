using System.Diagnostics;
using System.Globalization;
using Packer;

namespace Runtime.Tests.Assets;

public sealed class DownloadTests : AssetTest
{
    private static string CachedWords => $"{AssetManager.CachePath}/words-{AssetManager.Manifest!.GetHash("words")}";

    [Fact]
    public void A_bundle_that_is_not_packaged_is_downloaded_once()
    {
        var requests = 0;
        Server.Responded += (_, _) => Interlocked.Increment(ref requests);
        Assert.Equal(["words"], AssetManager.GetBundlesWithoutCached("words"));
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Assert.Empty(AssetManager.GetBundlesWithoutCached("words"));
        Start();
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Assert.Equal(1, requests);
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("cut")]
    [InlineData("changed")]
    [InlineData("no address")]
    public void A_failed_download_is_reported_and_tried_again_when_the_bundle_is_next_asked_for(string fault)
    {
        var content = File.ReadAllBytes(DownloadFolder + "/words");
        if (fault == "missing")
            Server.Break("words", new Fault { Status = 404, Times = 7 });
        else if (fault == "cut")
            Server.Break("words", new Fault { CutAfter = 100, Times = 7 });
        else if (fault == "changed")
            Array.ForEach(Directory.GetFiles(DownloadFolder, "words*"), path => File.WriteAllBytes(path, [.. content, 0]));
        else
            AssetManager.DownloadingURL = "";
        var waiting = Load("words", "hello.txt");
        Assert.StartsWith("http load error: ", waiting.Error);
        Assert.Contains("words", waiting.Error);
        Assert.Null(waiting.GetObject());
        Assert.False(File.Exists(CachedWords));

        AssetManager.DownloadingURL = Server.Url;
        File.WriteAllBytes(DownloadFolder + "/words", content);
        RunSeconds(0.3f);
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void What_failed_can_be_tried_again_while_the_game_is_paused()
    {
        Time.Scale = 0f;
        Server.Break("words", new Fault { Status = 404, Times = 7 });
        for (var n = 0; n < 2; n++)
        {
            var isOver = false;
            GameObject? prefab = null;
            PrefabPool.Instance.Load(new AssetID("words", "hello"), loaded => (isOver, prefab) = (true, loaded));
            RunUntil(() => isOver);
            Assert.Null(prefab);
            Assert.Contains(n == 0 ? "404" : "is not a GameObject", Assert.Single(TakeErrors()));
            for (var frame = 0; frame < 60; frame++)
                Frame.Run();
        }
    }

    [Fact]
    public void Retries_ride_out_transient_server_errors()
    {
        Server.Break("words", new Fault { Status = 503, Times = 3 });
        Server.Break("maps", new Fault { CutAfter = 10, Times = 6 });
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Assert.Equal("city", LoadText("maps", "city.txt"));
    }

    [Fact]
    public void A_game_that_runs_while_the_server_gets_a_new_version_is_still_given_its_own()
    {
        var old = Directory.GetFiles(DownloadFolder, "words-*").Single();
        var content = File.ReadAllBytes(old);
        WriteGame("words/hello.txt", "good morning");
        Pack();
        File.WriteAllBytes(old, content); // the new version is copied over the old one
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_download_goes_on_where_the_connection_broke_if_the_server_can_do_that(bool hasRanges)
    {
        var content = File.ReadAllBytes(DownloadFolder + "/words");
        var ranges = new System.Collections.Concurrent.ConcurrentQueue<int>();
        using var server = new LoopbackServer(async (request, stream) =>
        {
            var asked = System.Text.RegularExpressions.Regex.Match(request, @"Range: bytes=(\d+)-");
            ranges.Enqueue(asked.Success ? int.Parse(asked.Groups[1].Value, CultureInfo.InvariantCulture) : 0);
            var rest = content[(hasRanges && asked.Success ? ranges.Last() : 0)..];
            await stream.WriteAsync(LoopbackServer.Head(rest.Length < content.Length ? 206 : 200, $"Content-Length: {rest.Length}\r\nConnection: close"));
            await stream.WriteAsync(rest.AsMemory(0, ranges.Count < 3 ? 100 : rest.Length));
        });
        AssetManager.DownloadingURL = server.Address;
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Assert.Equal([0, 100, hasRanges ? 200 : 100], ranges);
    }

    [Fact]
    public void A_full_disk_is_reported_and_the_next_try_works()
    {
        Directory.CreateDirectory(User + "/Incoming");
        using var mount = Process.Start("mount", ["-t", "tmpfs", "-o", "size=4k", "tmpfs", User + "/Incoming"]);
        mount.WaitForExit();
        Assert.SkipUnless(mount.ExitCode == 0, "A small disk can only be made by the superuser.");
        var downloads = 0;
        Server.Responded += (_, _) => Interlocked.Increment(ref downloads);
        try
        {
            File.WriteAllBytes(User + "/Incoming/rest", new byte[4096]);
            Assert.Contains("No space left on device", Load("words", "hello.txt").Error);
            Assert.Equal(1, Volatile.Read(ref downloads));
            RunSeconds(0.3f);
        }
        finally
        {
            Process.Start("umount", [User + "/Incoming"]).WaitForExit();
        }
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void The_cache_can_be_cleared_while_bundles_are_in_use_and_downloading()
    {
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Server.Delay = TimeSpan.FromMilliseconds(20);
        var coming = AssetManager.LoadObject("maps", "city.txt", typeof(TextAsset));
        Frame.Run();
        AssetManager.ClearCache();
        Assert.False(File.Exists(CachedWords));
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        RunUntil(() => !coming.StillWaiting);
        Assert.Equal("city", coming.GetObject<TextAsset>()!.Text);
        Start();
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void A_bundle_whose_file_is_cleared_before_it_is_opened_is_downloaded_again()
    {
        var coming = AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
        // A worker stores the file between two frames.
        while (!SpinWait.SpinUntil(static () => File.Exists(CachedWords), 20))
            Frame.Run();
        AssetManager.ClearCache();
        RunUntil(() => !coming.StillWaiting);
        Assert.Null(coming.Error);
    }

    [Fact]
    public void Clearing_the_cache_and_storing_downloads_do_not_disturb_each_other()
    {
        var cache = new AssetBundleCache();
        var storing = Task.Run(() =>
        {
            for (var n = 0; n < 1000; n++)
            {
                using var file = cache.CreateFile($"folder{n % 10}/bundle", Hash128.Of([(byte)n]));
                cache.Commit(file);
            }
        }, TestContext.Current.CancellationToken);
        while (!storing.IsCompleted)
            cache.ClearCache();
        Assert.Null(storing.Exception);
    }

    [Fact]
    public void A_download_that_is_deleted_before_it_is_opened_is_reported_as_missing()
    {
        AssetManager.DownloadFinishEvent += static _ => File.Delete(CachedWords);
        var hash = AssetManager.Manifest!.GetHash("words");
        Assert.Equal($"The asset at: {Server.Url}/words?v={hash} with hash {hash} is not in the cache.", Load("words", "hello.txt").Error);
    }

    [Fact]
    public void A_bundle_that_cannot_be_read_is_downloaded_once_for_each_load()
    {
        byte[] content = [1, 2, 3];
        File.WriteAllBytes(DownloadFolder + "/words", content);
        var list = new BundleWriter(ManifestName);
        list.Add(BundleManifest.AssetName, "manifest", BundleManifest.AssetName, new BundleManifest([("words", Hash128.Of(content), [])]).ToBytes());
        File.WriteAllBytes($"{DownloadFolder}/{ManifestName}", list.ToBytes());
        var manifest = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !manifest.StillWaiting);
        var downloads = 0;
        AssetManager.DownloadStartEvent += _ => downloads++;
        for (var loads = 1; loads <= 2; loads++)
        {
            Assert.EndsWith("in cache is not an asset bundle.", Load("words", "hello.txt").Error);
            RunSeconds(0.3f);
            Assert.Equal(loads, downloads);
        }
    }

    [Fact]
    public void A_damaged_file_in_the_cache_is_replaced()
    {
        Directory.CreateDirectory(AssetManager.CachePath);
        File.WriteAllText(CachedWords, "not a bundle");
        Assert.Equal("hello", LoadText("words", "hello.txt"));
        Assert.EndsWith("in cache is not an asset bundle.", Assert.Single(TakeErrors()));
        // The manifest is opened at once, and the program has one of its own.
        File.WriteAllText($"{AssetManager.CachePath}/{ManifestName}", "not a bundle");
        Start();
        Assert.Single(TakeErrors());
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void Bundles_can_be_prefetched_including_queued_ones()
    {
        Server.Delay = TimeSpan.FromMilliseconds(5);
        var others = Enumerable.Range(1, 4).Select(n => AssetManager.UpdateBundle("other", new Hash128(1, (ulong)n))).ToArray();
        string? error = "not called";
        AssetManager.UpdateBundle("words", (_, _, _, _) => { }, e => error = e);
        RunUntil(() => error != "not called");
        Assert.Null(error);
        Assert.True(File.Exists(CachedWords));
        Assert.DoesNotContain("words", OpenBundles());
        RunUntil(() => others.All(waiting => !waiting.StillWaiting));
        Assert.All(others, waiting => Assert.EndsWith("404", waiting.Error));
    }

    [Fact]
    public void The_size_list_is_fetched_once_and_again_after_a_failure()
    {
        Server.Break("file_info.txt", new Fault { Status = 500, Times = 1 });
        var first = AssetManager.LoadFileInfo();
        Assert.Same(first, AssetManager.LoadFileInfo());
        RunUntil(() => !first.StillWaiting);
        Assert.Equal("Http error code: 500", first.Error);
        var second = AssetManager.LoadFileInfo();
        RunUntil(() => !second.StillWaiting);
        Assert.Null(second.Error);
        Assert.Equal(new FileInfo(DownloadFolder + "/words").Length, second.FileInfo.GetSize("words"));
        Assert.Equal(0, second.FileInfo.GetSize("nothing"));
    }

    [Fact]
    public void A_new_manifest_replaces_the_old_one_only_if_it_is_valid()
    {
        WriteGame("words/hello.txt", "good morning");
        Pack();
        var manifest = File.ReadAllBytes($"{DownloadFolder}/{ManifestName}");
        foreach (var bad in (byte[][])[[1, 2, 3], File.ReadAllBytes(DownloadFolder + "/maps")])
        {
            File.WriteAllBytes($"{DownloadFolder}/{ManifestName}", bad);
            var refused = AssetManager.LoadRemoteManifest(ManifestName);
            RunUntil(() => !refused.StillWaiting);
            Assert.EndsWith("is not a bundle with a manifest.", refused.Error);
            Start();
        }
        File.WriteAllBytes($"{DownloadFolder}/{ManifestName}", manifest);
        var taken = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !taken.StillWaiting);
        Assert.Null(taken.Error);
        Assert.Equal("good morning", LoadText("words", "hello.txt"));
        Start();
        Assert.Equal("good morning", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void Names_from_a_server_never_lead_out_of_the_cache()
    {
        var content = new BundleWriter("evil");
        content.Add("evil.txt", "text", "evil", [1]);
        var bytes = content.ToBytes();
        File.WriteAllBytes(Output + "/evil", bytes);
        var manifest = new BundleManifest([("../evil", Hash128.Of(bytes), [])]);
        var list = new BundleWriter(ManifestName);
        list.Add(BundleManifest.AssetName, "manifest", BundleManifest.AssetName, manifest.ToBytes());
        File.WriteAllBytes($"{DownloadFolder}/{ManifestName}", list.ToBytes());
        using var careless = new ContentServer(Output);
        var waiting = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !waiting.StillWaiting);
        AssetManager.DownloadingURL = careless.Url + "/download";
        Assert.NotNull(Load("../evil", "evil.txt").Error);
        Assert.Empty(Directory.GetFiles(User, "evil*"));
    }
}
