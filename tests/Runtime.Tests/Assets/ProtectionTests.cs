using System.Text;
using Player.Device;
using Runtime.Tests.Platform.Device;

namespace Runtime.Tests.Assets;

public sealed class ProtectionTests : DeviceTest
{
    private static readonly byte[] Key = [12, 200, 7];
    private static readonly byte[] Plain = Encoding.UTF8.GetBytes("secret 秘密 of eleven");

    private string packagedFile = "";

    protected override void MakePackagedFiles()
    {
        packagedFile = Output + "/packaged/lua/main";
        Directory.CreateDirectory(Path.GetDirectoryName(packagedFile)!);
        File.WriteAllBytes(packagedFile, [.. Plain.Select((b, i) => (byte)(b ^ Key[i % Key.Length]))]);
    }

    private static void UseKey(string key)
    {
        DeviceSettings.Current.EncryptKey = key;
        EncryptMgr.InitEncryptKey();
    }

    public override void Dispose()
    {
        UseKey("");
        HostSettings.Current.ScriptKey = Encrypter.DefaultKey;
        base.Dispose();
    }

    [Fact]
    public void Without_a_key_nothing_is_obfuscated()
    {
        UseKey("");
        Assert.Equal("a/b", EncryptMgr.GetEncryptPath("a/b"));
        Assert.Equal("", EncryptMgr.ReadEncryptFile(packagedFile));
        Assert.Equal("", EncryptMgr.DecryptAgentAssets(packagedFile));
    }

    [Fact]
    public void Protected_files_are_read_and_copied_whole()
    {
        UseKey("12,200,7");
        Assert.Equal(Encoding.UTF8.GetString(Plain), EncryptMgr.ReadEncryptFile(packagedFile));
        var copy = EncryptMgr.DecryptAgentAssets(packagedFile);
        Assert.Equal(User + "/AgentAssets/lua/main", copy);
        Assert.Equal(Plain, File.ReadAllBytes(copy));
        File.WriteAllBytes(copy, Plain[..5]);
        EncryptMgr.DecryptAgentAssets(packagedFile);
        Assert.Equal(Plain, File.ReadAllBytes(copy));
        Assert.Equal("", EncryptMgr.DecryptAgentAssets(""));
        File.WriteAllText(Output + "/outside", "x");
        Assert.Equal("", EncryptMgr.DecryptAgentAssets(Output + "/packaged/../outside"));
    }

    /// <summary>Files on the players' machines are found again by these names, so they may never change.</summary>
    [Theory]
    [InlineData("BundleCache", "lens_prism_BundleCache")]
    [InlineData("abc", "abc_abc")]
    [InlineData("/LuaAssetBundle//main/", "/plate_granite_LuaAssetBundle/atlas_forest_main")]
    public void Path_names_keep_their_obfuscated_form(string path, string obfuscated)
    {
        UseKey("12,200,7");
        Assert.Equal(obfuscated, EncryptMgr.GetEncryptPath(path));
        UseKey("");
    }

    [Fact]
    public void Script_files_are_obfuscated_and_plain_ones_pass()
    {
        File.WriteAllBytes(User + "/plain", Plain);
        Encrypter.EncryptFile(User + "/plain", User + "/new/encrypted");
        var encrypted = File.ReadAllBytes(User + "/new/encrypted");
        Assert.Equal([0x4A, 0xDF, 0x92, 0xEC, (byte)(Plain[0] ^ 'Q')], encrypted[..5]);
        Assert.Equal(Plain, Encrypter.Decrypt(encrypted));
        Assert.Equal(Plain, Encrypter.Decrypt(Plain));
        Assert.Equal(encrypted[..4], Encrypter.Decrypt(encrypted[..4]));
        HostSettings.Current.ScriptKey = "Another game's!";
        Encrypter.EncryptFile(User + "/plain", User + "/own");
        Assert.Equal(Plain[0] ^ 'A', File.ReadAllBytes(User + "/own")[4]);
        Assert.Equal(Plain, Encrypter.Decrypt(File.ReadAllBytes(User + "/own")));
    }
}
