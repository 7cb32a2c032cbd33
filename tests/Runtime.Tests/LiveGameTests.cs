using System.Globalization;
using System.Security.Cryptography;
using Packer;
using SrpEngine;

namespace Runtime.Tests;

/// <summary>A game that players fetch new releases of, with what goes wrong on the server, on the way and at home. Each release calls one of its bundles otherwise.</summary>
public sealed class LiveGameTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("live-").FullName;
    private readonly ContentServer server;
    private string key = "";

    public LiveGameTests()
    {
        server = new ContentServer(Directory.CreateDirectory(folder + "/server").FullName);
        Pack(1);
    }

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Players_go_from_release_to_release_and_keep_one_copy_of_each_bundle()
    {
        Assert.Equal("1", Play());
        for (var release = 2; release <= 4; release++)
        {
            Publish(release);
            Assert.Equal($"{release}", Play());
        }
        Assert.Equal(["AssetBundle", "AssetBundle", "event", "part4", "words"], Directory.GetFiles(folder + "/data/AssetCache", "*", SearchOption.AllDirectories)
            .Select(static path => Path.GetFileName(path).Split('-')[0]).Order(StringComparer.Ordinal));
        Assert.Single(Directory.GetFiles(folder + "/data/BundleCache/LuaAssetBundle/lua"));
        Publish(3);
        Assert.Equal("3", Play());
        Assert.Equal("1", Play("--sources", folder)); // what a developer has packed last
        server.Dispose();
        Assert.Equal("1", Play());
    }

    /// <summary>A mistake is online for a while.</summary>
    [Theory]
    [InlineData("local speed = Config.Speed", "", "2")]
    [InlineData("", "error('the game breaks')", "2")]
    [InlineData("Wait.Run(function() Config.Speed = 1 end) if true then return end", "", "")]
    public void Scripts_that_fail_give_way_to_those_before_and_to_the_next(string start, string open, string played)
    {
        Publish(2);
        Assert.Equal("2", Play());
        Publish(3, start, open);
        Assert.Equal(played, Play());
        Play();
        // One that can't tell that it has failed is given up after its second start.
        Assert.Equal("2", Play());
        Publish(4);
        Assert.Contains("4", (string[])[Play(), Play()]);
    }

    [Fact]
    public void A_game_with_a_key_runs_only_scripts_that_its_owner_has_signed()
    {
        string[] Bundles() => [.. Directory.GetFiles(folder + "/server/LuaAssetBundle/lua", "lib-*").OrderBy(File.GetLastWriteTimeUtc)];
        using var owner = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        File.WriteAllText(folder + "/key.pem", owner.ExportECPrivateKeyPem());
        key = Convert.ToBase64String(owner.ExportSubjectPublicKeyInfo());
        // One that signs nothing has the key for its hot fixes.
        Pack(1);
        Publish(2);
        Assert.Equal("2", Play());
        Publish(3, signingKey: folder + "/key.pem");
        Assert.Equal("3", Play());

        // Somebody on the way changes what the owner has signed: the list itself, or a bundle.
        Publish(4, signingKey: folder + "/key.pem");
        var list = folder + "/server/LuaAssetBundle/LuaAssetBundle.lua";
        File.WriteAllText(list, File.ReadAllText(list).Replace("deps", "dEps"));
        Assert.Equal("3", Play());
        Publish(5, "os.exit(3)", signingKey: folder + "/key.pem");
        var evil = File.ReadAllBytes(Bundles().Last());
        Publish(6, signingKey: folder + "/key.pem");
        Array.ForEach(Bundles(), path => File.WriteAllBytes(path, evil));
        Assert.Equal("3", Play());
        Publish(6, signingKey: folder + "/key.pem");
        Assert.Equal("6", Play());
        Publish(7);
        Assert.Equal("6", Play());
        Directory.Delete(folder + "/data", recursive: true);
        Pack(1, signingKey: folder + "/key.pem");
        Assert.Equal("1", Play());

        using var other = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        File.WriteAllText(folder + "/key.pem", other.ExportECPrivateKeyPem());
        Assert.Contains("players would refuse its scripts", Assert.Throws<PackException>(() => Publish(5, signingKey: folder + "/key.pem")).Message);
    }

    /// <summary>A year in small: the server fails, changes its release at any moment and offers halves, and players are killed.</summary>
    [Fact]
    public void Whatever_has_happened_the_game_plays_the_present_release_at_the_second_start_after_the_servers_repair()
    {
        var random = new Random(1);
        for (var release = 2; release <= 4; release++)
        {
            for (var start = 0; start < 2; start++)
            {
                Array.ForEach((string[])["*", "words", $"part{release}", "LuaAssetBundle/LuaAssetBundle.lua"], name => server.Break(name, random.Next(3) switch
                {
                    0 => new Fault { Status = 503, Times = random.Next(1, 9) },
                    1 => new Fault { CutAfter = random.Next(600), Times = random.Next(1, 9) },
                    _ => new Fault { Times = 0 },
                }));
                using var publishing = new Timer(_ => Publish(release, share: random.NextDouble()), null, random.Next(1000), Timeout.Infinite);
                var seconds = (0.1 + random.NextDouble()).ToString(CultureInfo.InvariantCulture);
                Play("--run", $"3:os.execute('(sleep {seconds}; kill -KILL $PPID) >/dev/null 2>&1 &')");
            }
            Array.ForEach((string[])["*", "words", $"part{release}", "LuaAssetBundle/LuaAssetBundle.lua"], name => server.Break(name, new Fault { Times = 0 }));
            Publish(release);
            Assert.Contains($"{release}", (string[])[Play(), Play()]);
        }
    }

    /// <returns>The release that has opened; empty if none has.</returns>
    private string Play(params string[] arguments)
    {
        const string opened = "[error] plays ";
        var run = PlayerRun.Of(folder, ["--package", folder + "/releases/1/packaged", "--frames", "100000", .. arguments]);
        return run.Log.LastOrDefault(static line => line.StartsWith(opened, StringComparison.Ordinal))?[opened.Length..] ?? "";
    }

    /// <summary>Copies a release over what the server has.</summary>
    private void Publish(int release, string start = "", string open = "", string signingKey = "", double share = 1)
    {
        lock (server)
        {
            Pack(release, start, open, signingKey);
            var source = $"{folder}/releases/{release}/download";
            var files = Directory.GetFiles(source, "*", SearchOption.AllDirectories);
            foreach (var file in files.Take((int)(files.Length * share)))
                AtomicFile.Write(Path.Join(folder, "server", Path.GetRelativePath(source, file)), File.ReadAllBytes(file));
        }
    }

    private void Pack(int release, string start = "", string open = "", string signingKey = "")
    {
        void Write(string name, string text) => FilesUtility.WriteAllText($"{folder}/game/{name}", text);
        Write("pack.json", $$"""{ "program": ["program"], "bundles": { "words": "words", "part": "part{{release}}", "event": "event" }, "download": ["event"] }""");
        Write("program/game.asset", """{ "class": "GameProgram", "version": "1.0", "scenes": ["first.scene"] }""");
        Write("program/host.asset", $$"""{ "class": "Brennik.HostSettings", "hotFixPublicKey": "{{key}}" }""");
        Write("program/first.scene", """{ "objects": [{ "name": "GameRoot", "Brennik.GameRoot": {} }] }""");
        Array.ForEach((string[])["words", "part", "event"], bundle => Write(bundle + "/text.txt", $"{release}"));
        Write("lua/update.lua", File.ReadAllText(Path.Join(Repository.Folder, "game/lua/update.lua")));
        Write("lua/lib/startup.lua", $$"""
            {{start}}
            require("update")("{{server.Url}}", function()
              {{open}}
              for _, bundle in ipairs({ "words", "part{{release}}", "event" }) do
                local load = Wait.For(reflect("Brennik.AssetManager").LoadObject(bundle, "text.txt", Engine.TextAsset))
                assert(not load.Error and load:GetObject().Text == "{{release}}" or bundle == "event", load.Error or "another release")
              end
              print_error("plays {{release}}")
              Wait.Frame()
              Engine.Application.Quit()
            end)
            """);
        GamePacker.Pack(new PackOptions(folder + "/game", $"{folder}/releases/{release}") { SigningKey = signingKey, AssetKey = key.Length > 0 ? "12,200,7" : "" });
    }
}
