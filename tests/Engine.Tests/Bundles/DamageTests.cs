using System.IO.Compression;
using System.Text;

namespace Engine.Tests;

public sealed class DamageTests : BundleTest
{
    [Theory]
    [InlineData("missing")]
    [InlineData("empty")]
    [InlineData("text")]
    [InlineData("cut short")]
    [InlineData("foreign archive")]
    [InlineData("folder")]
    public void An_invalid_file_opens_as_null_with_a_warning(string what)
    {
        var path = Write("a", ("assets/one.txt", new string('x', 5000)));
        switch (what)
        {
            case "missing": File.Delete(path); break;
            case "empty": File.WriteAllBytes(path, []); break;
            case "text": File.WriteAllText(path, new string('?', 3000)); break;
            case "cut short": File.WriteAllBytes(path, File.ReadAllBytes(path)[..^30]); break;
            case "folder":
                File.Delete(path);
                Directory.CreateDirectory(path);
                break;
            case "foreign archive":
                File.Delete(path);
                using (var archive = ZipFile.Open(path, ZipArchiveMode.Create))
                    archive.CreateEntry("readme.txt");
                break;
        }
        Assert.Null(Bundle.Open(path));
        var opening = Bundle.OpenAsync(path);
        while (!opening.IsDone)
            Frame.Run();
        Assert.Null(opening.Bundle);
        Assert.NotNull(opening.Error);
        Assert.All(TakeWarnings(), warning => Assert.Contains(path, warning));
        Assert.Empty(Bundle.All);
    }

    [Fact]
    public void A_corrupt_asset_is_null_and_the_others_load()
    {
        var path = Write("a", ("assets/one.txt", "first content"), ("assets/two.txt", "second content"));
        var bundle = Bundle.Open(path)!;
        var bytes = File.ReadAllBytes(path);
        // The entry's header comes first, then its name, then the content.
        bytes[bytes.AsSpan().IndexOf("assets/one.txt"u8) + "assets/one.txt".Length + 3] ^= 255;
        File.WriteAllBytes(path, bytes);
        Assert.Null(bundle.Load<TextAsset>("one"));
        Assert.Contains("assets/one.txt", Assert.Single(TakeErrors()));
        Assert.Equal("second content", bundle.Load<TextAsset>("two")!.Text);
    }

    [Fact]
    public void Classes_fields_and_assets_that_do_not_exist_are_skipped_with_a_warning_each()
    {
        var bundle = Open("a", ("assets/thing.prefab", """
            {
              "name": "Thing",
              "Nobody": { "a": 1 },
              "Engine.Tests.Everything": { "wrong": [1, { "a": 2 }], "speed": "fast", "settings": "gone.asset", "target": "./Nowhere", "text": "kept" },
              "children": [{ "Nobody": {} }, { "VideoPlayer": { "audioSource": "plain.prefab", "clip": "words.txt" } }],
            }
            """), ("assets/words.txt", ""), ("assets/plain.prefab", "{}"));
        var thing = bundle.Load<GameObject>("thing")!.GetComponent<Everything>()!;
        Assert.Equal((1.5f, "kept", null, null), (thing.speed, thing.text, thing.settings, thing.target));
        Assert.Equal(
            [
                "'assets/thing.prefab': There is no component class 'Nobody'.",
                "'assets/thing.prefab': Everything has no field 'wrong'.",
                "'assets/thing.prefab': Everything.speed has to be a number.",
                "'assets/thing.prefab' refers to 'gone.asset' (Settings), which is in no open bundle.",
                "'assets/thing.prefab': 'Thing' refers to './Nowhere', but there is no such GameObject.",
                "'assets/thing.prefab' refers to 'plain.prefab' (AudioSource), which has no AudioSource.",
                "'assets/thing.prefab' refers to 'words.txt' (VideoClip), which is no VideoClip.",
            ], TakeWarnings());
    }

    [Fact]
    public void Data_of_the_wrong_kind_is_null()
    {
        var writer = new BundleWriter("a");
        writer.Add("assets/a.prefab", "template", "a", Encoding.UTF8.GetBytes("no data"));
        writer.Add("assets/b.asset", "data", "b", DataText.Parse("""{ "class": "Engine.Tests.Nobody" }"""u8.ToArray()).Data);
        writer.Add("assets/c.new", "hologram", "c", []);
        var path = Path.Combine(Folder, "a");
        File.WriteAllBytes(path, writer.ToBytes());
        var bundle = Bundle.Open(path)!;
        Assert.All(bundle.AssetNames, name => Assert.Null(bundle.Load(name, typeof(EngineObject))));
        Assert.Equal(2, TakeErrors().Length);
        Assert.Contains("hologram", Assert.Single(TakeWarnings()));
    }
}
