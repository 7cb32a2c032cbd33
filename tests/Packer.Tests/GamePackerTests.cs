using System.Numerics;

namespace Packer.Tests;

public sealed class GamePackerTests : PackerTest
{
    private const string Settings = """
        {
          "bundles": { "scenes": "scenes", "props": "props/*", "texts": "texts" },
          "download": ["texts"], // comes from the server
        }
        """;

    private void WriteGame()
    {
        Write("pack.json", Settings);
        Write("scenes/Court.scene", """
            {
              "objects": [
                { "name": "Lantern", "template": "lantern.prefab", "position": [1, 2, 3], "children": [{ "name": "Lamp", "position": [0, 9, 0] }] },
              ],
            }
            """);
        Write("props/stone/lantern.prefab", """{ "name": "Stone lantern", "children": [{ "name": "Lamp" }, { "name": "Foot" }] }""");
        Write("texts/hello.txt", "hello");
        Write("lua/startup.lua", "return 1");
        Write("lua/Lib/Tools.lua", "return 2");
        Write("files/AgentAssets/notice.txt", "plain");
        Write("readme.md", "for people");
    }

    [Fact]
    public void The_packed_game_is_laid_out_as_the_program_and_the_server_need_it()
    {
        WriteGame();
        var result = Pack();
        Assert.Empty(result.Warnings);
        var files = result.Bundles.ToDictionary(bundle => bundle.Name, bundle => bundle.FileName);
        var scripts = Files("download").Where(name => name.StartsWith("LuaAssetBundle/lua/", StringComparison.Ordinal) && name.Contains('-')).ToArray();
        Assert.Contains(scripts, name => name.StartsWith("LuaAssetBundle/lua/base-", StringComparison.Ordinal));
        string[] expected =
        [
            "AgentAssets/notice.txt", "AssetBundle/AssetBundle", "AssetBundle/LuaAssetBundle/LuaAssetBundle.lua", .. scripts.Select(name => $"AssetBundle/{name}"),
            $"AssetBundle/{files["props/stone"]}", $"AssetBundle/{files["scenes"]}", "AssetBundle/version.txt", "file_list.txt",
        ];
        Assert.Equal(expected, Files("packaged"));
        Assert.Equal(expected[..^1], File.ReadAllText(Path.Join(Output, "packaged/file_list.txt")).Split('\n'));
        string[] offered = ["AssetBundle", "AssetBundle.lua", "auto_build_time.txt", "file_info.txt", "md5_list.txt", "version.txt"];
        var offeredTwice = result.Bundles.SelectMany(static bundle => (string[])[bundle.Name, bundle.FileName]).Append($"AssetBundle-{Hash128.Of(File.ReadAllBytes(Output + "/download/AssetBundle"))}");
        Assert.Equal(offered.Concat(offeredTwice).Order(StringComparer.Ordinal), Files("download").Where(static name => !name.StartsWith("Lua", StringComparison.Ordinal)));
        Assert.Contains($"texts {result.Bundles[2].Size}\n", File.ReadAllText(Path.Join(Output, "download/file_info.txt")));

        var manifest = Bundle.Open(Path.Join(Output, "packaged/AssetBundle/AssetBundle"))!.Load<BundleManifest>("AssetBundleManifest")!;
        Assert.Equal(["props/stone", "scenes", "texts"], manifest.AllBundles);
        Assert.Equal(["props/stone"], manifest.GetAllDependencies("scenes"));
        Assert.Equal(result.Bundles[1].Hash, manifest.GetHash("scenes"));
        Assert.False(manifest.GetHash("nothing").IsValid);
    }

    [Fact]
    public void Whoever_has_a_key_and_does_not_sign_hears_of_it()
    {
        Write("pack.json", """{ "program": ["program"], "bundles": {} }""");
        Write("program/host.asset", """{ "class": "Brennik.HostSettings", "hotFixPublicKey": "MFkw" }""");
        Assert.Contains("add --sign KEY.pem", Assert.Single(Pack().Warnings));
    }

    [Fact]
    public void A_packed_scene_loads_with_its_prefabs_from_another_bundle()
    {
        WriteGame();
        var result = Pack();
        OpenPackaged(result, "scenes");
        OpenPackaged(result, "props/stone");
        var load = Scenes.LoadAsync("court");
        while (!load.IsDone)
            Frame.Run();
        Assert.Null(load.Error);
        var lantern = GameObject.Find("Lantern")!;
        Assert.Equal(2, lantern.Transform.ChildCount);
        Assert.True(lantern.Transform.Find("Lamp")!.Position.IsNear(new Vector3(1, 11, 3)));
    }

    [Fact]
    public void Packing_is_incremental_and_deterministic()
    {
        WriteGame();
        var first = Pack();
        Assert.Equal(6, first.Changed);
        Assert.Equal(0, Pack().Changed);
        Write("texts/hello.txt", "other");
        var second = Pack();
        Assert.Equal(1, second.Changed);
        Assert.Equal(first.Bundles.Take(2), second.Bundles.Take(2), static (a, b) => a.FileName == b.FileName);
        Assert.NotEqual(first.Version, second.Version);
        Write("texts/hello.txt", "hello");
        Directory.Delete(Output, recursive: true);
        Assert.Equal(first.Bundles, Pack().Bundles, static (a, b) => a.FileName == b.FileName);
    }

    [Fact]
    public void Scripts_are_indexed_by_a_table_and_encoded_with_the_key()
    {
        WriteGame();
        byte[] key = [1, 200, 3];
        Pack("1,200,3");
        var folder = Path.Join(Output, "packaged/AssetBundle/LuaAssetBundle");
        var table = System.Text.Encoding.UTF8.GetString(Decode(Path.Join(folder, "LuaAssetBundle.lua")));
        Assert.Equal(File.ReadAllText(Path.Join(Output, "download/LuaAssetBundle/LuaAssetBundle.lua")), table);
        var file = Assert.Single(Directory.GetFiles(Path.Join(folder, "lua"), "lib-*"));
        Assert.Contains($"[\"lua/lib\"] = {{\n      hash = \"{Path.GetFileName(file)[4..]}\",\n      deps = {{\n        \"assets/game/luabundle/lib/tools.lua.bytes\",\n", table);

        Assert.Null(Bundle.Open(file));
        File.WriteAllBytes(file, Decode(file));
        Assert.Equal("return 2", Bundle.Open(file)!.Load<TextAsset>("assets/game/luabundle/lib/tools.lua.bytes")!.Text);

        byte[] Decode(string path) => [.. File.ReadAllBytes(path).Select((value, i) => (byte)(value ^ key[i % key.Length]))];
    }
}
