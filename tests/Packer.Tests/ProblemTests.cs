using System.Text;

namespace Packer.Tests;

public sealed class ProblemTests : PackerTest
{
    private const string All = """{ "bundles": { "": "all" } }""";

    [Fact]
    public void Unknown_classes_fields_and_files_are_reported_with_their_line()
    {
        Write("pack.json", All);
        Write("lamp.prefab", """{ "name": "Lamp", "children": [{ "name": "Glass" }] }""");
        Write("a.scene", """
            {
              "objects": [
                {
                  "name": "Gate",
                  "positon": [0, 0, 0],
                  "Nonsense": {},
                  "AudioSource": {
                    "volume": "loud",
                    "wolume": 1,
                    "clip": "missing.ogg",
                  },
                },
                { "template": "lamp.prefab", "children": [{ "name": "Glass", "template": "lamp.prefab" }] },
                { "template": "text.txt" },
              ],
              "sky": 1,
            }
            """);
        Write("text.txt", "");
        Write("photo.png", ImageFile.EncodePng(new ImageData(1, 1, new byte[4])));
        Write("d.prefab", """{ "Image": { "sprite": "photo.png" }, "Surroundings": { "reflection": "photo.png" } }""");
        Write("sky.shader", "shader \"Sky\"\nproperty cube _Around = white\nproperty texture _Dome = white\npass Forward\nvertex\nvoid main() { gl_Position = vec4(0.0); }\nend\nfragment\nvoid main() { }\nend");
        Write("textures.json", """{ "panorama.png": { "cube": true } }""");
        Write("panorama.png", ImageFile.EncodePng(new ImageData(4, 2, new byte[32])));
        Write("e.mat", """{ "shader": "Sky", "values": { "_Around": "photo.png", "_Dome": "panorama.png" } }""");
        Write("b.asset", """{ "class": "Nobody" }""");
        Write("c.prefab", """{ "VerticalLayoutGroup": { "padding": 8 }, "VideoPlayer": { "audioSource": "lamp.prefab" } }""");
        var warnings = Pack().Warnings.Select(warning => warning.Replace(Game + "/", ""));
        Assert.Equal(
            [
                "a.scene:10: there is no file 'missing.ogg'",
                "a.scene:13: The parent's template has a 'Glass' already, so this one's own template isn't used",
                "a.scene:14: 'text.txt' is no GameObject",
                "a.scene:16: A scene has no 'sky'",
                "a.scene:5: There is no component class 'positon'",
                "a.scene:6: There is no component class 'Nonsense'",
                "a.scene:8: AudioSource.Volume has to be a number",
                "a.scene:9: AudioSource has no field 'wolume'",
                "b.asset: there is no data asset class 'Nobody'",
                "c.prefab:1: 'lamp.prefab' has no AudioSource",
                "c.prefab:1: VerticalLayoutGroup.padding has to be a Padding in braces, with Left, Right, Top, Bottom",
                "d.prefab:1: 'photo.png' is no Cubemap; textures.json beside it has to say \"cube\": true",
                "d.prefab:1: 'photo.png' is no Sprite; textures.json beside it has to say \"sprite\": true",
                "e.mat:1: 'panorama.png' is no Texture2D",
                "e.mat:1: 'photo.png' is no Cubemap; textures.json beside it has to say \"cube\": true",
            ], warnings);
    }

