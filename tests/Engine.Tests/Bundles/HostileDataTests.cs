using System.Buffers.Binary;
using System.Text;

namespace Engine.Tests;

/// <summary>Entries whose checksum is right but whose content lies: each must end in one logged error and null.</summary>
public sealed class HostileDataTests : BundleTest
{
    private const long MaxAllocation = 64 * 1024 * 1024;

    private static readonly byte[] HugeCount = [0xff, 0xff, 0xff, 0x7f];

    public override void Dispose()
    {
        UnpackLimit.Megabytes = UnpackLimit.DefaultMegabytes;
        base.Dispose();
    }

    [Theory]
    [InlineData("negative object length", "corrupt")]
    [InlineData("huge string table", "corrupt")]
    [InlineData("huge list", "corrupt")]
    [InlineData("huge packed array", "corrupt")]
    [InlineData("deep lists", "nested")]
    [InlineData("deep children", "nested")]
    [InlineData("root is not an object", "object")]
    [InlineData("many components", "components")]
    [InlineData("too few texels", "texels")]
    [InlineData("thin panorama", "panorama")]
    [InlineData("huge JPEG", "image")]
    [InlineData("slow WAV", "Hz")]
    [InlineData("huge Vorbis comment", "Vorbis")]
    [InlineData("huge Vorbis codebook", "Vorbis")]
    public void A_lying_asset_is_refused_before_it_costs_much(string fault, string reason)
    {
        var (kind, content) = Forge(fault);
        var bundle = OpenRaw(writer => writer.Add("a.bin", kind, "a", content));
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Null(bundle.Load("a", typeof(EngineObject)));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, MaxAllocation);
        Assert.Contains(reason, Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_chain_of_references_fails_at_its_head_only_if_it_is_too_long()
    {
        const int length = 20_000;
        var bundle = OpenRaw(writer =>
        {
            for (var i = 0; i < length; i++)
            {
                var next = i + 1 < length ? $"{i + 1}.asset" : "";
                writer.Add($"{i}.asset", "data", $"{i}", Json($$"""{ "class": "Engine.Tests.Settings", "next": "{{next}}" }"""), next == "" ? [] : [next]);
            }
        });
        Assert.Null(bundle.Load<Settings>("0"));
        Assert.Contains("too long", Assert.Single(TakeErrors()));
        Assert.NotNull(bundle.Load<Settings>($"{length - 100}")!.next);
        // An asynchronous load starts from the far end, so it needs no deep stack.
        var load = bundle.LoadAsync("1", typeof(Settings));
        while (!load.IsDone)
            Frame.Run();
        Assert.NotNull(((Settings)load.Asset!).next);
    }

    [Theory]
    [InlineData("[0, 0, 2, 2]", "100", true)]
    [InlineData("[0, 0, 1e-20, 1e30]", "100", false)]
    [InlineData("[1, 0, 2, 2]", "100", false)]
    [InlineData("[0, 0, -1, 2]", "100", false)]
    [InlineData("[0, 0, 2, 2]", "0", false)]
    [InlineData("[0, 0, 2, 2]", "1e300", false)]
    public void A_sprite_lies_within_its_texture_and_has_a_scale(string rect, string pixelsPerUnit, bool isValid)
    {
        var bundle = OpenRaw(writer =>
        {
            writer.Add("t.png", "texture", "t", TextureAssetKind.Pack(new TextureSettings(), 2, 2, new byte[16]));
            writer.Add("s.png", "sprite", "s", Json($$"""{ "texture": "t.png", "rect": {{rect}}, "pixelsPerUnit": {{pixelsPerUnit}} }"""), ["t.png"]);
        });
        Assert.Equal(isValid, bundle.Load<Sprite>("s") != null);
        Assert.Equal(isValid ? 0 : 1, TakeErrors().Length);
    }

    [Fact]
    public void An_atlas_without_a_sprite_list_is_empty()
    {
        var atlas = Open("a", ("a.asset", """{ "class": "SpriteAtlas", "sprites": null }""")).Load<SpriteAtlas>("a")!;
        Assert.Equal(0, atlas.SpriteCount);
        Assert.Null(atlas.GetSprite("icon"));
    }

    [Fact]
    public void A_chain_of_clip_sources_may_be_long_and_a_cycle_is_reported()
    {
        var clip = new AnimationClip { Tracks = [new ClipTrack { Times = [2f], Values = [0f, 0f, 0f] }] };
        for (var i = 0; i < 200_000; i++)
            clip = new AnimationClip { Source = clip };
        Assert.Equal(2f, clip.Length);

        var cyclic = new AnimationClip();
        cyclic.Source = new AnimationClip { Source = cyclic };
        Assert.Equal(0f, cyclic.Length);
        Assert.Contains("cycle", Assert.Single(TakeWarnings()));
    }

    [Fact]
    public void Prefabs_that_multiply_by_nesting_are_refused()
    {
        static string Nesting(string inner) =>
            $$"""{ "children": [{{string.Join(',', Enumerable.Repeat($$"""{ "template": "{{inner}}" }""", 200))}}] }""";
        var bundle = Open("a", ("a.prefab", "{}"), ("b.prefab", Nesting("a.prefab")), ("c.prefab", Nesting("b.prefab")), ("d.prefab", Nesting("c.prefab")));
        Assert.Null(bundle.Load<GameObject>("d"));
        Assert.Contains("components", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_sound_whose_last_page_claims_an_early_end_is_cut_there()
    {
        const int granulePositionOffset = 2;
        var bundle = OpenRaw(writer => writer.Add("a.ogg", "sound", "a", PatchedOgg("OggS"u8, granulePositionOffset, [100, 0, 0, 0])));
        Assert.InRange(bundle.Load<AudioClip>("a")!.Length, 0.001f, 0.02f);
    }

    [Fact]
    public void Nothing_unpacks_to_more_than_the_limit()
    {
        var bundle = OpenRaw(writer =>
        {
            writer.Add("small.txt", "text", "small", new byte[1 << 20]);
            writer.Add("large.txt", "text", "large", new byte[(1 << 20) + 1]);
            writer.Add("long.wav", "sound", "long", Wav(rate: 1000, bytes: 20_000));
        });
        UnpackLimit.Megabytes = 1;
        Assert.NotNull(bundle.Load<TextAsset>("small"));
        Assert.Null(bundle.Load<TextAsset>("large"));
        Assert.Null(bundle.Load<AudioClip>("long"));
        Assert.All(TakeErrors(), error => Assert.Contains("limit of 1 MB", error));
    }

    private static (string Kind, byte[] Content) Forge(string fault) => fault switch
    {
        "negative object length" => ("template", Data([(byte)DataTag.Object, 6, 0, 0, 0, 0, (byte)DataTag.Object, 0xfa, 0xff, 0xff, 0xff])),
        "huge string table" => ("template", [.. DataWriter.Signature, .. HugeCount]),
        "huge list" => ("mesh", Data([(byte)DataTag.Object, 6, 0, 0, 0, 0, (byte)DataTag.List, .. HugeCount])),
        "huge packed array" => ("mesh", Data([(byte)DataTag.Object, 7, 0, 0, 0, 0, (byte)DataTag.Numbers, (byte)NumberType.UInt8, .. HugeCount])),
        "deep lists" => ("template", DeepLists()),
        "deep children" => ("template", DeepChildren()),
        "root is not an object" => ("template", Json("[{}, {}, {}]")),
        "many components" => ("template", Json($$"""{ "Engine.Tests.Everything": [{{string.Join(',', Enumerable.Repeat("{}", 100_000))}}] }""")),
        "too few texels" => ("texture", TextureAssetKind.Pack(new TextureSettings { MipMaps = false }, 4096, 4096, new byte[16])),
        "thin panorama" => ("cubemap", TextureAssetKind.Pack(new TextureSettings(), 40_000, 1, new byte[160_000])),
        "huge JPEG" => ("texture", TextureAssetKind.Pack(new TextureSettings(), 0, 0, HugeJpeg())),
        "slow WAV" => ("sound", Wav(rate: 1, bytes: 20_000)),
        "huge Vorbis comment" => ("sound", PatchedOgg("\u0003vorbis"u8, 0, HugeCount)),
        "huge Vorbis codebook" => ("sound", PatchedOgg("\u0005vorbis"u8, 4, [100, 0, 0, 0, 0x40])),
        _ => throw new ArgumentException(fault),
    };

    /// <summary>Saved data with one string, the name of an integer array of a mesh.</summary>
    private static byte[] Data(byte[] root) => [.. DataWriter.Signature, 1, 5, .. "Parts"u8, .. root];

    private static byte[] Json(string text) => DataText.Parse(Encoding.UTF8.GetBytes(text)).Data;

    private static byte[] DeepLists()
    {
        var writer = new DataWriter();
        var start = writer.BeginObject();
        writer.Name("unknown");
        for (var i = 0; i < 500_000; i++)
            writer.List(1);
        writer.Null();
        writer.EndObject(start);
        return writer.ToBytes();
    }

    private static byte[] DeepChildren()
    {
        var writer = new DataWriter();
        var starts = new Stack<int>();
        for (var i = 0; i < 50_000; i++)
        {
            starts.Push(writer.BeginObject());
            writer.Name("children");
            writer.List(1);
        }
        writer.Null();
        foreach (var start in starts)
            writer.EndObject(start);
        return writer.ToBytes();
    }

    private static byte[] HugeJpeg()
    {
        var file = ImageFile.EncodeJpeg(new ImageData(8, 8, new byte[8 * 8 * 4]));
        var frameHeader = file.AsSpan(file.AsSpan().IndexOf((ReadOnlySpan<byte>)[0xff, 0xc0]));
        BinaryPrimitives.WriteUInt16BigEndian(frameHeader[5..], 23_000);
        BinaryPrimitives.WriteUInt16BigEndian(frameHeader[7..], 23_000);
        return file;
    }

    private static byte[] Wav(int rate, int bytes) =>
    [
        .. "RIFF"u8, .. BitConverter.GetBytes(36 + bytes), .. "WAVEfmt "u8, 16, 0, 0, 0, 1, 0, 1, 0,
        .. BitConverter.GetBytes(rate), .. BitConverter.GetBytes(rate), 1, 0, 8, 0, .. "data"u8, .. BitConverter.GetBytes(bytes), .. new byte[bytes],
    ];

    /// <summary>A real file with bytes replaced at an offset after the last occurrence of a signature, and the page's checksum made right again.</summary>
    private static byte[] PatchedOgg(ReadOnlySpan<byte> signature, int offset, byte[] patch)
    {
        using var stream = typeof(HostileDataTests).Assembly.GetManifestResourceStream("beep.ogg")!;
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        var at = file.AsSpan().LastIndexOf(signature) + signature.Length + offset;
        patch.CopyTo(file, at);
        var nextPage = file.AsSpan(at).IndexOf("OggS"u8);
        var page = file.AsSpan()[file.AsSpan(0, at).LastIndexOf("OggS"u8)..(nextPage < 0 ? file.Length : at + nextPage)];
        var checksumField = page.Slice(22, 4);
        checksumField.Clear();
        var checksum = 0u;
        foreach (var value in page)
        {
            checksum ^= (uint)value << 24;
            for (var bit = 0; bit < 8; bit++)
                checksum = (checksum << 1) ^ (checksum >> 31) * 0x04c11db7;
        }
        BinaryPrimitives.WriteUInt32LittleEndian(checksumField, checksum);
        return file;
    }

    private Bundle OpenRaw(Action<BundleWriter> fill)
    {
        var writer = new BundleWriter("hostile");
        fill(writer);
        var path = Path.Combine(Folder, "hostile");
        File.WriteAllBytes(path, writer.ToBytes());
        return Bundle.Open(path)!;
    }
}
