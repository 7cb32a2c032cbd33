using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class ImageLoadingTests : AssetTest
{
    private const string Card = """
        {
          "name": "Card",
          "Brennik.UIVariableTable": { "variables": [{ "name": "icon", "type": "Asset" }, { "name": "art", "type": "Asset" }] },
          "children": [
            { "name": "Icon", "Image": { "sprite": "icon-a.png" }, "Brennik.UIVariableBindImage": { "spriteBind": "icon", "autoFitNativeSize": true } },
            { "name": "Art", "RawImage": { "texture": "icon-a.png" }, "Brennik.UIVariableBindRawImage": { "textureBind": "art", "isRealtimeUnload": true } },
          ],
        }
        """;

    private static ImageData Blank(int width) => new(width, 4, [.. Enumerable.Repeat((byte)200, width * 4 * 4)]);

    protected override void MakePackagedFiles()
    {
        WriteGame("props/card.prefab", Card);
        WriteGame("props/textures.json", """{ "icon*": { "sprite": true } }""");
        foreach (var (name, width) in new[] { ("props/icon-a", 8), ("props/icon-b", 16), ("streets/a", 8), ("streets/b", 16) })
            WriteGame(name + ".png", ImageFile.EncodePng(Blank(width)));
        base.MakePackagedFiles();
    }

    private static (UIVariable Variable, T Graphic) OpenCard<T>(string variable) where T : Graphic
    {
        var card = EngineObject.Instantiate(Load("props", "card.prefab").GetObject<GameObject>()!);
        return (card.GetComponent<UIVariableTable>()!.FindVariable(variable)!, card.GetComponentInChildren<T>()!);
    }

    [Fact]
    public void An_image_shows_the_latest_sprite_and_is_disabled_without_one()
    {
        var (icon, image) = OpenCard<Image>("icon");
        Assert.True(image.Enabled && image.Sprite != null);
        icon.SetAsset("props", "icon-a");
        icon.SetAsset("props", "icon-b");
        RunUntil(() => image.RectTransform.Rect.Width == 16f);
        RunSeconds(0.2f);
        Assert.Equal(new Vector2(16, 4), image.RectTransform.Rect.Size);
        icon.ResetAsset();
        Assert.False(image.Enabled || image.Sprite != null);
        EngineObject.Destroy(image.Transform.Parent!.GameObject);
        AssetManager.UnloadAsseBundle("props");
        RunUntil(static () =>
        {
            AssetManager.UnloadAllUnUsedAssetBundle();
            return OpenBundles().Length == 0;
        });
    }

    [Fact]
    public void A_raw_image_holds_only_the_latest_texture_and_hides_after_a_failed_load()
    {
        var (art, image) = OpenCard<RawImage>("art");
        var bind = image.GetComponent<UIVariableBindRawImage>()!;
        bind.UnbindVariables();
        bind.BindVariables();
        Frame.Run();
        Assert.True(image.Texture != null && !image.Enabled);
        foreach (var name in new[] { "b", "a", "b" })
        {
            art.SetAsset("streets", name);
            Frame.Run();
        }
        RunUntil(() => image.Texture != null && image.Texture.Width == 16);
        RunSeconds(0.2f);
        var shown = image.Texture;
        Assert.True(image.Enabled);

        // The old texture is unloaded at once, but not before the new one is there.
        art.SetAsset("streets", "a");
        RunUntil(() =>
        {
            Assert.False(image.Texture == null);
            return image.Texture!.Width == 8;
        });
        Assert.True(shown == null);
        shown = image.Texture;

        art.SetAsset("streets", "missing");
        RunUntil(() => !image.Enabled);
        Assert.Contains("Load texture streets: missing failed.", TakeErrors());
        RunUntil(() => shown == null, 50);
    }

    [Fact]
    public void A_texture_that_a_bind_loaded_for_a_never_activated_object_is_destroyed_with_it()
    {
        var address = new UIVariable("address", UIVariableType.String);
        var (screen, hidden) = (new GameObject("screen"), new GameObject("hidden"));
        hidden.SetActive(false);
        hidden.Transform.SetParent(screen.Transform);
        var image = hidden.AddComponent<RawImage>();
        hidden.AddComponent<LoadRawImageURL>();
        hidden.AddComponent<UIVariableBindRawImageURL>().urlBind = "address";
        screen.SetActive(false);
        screen.AddComponent<UIVariableTable>().variables = [address];
        screen.SetActive(true);
        Directory.CreateDirectory(User);
        File.WriteAllBytes(User + "/a", ImageFile.EncodePng(Blank(8)));

        address.SetString(User + "/a");
        var texture = image.Texture!;
        Assert.Equal(8, texture.Width);
        EngineObject.DestroyNow(screen);
        Frame.Run();
        Assert.True(texture.IsDestroyed);
    }

    [Fact]
    public void A_file_is_loaded_in_its_format_and_the_texture_it_replaces_is_destroyed()
    {
        var image = new GameObject("image").AddComponent<RawImage>();
        var fitter = image.GameObject.AddComponent<AspectRatioFitter>();
        var loader = image.GameObject.AddComponent<LoadRawImageURL>();
        loader.AutoUpdateAspectRatio = true;
        Directory.CreateDirectory(User);
        File.WriteAllBytes(User + "/a", ImageFile.EncodePng(Blank(8)));
        File.WriteAllBytes(User + "/b", ImageFile.EncodeJpeg(Blank(12)));
        File.WriteAllText(User + "/junk", "no");

        loader.URL = User + "/a";
        var first = (Texture2D)image.Texture!;
        Assert.Equal((true, TextureFormat.RGBA32, 2f), (image.Enabled, first.Format, fitter.AspectRatio));
        Assert.Throws<FileNotFoundException>(() => loader.URL = User + "/missing");
        loader.URL = User + "/b";
        var second = (Texture2D)image.Texture!;
        Assert.Equal((TextureFormat.RGB24, 3f), (second.Format, fitter.AspectRatio));
        loader.URL = User + "/junk";
        Frame.Run();
        Assert.False(image.Enabled || first != null || second != null);
        loader.URL = User + "/a";
        File.CreateSymbolicLink(User + "/link", "/dev/zero");
        loader.URL = User + "/link";
        Assert.False(image.Enabled);
        File.WriteAllBytes(User + "/photo", ImageFile.EncodeJpeg(new ImageData(4100, 4100, new byte[4100 * 4100 * 4])));
        loader.URL = "file://" + User + "/photo";
        RunUntil(() => image.Enabled);
    }

    [Theory]
    [InlineData("/wide", false)]
    [InlineData("/endless", false)]
    [InlineData("/long", true)]
    public void An_image_from_the_web_is_shown_up_to_a_size(string address, bool isShown)
    {
        var sent = 0;
        using var server = new LoopbackServer(async (request, stream) =>
        {
            var isEndless = request.Contains("/endless");
            var size = request.Contains("/long") ? (Width: 1000, Height: 12_000) : (Width: 4100, Height: 4100);
            var file = isEndless ? new byte[1_000_000] : ImageFile.EncodePng(new ImageData(size.Width, size.Height, new byte[size.Width * size.Height * 4]));
            await stream.WriteAsync(LoopbackServer.Head(200, "Connection: close"));
            for (; sent < (isEndless ? 500 : 1); sent++)
                await stream.WriteAsync(file);
        });
        var image = new GameObject("image").AddComponent<RawImage>();
        var earlier = new Texture2D(2, 2);
        image.Texture = earlier;
        image.GameObject.AddComponent<LoadRawImageURL>().URL = server.Address + address;
        RunUntil(() => image.Texture != earlier);
        Assert.Equal(isShown, image.Enabled);
        Assert.InRange(sent, 0, 400);
    }

    [Fact]
    public void Only_the_latest_download_is_shown_and_a_network_error_changes_nothing()
    {
        var slowAnswer = new TaskCompletionSource();
        var slowAnswered = new TaskCompletionSource();
        using var server = new LoopbackServer(async (request, stream) =>
        {
            var isSlow = request.Contains("/slow");
            if (isSlow)
                await slowAnswer.Task;
            var file = ImageFile.EncodePng(Blank(isSlow ? 8 : 16));
            await stream.WriteAsync((byte[])[.. LoopbackServer.Head(200, $"Content-Length: {file.Length}\r\nConnection: close"), .. file]);
            if (isSlow)
                slowAnswered.SetResult();
        });
        var image = new GameObject("image").AddComponent<RawImage>();
        var loader = image.GameObject.AddComponent<LoadRawImageURL>();
        loader.URL = server.Address + "/slow";
        loader.URL = server.Address + "/quick";
        RunUntil(() => image.Enabled);
        slowAnswer.SetResult();
        RunUntil(() => slowAnswered.Task.IsCompleted);

        loader.URL = "http://127.0.0.1:1/refused";
        RunUntil(() => TakeErrors() is [var error] && error.StartsWith("Load image from url failed: "));
        RunSeconds(1f);
        var shown = image.Texture!;
        Assert.Equal(16, shown.Width);
        // A list gives the cell to the same person again, whose portrait then changes, and at last to somebody without one.
        image.GameObject.Free();
        loader.URL = loader.URL;
        loader.URL = server.Address + "/new";
        Assert.Same(shown, image.Texture);
        RunUntil(() => image.Texture != shown);
        shown = image.Texture!;
        image.GameObject.Free();
        loader.URL = "";
        Assert.False(image.Enabled);
        EngineObject.Destroy(image.GameObject);
        RunUntil(() => shown == null, 3);
    }
}
