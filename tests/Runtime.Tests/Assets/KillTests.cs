using System.Diagnostics;

namespace Runtime.Tests.Assets;

public sealed class KillTests : AssetTest
{
    private const string UserFolder = "BRENNIK_TEST_USER";
    private const string Address = "BRENNIK_TEST_ADDRESS";
    private const string Files = "BRENNIK_TEST_FILES";

    [Fact]
    public void A_program_killed_during_downloads_leaves_a_cache_that_works()
    {
        var noise = new byte[300_000];
        new Random(1).NextBytes(noise);
        WriteGame("words/noise.txt", Convert.ToBase64String(noise));
        Pack();
        for (var round = 0; round < 5; round++)
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["-noColor", "-explicit", "only", "-method", $"{typeof(Victim).FullName}.{nameof(Victim.Download_without_end)}"])
            {
                RedirectStandardOutput = true,
                Environment = { [UserFolder] = User, [Address] = Server.Url, [Files] = Output + "/packaged" },
            };
            var downloads = 0;
            void Count(string file, int status) => Interlocked.Add(ref downloads, file.StartsWith("/words", StringComparison.Ordinal) ? 1 : 0);
            Server.Responded += Count;
            using (var victim = Process.Start(start)!)
            {
                for (var wait = 0; wait < 20000 && downloads < 3 && !victim.HasExited; wait++)
                    Thread.Sleep(1);
                Thread.Sleep(round * 3);
                victim.Kill();
                victim.WaitForExit();
            }
            Server.Responded -= Count;
            Assert.True(downloads >= 3, "The other program downloads nothing.");

            if (Directory.Exists(AssetManager.CachePath))
            {
                foreach (var file in Directory.GetFiles(AssetManager.CachePath, "words-*"))
                    Assert.EndsWith(Hash128.Of(File.ReadAllBytes(file)).ToString(), file);
            }
            Start();
            Assert.Empty(Directory.GetFiles(User + "/Incoming"));
        }
        var waiting = AssetManager.LoadRemoteManifest(ManifestName);
        RunUntil(() => !waiting.StillWaiting);
        Assert.Equal("hello", LoadText("words", "hello.txt"));
    }

    /// <summary>A kill rarely hits the moment of the write, so this shows directly that there is no such moment.</summary>
    [Theory]
    [InlineData("words")]
    [InlineData(ManifestName)]
    public void A_download_replaces_its_file_by_a_rename_and_never_writes_into_it(string bundle)
    {
        var isManifest = bundle == ManifestName;
        WaitInstruction download = isManifest ? AssetManager.LoadRemoteManifest(bundle) : AssetManager.UpdateBundle(bundle);
        var target = $"{AssetManager.CachePath}/{(isManifest ? bundle : $"{bundle}-{AssetManager.Manifest!.GetHash(bundle)}")}";
        File.WriteAllText(target, "old");
        using var old = new StreamReader(new FileStream(target, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        RunUntil(() => !download.KeepWaiting);
        Assert.Equal(File.ReadAllBytes($"{DownloadFolder}/{bundle}"), File.ReadAllBytes(target));
        Assert.Equal("old", old.ReadToEnd());
    }

    /// <summary>Runs in a child process, which is killed.</summary>
    public sealed class Victim : EngineTest
    {
        [Fact(Explicit = true)]
        public void Download_without_end()
        {
            Application.Start(new ApplicationInfo
            {
                PersistentDataFolder = Environment.GetEnvironmentVariable(UserFolder)!,
                StreamingAssetsFolder = Environment.GetEnvironmentVariable(Files)!,
            });
            _ = Scheduler.Instance;
            AssetManager.DownloadingURL = Environment.GetEnvironmentVariable(Address)!;
            AssetManager.LoadLocalManifest(ManifestName);
            while (true)
            {
                var manifest = AssetManager.LoadRemoteManifest(ManifestName);
                while (manifest.StillWaiting)
                    Frame.Run();
                var words = AssetManager.UpdateBundle("words");
                while (words.StillWaiting)
                    Frame.Run();
                AssetManager.ClearCache();
            }
        }
    }
}
