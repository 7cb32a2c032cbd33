using Packer;
using Player.Device;
using Runtime.Tests.Assets;

namespace Runtime.Tests.Host;

/// <summary>Where the scripts come from: the package, protected or not, and a download cache that may be corrupt.</summary>
public sealed class ScriptBundleTests : HostTest
{
    private static string Cache => User + "/BundleCache/LuaAssetBundle";

    public override void Dispose()
    {
        DeviceSettings.Current.EncryptKey = "";
        EncryptMgr.InitEncryptKey();
        base.Dispose();
    }

    [Fact]
    public void Protected_bundles_start_also_after_their_decrypted_copy_was_corrupted()
    {
        DeviceLayer.Start();
        DeviceSettings.Current.EncryptKey = "12,200,7";
        Play("source = 'package'", assetKey: "12,200,7");
        Assert.Equal("package", State["source"]);
        Assert.False(Bundle.IsIntact(Directory.GetFiles(Output + "/packaged", "lib-*", SearchOption.AllDirectories).Single()));

        var copy = Directory.GetFiles(User, "*lib-*", SearchOption.AllDirectories).Single();
        File.WriteAllBytes(copy, CorruptCacheTests.WithFlippedBit(copy, "startup.lua.bytes"));
        Restart();
        Assert.Equal("package", State["source"]);
        Assert.Contains("corrupt", Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData("nothing", "download")]
    [InlineData("truncated bundle", "package")]
    [InlineData("flipped bit in a bundle", "package")]
    [InlineData("truncated bundle that the package has too", "download")]
    [InlineData("wrong hash in the manifest", "package")]
    [InlineData("wrong file name in the manifest", "package")]
    public void A_corrupt_download_is_reported_once_and_the_game_starts(string fault, string source)
    {
        Write("lua/extra/shared.lua", "return 7");
        Play("source = 'package'; value = require('extra.shared')");
        Write("lua/lib/startup.lua", "source = 'download'; value = require('extra.shared')");
        GamePacker.Pack(new PackOptions(Sources, User + "/update"));
        SrpEngine.FilesUtility.CopyDirectory(User + "/update/download/LuaAssetBundle", Cache);
        Corrupt(fault);
        foreach (var isFirstStart in (bool[])[true, false])
        {
            Restart();
            Assert.Equal((source, 7.0), (State["source"], State["value"]));
            Assert.Equal(isFirstStart && fault != "nothing", TakeErrors().Length > 0);
        }
    }

    [Fact]
    public void The_program_has_its_own_base_scripts_whatever_a_game_brings()
    {
        Write("lua/base/wait.lua", "error('of another build')");
        Play("Wait.Run(function() Wait.Frame() waited = true end)");
        Assert.StartsWith("lua/base/wait.lua: the engine has a script of this name", Assert.Single(TakeErrors()));
        RunFrames(2);
        Assert.Equal(true, State["waited"]);
        Assert.Equal(Scripting.BaseScripts.Read("base/start"), new LuaBundleLoader().Read("base/start"));
    }

    [Fact]
    public void Errors_name_the_file_that_the_author_has()
    {
        Write("code/lib/startup.lua", "view = require('base.view')");
        Write("code/base/view.lua", "return function()\n  Engine.GameObject.Find({})\nend");
        Play("", packSettings: """{ "scripts": "code" }""");
        Assert.StartsWith("code/base/view.lua:2: bad argument #1 to 'Find'", Assert.Throws<Scripting.ScriptException>(() => Lua("view()")).Message);
    }

    private static void Corrupt(string fault)
    {
        var manifest = Cache + "/LuaAssetBundle.lua";
        var bundle = Directory.GetFiles(Cache + "/lua", fault.EndsWith("too", StringComparison.Ordinal) ? "extra-*" : "lib-*").Single();
        if (fault.StartsWith("truncated", StringComparison.Ordinal))
            File.WriteAllBytes(bundle, File.ReadAllBytes(bundle)[..100]);
        else if (fault.StartsWith("flipped", StringComparison.Ordinal))
            File.WriteAllBytes(bundle, CorruptCacheTests.WithFlippedBit(bundle, "startup.lua.bytes"));
        else if (fault.StartsWith("wrong hash", StringComparison.Ordinal))
            File.WriteAllText(manifest, File.ReadAllText(manifest).Replace(bundle[^32..], new string('0', 32)));
        else if (fault.StartsWith("wrong file", StringComparison.Ordinal))
            File.WriteAllText(manifest, File.ReadAllText(manifest).Replace("shared.lua", "shaved.lua"));
    }

    private static void Restart()
    {
        GameRoot.Instance!.Restart();
        RunUntil(static () => GameRoot.Instance != null && GameRoot.Instance.LuaState is { IsAlive: true });
    }
}