    /// <summary>Files of the same folder that say nearly the same as it is meant give no warning.</summary>
    [Fact]
    public void What_has_no_effect_or_not_the_one_that_is_meant_is_reported_with_its_line()
    {
        Write("pack.json", All);
        foreach (var name in (string[])["panel", "tile", "wood", "wood-normal"])
            Write(name + ".png", ImageFile.EncodePng(new ImageData(1, 1, new byte[4])));
        Write("textures.json", """
            {
              "panel.png": { "sprite": true },
              "tile.png": { "sprite": true, "wrap": "Repeat" },
              "*-normal.*": { "linear": true },
              "panle.*": { "sprite": true },
              "*-mask.png": { "linear": true },
            }
            """);
        Write("wrong.mat", """
            {
              "shader": "Brennik/Lit",
              "keywords": ["ENABLE_NORMALMAP"],
              "values": {
                "_MainTex": "wood.png",
                "_BumpMap": "wood.png",
                "_SrcBlend": 5, "_DstBlend": 10,
              },
            }
            """);
        Write("right.mat", """
            {
              "shader": "Brennik/Lit", "keywords": ["ENABLE_NORMAL_MAP", "ENABLE_ALPHA_TEST"], "queue": 3000,
              "values": { "_MainTex": "tile.png", "_MainTex_ST": [4, 4, 0, 0], "_BumpMap": "wood-normal.png", "_SrcBlend": 5, "_DstBlend": 10, "_ZWrite": 0 },
            }
            """);
        Write("flat.mat", """{ "parent": "right.mat", "keywords": [], "values": { "_BumpMap": null, "_EmissionMap": null } }""");
        Write("derived.mat", """{ "parent": "right.mat", "values": { "_DstBlend": 1, "_BumpMap": "wood-normal.png" } }""");
        Write("tiled.mat", """{ "shader": "Brennik/Unlit", "values": { "_MainTex": "panel.png", "_MainTex_ST": [4, 4, 0, 0] } }""");
        Write("ripples.glsl", "#pragma keywords RIPPLES");
        Write("water.shader", "shader \"Water\"\npass Forward\nvertex\n#include \"ripples.glsl\"\nvoid main() { gl_Position = vec4(0.0); }\nend\nfragment\nvoid main() { }\nend");
        Write("water.mat", """{ "shader": "Water", "keywords": ["RIPPLES", "RIPPLE"] }""");
        Write("yard.scene", """
            {
              "objects": [
                { "tag": "MainCamera" }, { "tag": "MainCamera2" }, { "tag": "Camera" }, { "tag": "GUICamera" },
                { "children": [{ "tag": "Maincamera" }] },
                { "tag": "UICamrea" },
                { "RawImage": { "texture": "panel.png" } },
                { "RawImage": { "texture": "tile.png", "uvRect": [0, 0, 8, 4] } },
                { "RawImage": { "texture": "panel.png", "uvRect": [0, 0, 8, 4] } },
                { "RawImage": { "texture": "wood.png" } },
                { "Image": { "sprite": "wood.png" } },
              ],
            }
            """);
        Write("tower.prefab", """{ "children": [{ "template": "tower.prefab" }] }""");
        Write("hen.prefab", """{ "children": [{ "template": "egg.prefab" }] }""");
        Write("egg.prefab", """{ "children": [{ "template": "hen.prefab" }] }""");
        Write("nest.prefab", """{ "Packer.Tests.Nest": { "next": "nest.prefab" } }""");
        var warnings = Pack().Warnings.Select(warning => warning.Replace(Game + "/", ""));
        Assert.Equal(
            [
                "hen.prefab:1: 'egg.prefab' can't be a part of itself",
                "textures.json:5: no image beside it fits 'panle.*'",
                "tiled.mat:1: 'panel.png' is a sprite, so it only repeats if textures.json beside it says \"wrap\": \"Repeat\"",
                "tower.prefab:1: 'tower.prefab' can't be a part of itself",
                "water.mat:1: The shader 'Water' has no keyword 'RIPPLE'",
                "wrong.mat:3: The shader 'Brennik/Lit' has no keyword 'ENABLE_NORMALMAP'",
                "wrong.mat:6: 'wood.png' is a normal map, so textures.json beside it has to say \"linear\": true",
                "wrong.mat:6: The shader 'Brennik/Lit' ignores '_BumpMap' without the keyword 'ENABLE_NORMAL_MAP'",
                "wrong.mat:7: A transparent material also needs \"_ZWrite\": 0 and \"queue\": 3000",
                "yard.scene:10: 'wood.png' is no Sprite; textures.json beside it has to say \"sprite\": true",
                "yard.scene:4: The engine has no tag 'Maincamera', but 'MainCamera'",
                "yard.scene:5: The engine has no tag 'UICamrea', but 'UICamera'",
                "yard.scene:8: 'panel.png' is a sprite, so it only repeats if textures.json beside it says \"wrap\": \"Repeat\"",
            ], warnings.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Data_that_an_importer_writes_is_checked_as_well()
    {
        Write("pack.json", All);
        Write("reds.palette", "255 0 0");
        using var game = new GameFiles(Game, PackSettings.Load(Game));
        var writer = new BundleWriter("all");
        writer.Add("assets/reds.palette", "text", "reds", []);
        writer.Add("assets/reds.palette", "data", "reds", DataText.Parse("""{ "class": "SpriteAtlas", "colors": [] }"""u8.ToArray()).Data);
        writer.Add("assets/reds.palette", "material", "red", DataText.Parse("""{ "shader": "Brennik/Lit", "values": { "_Red": 1 } }"""u8.ToArray()).Data);
        Directory.CreateDirectory(Output);
        File.WriteAllBytes(Output + "/all", writer.ToBytes());
        var making = new BundleInputs("all", game);
        var entries = new Dictionary<string, PackState.Entry> { ["all"] = new(new PackedBundle("all", default, 0, []), making, making, "", IsStaged: true) };
        using (var check = new DataCheck(game, new Dictionary<string, string> { ["all"] = Output + "/all" }))
            check.Run(entries, ["all"]);
        Assert.Equal(
            [$"{Game}/reds.palette: SpriteAtlas has no field 'colors'", $"{Game}/reds.palette: The shader 'Brennik/Lit' has no '_Red'"],
            entries["all"].Checking.Warnings.Order(StringComparer.Ordinal));
    }

    /// <summary>Some editors begin every text file with one.</summary>
    [Fact]
    public void A_byte_order_mark_changes_nothing()
    {
        var files = new Dictionary<string, string>
        {
            ["pack.json"] = All,
            ["a.shader"] = """
                shader "Mine"
                pass Forward
                    vertex
                        void main() { gl_Position = vec4(0.0); }
                    end
                    fragment
                        void main() { }
                    end
                """,
            ["a.mat"] = """{ "shader": "Mine" }""",
            ["a.scene"] = """{ "objects": [{ "name": "Ground", "layer": "Walkable", "BoxCollider": { "size": [20, 1, 20] } }] }""",
            ["a.navmesh"] = """{ "scene": "a.scene" }""",
            ["a.visibility"] = """{ "scene": "a.scene" }""",
            ["textures.json"] = """{ "*": { "readable": true } }""",
            ["lua/a.lua"] = "return 1",
        };
        foreach (var (name, text) in files)
            Write(name, '\uFEFF' + text);
        Assert.Empty(Pack().Warnings);
    }

    [Fact]
    public void A_script_with_the_name_of_one_of_the_engines_is_reported()
    {
        Write("pack.json", All);
        Write("lua/base/Color.lua", "return {}");
        Write("lua/base/view.lua", "return {}");
        Assert.Equal("lua/base/Color.lua: the engine has a script of this name, which is loaded in its place: rename the file", Assert.Single(Pack().Warnings)[(Game.Length + 1)..]);
    }

    [Fact]
    public void A_bundle_cannot_have_the_name_of_another_ones_folder()
    {
        Write("pack.json", """{ "bundles": { "ui": "ui/*" } }""");
        Write("ui/loose.txt", "");
        Write("ui/events/a.txt", "");
        Assert.Contains("ui/loose.txt: its bundle 'ui' can't exist beside 'ui/events'", Assert.Throws<PackException>(() => Pack()).Message);
    }

    [Theory]
    [InlineData("a.scene", "{\n  \"objects\": [}\n}", "a.scene:2: ")]
    [InlineData("a.png", "no image", "a.png: the image can't be read")]
    [InlineData("a.glb", "no model", "a.glb: the model can't be read")]
    [InlineData("a.gltf", "{ \"asset\": { \"version\": \"2.0\" } }", "a.gltf: ")]
    [InlineData("a.gltf", "{ \"asset\": 7, \"nodes\": [[]] }", "a.gltf: ")]
    [InlineData("a.gltf", "{ \"extensionsRequired\": [\"KHR_draco_mesh_compression\"] }", "a.gltf: the model can't be read: it is compressed")]
    [InlineData("a.gltf", "{ \"asset\": { \"version\": \"1.0\" }, \"nodes\": { \"roof\": {} } }", "a.gltf: the model can't be read: it is glTF 1.0")]
    [InlineData("a.glb", "glTF\u0001\0\0\0", "a.glb: the model can't be read: it is glTF 1.0")]
    [InlineData("a.gltf", "{ \"asset\": { \"version\": \"2.0\" }, \"nodes\": [{ \"children\": [7] }] }", "a.gltf: the model can't be read: Node[0]")]
    [InlineData("a.ogg", "OggS junk", "a.ogg: the sound can't be read")]
    [InlineData("a.ttf", "junk", "a.ttf: the font can't be read")]
    [InlineData("lua/lib/a.lua", "local a = 1\nlocal = 2", "lua/lib/a.lua:2: ")]
    [InlineData("a.shader", "shader \"A\"\npass P\n  cull sideways\n", "a.shader:3: ")]
    [InlineData("pack.json", "{\n  \"bundels\": {}\n}", "pack.json:2: ")]
    [InlineData("pack.json", "null", "pack.json:1: ")]
    [InlineData("pack.json", "{ \"bundles\": { \"\": null } }", "pack.json: ")]
    [InlineData("a.mp4", "<html>Not found</html>", "a.mp4: the video can't be read")]
    [InlineData("textures.json", "[]", "textures.json:1: ")]
    [InlineData("a.atlas", "7", "a.atlas:1: ")]
    [InlineData("a #2.atlas", "{}", "a #2.atlas: rename the file")]
    [InlineData("a.prefab", "{\n  \"name\": \"\\ud800\"\n}", "a.prefab:2: ")]
    [InlineData("b.TXT", "", "b.txt: there is another file whose name differs only in upper and lower case")]
    [InlineData("pack.json", "{ \"bundles\": { \"\": \"界面\" } }", "b.txt: its bundle can't be called '界面'")]
    [InlineData("pack.json", "{ \"bundles\": { \"\": \"all\" }, \"download\": [\"al\"] }", "pack.json: there is no bundle 'al' to download")]
    [InlineData("lua/开始.lua", "", "lua/开始.lua: names of scripts are ASCII without quotes")]
    public void A_fatal_error_aborts_packing_and_keeps_the_previous_output(string file, string content, string message)
    {
        Write("pack.json", All);
        Write("b.txt", "");
        Write("c.png", ImageFile.EncodePng(new ImageData(1, 1, new byte[4])));
        Pack();
        var before = Files("packaged");
        var text = File.ReadAllBytes(Output + "/download/all");
        Write("b.txt", "changed");
        Write(file, content);
        var error = Assert.Throws<PackException>(() => Pack());
        Assert.StartsWith(message, error.Message.Replace(Game + "/", ""), StringComparison.OrdinalIgnoreCase);
        Assert.DoesNotContain("Model generated by", error.Message);
        Assert.Equal(before, Files("packaged"));
        Assert.Equal(text, File.ReadAllBytes(Output + "/download/all"));
    }

    [Fact]
    public void A_broken_file_is_one_error_however_many_bundles_need_it()
    {
        Write("pack.json", """{ "bundles": { "": "all", "ground": "ground" } }""");
        Write("house.prefab", "{");
        Write("town.scene", """{ "objects": [{ "template": "house.prefab" }] }""");
        Write("ground/town.navmesh", """{ "scene": "town.scene" }""");
        Assert.Single(Assert.Throws<PackException>(() => Pack()).Message.Split('\n'));
    }

    [Fact]
    public void A_data_file_that_is_not_UTF8_is_an_error_with_its_line()
    {
        Write("pack.json", All);
        Write("a.prefab", Encoding.Latin1.GetBytes("{\n  \"name\": \"Tür\"\n}"));
        Assert.EndsWith("a.prefab:2: the file isn't UTF-8", Assert.Throws<PackException>(() => Pack()).Message);
    }

    [Fact]
    public void Files_that_players_have_no_use_for_are_named_or_left_out()
    {
        Write("pack.json", """{ "bundles": { "props": "props" } }""");
        foreach (var name in (string[])["props/house.blend", "props/wood.PSD", "props/table.bytes", "props/house.mat~", "props/.house.mat.swp", "props/house.swp", "props/Thumbs.db", "Resource Recordings.csv"])
            Write(name, [.. "8BPS"u8, .. new byte[300_000]]);
        Write("props/stool.obj", "v 0 0 0\n");
        Write("props/names.csv", Encoding.Latin1.GetBytes("Tür;1\n"));
        Assert.Equal(["house.blend: its 293 KB", "stool.obj: its 1 KB", "wood.PSD: its 293 KB"], Pack().Warnings.Select(warning => warning[(Game.Length + 7)..].Split(" are packed")[0]));
        Assert.Equal(
            ["assets/props/house.blend", "assets/props/names.csv", "assets/props/stool.obj", "assets/props/table.bytes", "assets/props/wood.psd"],
            OpenPackaged(Pack(), "props").AssetNames.Order(StringComparer.Ordinal));
        Assert.Equal(3, Pack().Warnings.Count);
    }

    [Theory]
    [InlineData("stone #2.png", 8, "rename the file, since a #")]
    [InlineData("hills-height.png", 16, "its 16 bits a channel become 8")]
    public void Images_that_the_game_could_not_use_as_they_are_meant_are_named(string name, byte bits, string warning)
    {
        Write("pack.json", All);
        Write("textures.json", """{ "*": { "linear": true, "readable": true } }""");
        Write(name, bits == 8 ? ImageFile.EncodePng(new ImageData(1, 1, new byte[4])) : Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABEAAAAABq7kcWAAAAC0lEQVR4nGNoXAgAAaYBI0Os5NYAAAAASUVORK5CYII="));
        Assert.StartsWith($"{name}: {warning}", Assert.Single(Pack().Warnings)[(Game.Length + 1)..]);
    }

    [Fact]
    public void A_bundle_that_players_could_not_download_is_named()
    {
        var noise = new byte[600_000];
        new Random(1).NextBytes(noise);
        Write("pack.json", """{ "bundles": { "large": "large", "small": "small" } }""");
        foreach (var name in (string[])["large/a.bytes", "large/b.bytes", "small/c.bytes"])
            Write(name, noise);
        UnpackLimit.Megabytes = 1;
        var warnings = Pack().Warnings;
        UnpackLimit.Megabytes = UnpackLimit.DefaultMegabytes;
        Assert.StartsWith("The bundle 'large' can only be downloaded if", Assert.Single(warnings));
    }

    [Fact]
    public void Files_that_are_left_out_are_named()
    {
        Write("pack.json", """{ "bundles": { "props": "props" } }""");
        foreach (var name in (string[])["props/table.bin", "props/kept.xyz", "lua/words.txt", "stray/a.png", "README.md"])
            Write(name, "");
        Assert.Equal(["lua/words.txt", "props/table.bin", "stray/a.png"], Pack().Warnings.Select(warning => warning[(Game.Length + 1)..].Split(": left out")[0]));
    }
}

/// <summary>A component that may refer to its own prefab.</summary>
public sealed class Nest : Component
{
    public GameObject? next;
}
