using System.Numerics;
using SkiaSharp;

namespace Runtime.Tests.Assets;

public sealed class AssetPoolTests : AssetTest
{
    protected override void MakePackagedFiles()
    {
        using var bitmap = new SKBitmap(8, 8);
        bitmap.Erase(SKColors.Red);
        WriteGame("props/badge.png", bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        WriteGame("props/textures.json", """{ "*": { "sprite": true } }""");
        base.MakePackagedFiles();
    }

    [Fact]
    public void Requests_share_one_object_and_a_throwing_callback_blocks_no_other()
    {
        var got = new List<GameObject?>();
        PrefabPool.Instance.Load(new AssetID("props", "Lantern"), _ => throw new InvalidOperationException("callback"));
        PrefabPool.Instance.Load(new AssetID("props", "lantern.prefab"), got.Add);
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), got.Add, isSync: true);
        RunUntil(() => got.Count == 2);
        Assert.Equal(["InvalidOperationException: callback"], TakeErrors());
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), got.Add, isSync: true);
        Assert.Equal(3, got.Count);
        Assert.Single(got.Distinct());
        for (var i = 0; i < 3; i++)
            PrefabPool.Instance.Free(got[0]);
        Assert.Equal(["props"], OpenBundles());
        PrefabPool.Instance.Free(got[0], destroy: true);
        RunSeconds(1.5f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void Requests_that_fail_hold_up_no_other()
    {
        GameObject? lantern = null;
        for (var i = 0; i < 3; i++)
            PrefabPool.Instance.Load(new AssetID("props", $"nothing {i}"), Assert.Null);
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), loaded => lantern = loaded);
        RunUntil(() => lantern != null);
        Assert.Equal(3, TakeErrors().Length);
    }

    [Fact]
    public void A_pending_request_is_served_after_the_pool_is_cleared()
    {
        GameObject? lantern = null;
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), loaded => lantern = loaded);
        Frame.Run();
        PrefabPool.Instance.Clear();
        RunUntil(() => lantern != null);
        PrefabPool.Instance.Free(lantern, destroy: true);
        RunSeconds(1.5f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void An_asset_from_before_a_new_start_of_the_asset_system_releases_nothing_that_was_loaded_since()
    {
        GameObject? lantern = null;
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), loaded => lantern = loaded);
        RunUntil(() => lantern != null);
        var ending = AssetManager.Dispose();
        RunUntil(() => !ending.KeepWaiting);
        AssetManager.LoadLocalManifest(ManifestName);
        Frame.Run();
        Load("props", "lantern");
        PrefabPool.Instance.Free(lantern, destroy: true);
        RunSeconds(1.5f);
        Assert.Equal(["props"], OpenBundles());
    }

    [Fact]
    public void An_asset_asked_for_by_two_names_stays_until_both_users_are_gone()
    {
        TexturePool.Instance.DefaultReleaseAfterFree = 0.5f;
        var got = new List<Texture?>();
        TexturePool.Instance.Load(new AssetID("props", "badge"), got.Add);
        RunUntil(() => got.Count == 1);
        var log = new ModuleLog();
        LogSystem.AddAppender(log);
        TexturePool.Instance.Load(new AssetID("props", "props/badge"), got.Add);
        RunUntil(() => got.Count == 2);
        LogSystem.RemoveAppender(log);
        Assert.Equal(["TextureCache: The texture props: props/badge.png has been loaded."], log.Lines);
        Assert.Same(got[0], got[1]);
        TexturePool.Instance.DefaultReleaseAfterFree = 0.5f;
        TexturePool.Instance.Free(got[0]);
        RunSeconds(3f);
        Assert.True(got[1]);
        TexturePool.Instance.DefaultReleaseAfterFree = 3f;
        TexturePool.Instance.Free(got[1]);
        RunSeconds(2f);
        Assert.True(got[1]);
        RunSeconds(6f);
        Assert.False(got[1]);
        Assert.Empty(OpenBundles());
    }

    [Theory]
    [InlineData("asset manager")]
    [InlineData("asset manager, still loading")]
    [InlineData("bundle")]
    [InlineData("other pool")]
    public void A_pool_unloads_no_texture_that_somebody_else_has_loaded(string other)
    {
        var badge = new AssetID("props", "badge.png");
        Texture? own = null, held = null;
        TexturePool.Instance.Load(badge, loaded => own = loaded);
        if (!other.EndsWith("still loading", StringComparison.Ordinal))
            RunUntil(() => own != null);
        if (other.StartsWith("asset manager", StringComparison.Ordinal))
            AssetManager.LoadObject(badge, typeof(Texture), loaded => held = loaded as Texture);
        else if (other == "bundle")
            held = AssetManager.LoadBundleLocal("props")!.Load<Texture>("badge");
        else
            new TexturePool().Load(badge, loaded => held = loaded);
        RunUntil(() => own != null);
        TexturePool.Instance.Free(own, destroy: true);
        RunUntil(() => held != null);
        RunSeconds(1.5f);
        Assert.True(held);

        TexturePool.Instance.Load(badge, loaded => own = loaded);
        RunUntil(() => own == held);
        TexturePool.Instance.Free(own, destroy: true);
        Assert.True(held);
    }

    [Fact]
    public void An_image_keeps_its_sprite_and_the_sprite_its_texture()
    {
        Sprite? sprite = null;
        Texture? texture = null;
        SpritePool.Instance.DefaultReleaseAfterFree = TexturePool.Instance.DefaultReleaseAfterFree = 0.5f;
        SpritePool.Instance.Load(new AssetID("props", "Badge"), loaded => sprite = loaded);
        TexturePool.Instance.Load(new AssetID("props", "Badge"), loaded => texture = loaded);
        RunUntil(() => sprite != null && texture != null);
        Assert.Same(sprite!.Texture, texture);
        var image = new GameObject("image").AddComponent<Image>();
        SpritePool.Instance.SetImageSprite(image, sprite);
        var changing = new GameObject("changing image").AddComponent<Image>();
        SpritePool.Instance.SetImageSprite(changing, sprite);
        SpritePool.Instance.SetImageSprite(changing, new Sprite(Texture2D.White, new Rect(0, 0, 1, 1)));
        SpritePool.Instance.Free(sprite);
        TexturePool.Instance.Free(texture, destroy: true);
        RunSeconds(3f);
        Assert.True(image.Sprite);
        Assert.True(texture);

        EngineObject.Destroy(image.GameObject);
        RunSeconds(4f);
        Assert.Empty(OpenBundles());
        Assert.False(texture);
    }

    private sealed class ModuleLog : ILogAppender
    {
        public List<string> Lines { get; } = [];

        public void AppendLog(LogItem item) => Lines.Add($"{item.ModuleName}: {item.Message}");
    }
}
