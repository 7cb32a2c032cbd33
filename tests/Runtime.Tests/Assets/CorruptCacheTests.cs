using System.Diagnostics;

namespace Runtime.Tests.Assets;

public sealed class CorruptCacheTests : AssetTest
{
    [Theory]
    [InlineData("props", "lantern.prefab", false)]
    [InlineData("props", "lantern.prefab", true)]
    [InlineData("words", "hello.txt", false)]
    [InlineData("words", "hello.txt", true)]
    public void A_flipped_bit_is_reported_and_the_load_goes_on_with_the_packaged_or_a_fresh_copy(string bundle, string asset, bool sync)
    {
        var cached = $"{AssetManager.CachePath}/{bundle}-{AssetManager.Manifest!.GetHash(bundle)}";
        File.WriteAllBytes(cached, WithFlippedBit($"{DownloadFolder}/{bundle}", asset));
        var load = sync ? AssetManager.LoadObjectSync(bundle, asset, typeof(EngineObject)) : AssetManager.LoadObject(bundle, asset, typeof(EngineObject));
        RunUntil(() => !load.StillWaiting);
        Assert.Null(load.Error);
        Assert.True(load.GetObject());
        Assert.EndsWith("in cache is not an asset bundle.", Assert.Single(TakeErrors()));
        Assert.True(!File.Exists(cached) || Bundle.IsIntact(cached));
    }

    [Fact]
    public void The_check_takes_the_same_frames_in_runs_that_are_to_repeat()
    {
        var bundle = new BundleWriter("words");
        bundle.Add("hello.txt", "text", "hello", "hi"u8.ToArray());
        bundle.Add("long.txt", "text", "long", new byte[1 << 26], isCompressed: true);
        File.WriteAllBytes($"{AssetManager.CachePath}/words-{AssetManager.Manifest!.GetHash("words")}", bundle.ToBytes());
        LoadBudget.IsUnlimited = true;
        try
        {
            var load = AssetManager.LoadObject("words", "hello.txt", typeof(TextAsset));
            RunUntil(() => !load.StillWaiting, most: 5);
            Assert.Equal("hi", ((TextAsset)load.GetObject()!).Text);
        }
        finally
        {
            LoadBudget.IsUnlimited = false;
        }
    }

    [Fact]
    public void A_flipped_bit_in_the_cached_manifest_gives_way_to_the_packaged_one()
    {
        var cached = $"{AssetManager.CachePath}/{ManifestName}";
        File.WriteAllBytes(cached, WithFlippedBit($"{DownloadFolder}/{ManifestName}", "assetbundlemanifest"));
        Start();
        Assert.Single(TakeErrors());
        Assert.False(File.Exists(cached));
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    [Fact]
    public void An_asset_that_is_there_but_unreadable_is_an_error_of_its_load()
    {
        var packaged = Directory.GetFiles(Output + "/packaged/AssetBundle", "props-*").Single();
        File.WriteAllBytes(packaged, WithFlippedBit(packaged, "lantern.prefab"));
        Assert.Contains("can't be loaded", Load("props", "lantern").Error);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void Only_unfinished_files_of_ended_processes_are_deleted()
    {
        using var other = Process.Start("sleep", "60");
        Directory.CreateDirectory(User + "/Incoming");
        var unfinished = $"{User}/Incoming/{other.Id}-1";
        File.WriteAllText(unfinished, "half");
        Start();
        var wasKept = File.Exists(unfinished);
        other.Kill();
        other.WaitForExit();
        Start();
        Assert.True(wasKept);
        Assert.False(File.Exists(unfinished));
    }

    /// <summary>The bundle with one bit changed in the content of an entry, which follows the entry's name in its header.</summary>
    internal static byte[] WithFlippedBit(string path, string entryName)
    {
        var bytes = File.ReadAllBytes(path);
        var name = System.Text.Encoding.UTF8.GetBytes(entryName);
        var directory = bytes.AsSpan().IndexOf("PK\u0001\u0002"u8);
        bytes[bytes.AsSpan(0, directory).LastIndexOf(name) + name.Length + 2] ^= 4;
        return bytes;
    }
}
