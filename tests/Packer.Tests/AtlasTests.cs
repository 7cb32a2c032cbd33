/*
 * Packs small images into an atlas and checks the sprites, their texels and the errors for faulty
 * settings. The constructor writes the images and their import settings for every test; a test
 * then adds its own atlas file and packs. Each icon's colours encode its number, row and column,
 * so a texel read back from the atlas tells where it came from.
 */
using System.Numerics;

namespace Packer.Tests;

public sealed class AtlasTests : PackerTest
{
    private const int IconCount = 12;

    public AtlasTests()
    {
        Write("pack.json", """{ "bundles": { "ui": "ui" } }""");
        for (var i = 0; i < IconCount; i++)
        {
            // No two icons have the same size: icon 0 is 3 × 20 and icon 11 is 25 × 9.
            var (width, height) = (3 + i * 2, 20 - i);
            // Red is the icon, green the row and blue the column. Icon 3 is 9 wide, so its texel
            // 20 becomes (3, 2, 2).
            byte[] texels = [.. Enumerable.Range(0, width * height).SelectMany(texel => new[] { (byte)i, (byte)(texel / width), (byte)(texel % width), byte.MaxValue })];
            Write($"ui/icon-{i}.png", ImageFile.EncodePng(new ImageData(width, height, texels)));
        }
        // The pattern "icon-*" leaves this image out, so it remains a texture of its own; an atlas
        // without a pattern takes it in as the 13th sprite.
        Write("ui/back.png", ImageFile.EncodePng(new ImageData(1, 1, [1, 2, 3, 255])));
        Write("ui/textures.json", """{ "icon-3.png": { "border": [1, 2, 3, 4], "pivot": [0, 1] } }""");
    }

    [Fact]
    public void Images_share_one_texture_and_are_found_by_their_own_names_too()
    {
        Write("ui/icons.atlas", """{ "sprites": ["icon-*"] }""");
        Write("ui/button.prefab", """{ "Image": { "sprite": "icon-3.png" } }""");
        Write("ui/0.mp4", "\0\0\0\bfree, and not decoded before it plays");
        var result = Pack();
        Assert.Empty(result.Warnings);
        var bundle = OpenPackaged(result, "ui");
        // The prefab is loaded before the atlas is asked for, and both must still share one sprite
        // object.
        var load = bundle.LoadAsync("button", typeof(GameObject));
        RunUntil(() => load.IsDone);
        var atlas = bundle.Load<SpriteAtlas>("icons")!;
        Assert.Equal(IconCount, atlas.SpriteCount);
        Assert.Same(atlas.GetSprite("icon-3"), ((GameObject)load.Asset!).GetComponent<Image>()!.Sprite);
        Assert.Equal((new Vector4(1f, 2f, 3f, 4f), Vector2.UnitY), (atlas.GetSprite("icon-3")!.Border, atlas.GetSprite("icon-3")!.Pivot));
        Assert.NotNull(bundle.Load<Texture2D>("back"));
        Assert.NotNull(bundle.Load<VideoClip>("0"));

        var texture = bundle.Load<Texture2D>("icons")!;
        // The atlas is drawn into a render texture, from which the texels can be read back.
        var copy = new RenderTexture(new RenderTextureDescriptor(texture.Width, texture.Height));
        DrawCalls.Blit(texture, copy, null);
        var texels = copy.Read().Rgba;
        for (var i = 0; i < IconCount; i++)
        {
            var sprite = atlas.GetSprite($"icon-{i}")!;
            Assert.Same(texture, sprite.Texture);
            var rect = sprite.Rect;
            Assert.Equal(new Vector2(3 + i * 2, 20 - i), rect.Size);
            // Two texels outside its corners, the padding still repeats the sprite's own edge.
            Assert.Equal((i, 0, 0), At(rect.X - 2, rect.Y - 2));
            // The far corner repeats the last row and column: for icon 3, which is 9 × 17, these
            // are 16 and 8.
            Assert.Equal((i, 19 - i, 2 + i * 2), At(rect.X + rect.Width + 1, rect.Y + rect.Height + 1));
        }

        (int, int, int) At(float x, float y) => texels.AsSpan((int)(y * texture.Width + x) * 4) is [var r, var g, var b, ..] ? (r, g, b) : default;
    }

    [Theory]
    [InlineData("""{ "maxSize": 32 }""", "icons.atlas: its 13 sprites don't fit into 32 × 32 texels")]
    [InlineData("""{ "sprites": ["nothing"] }""", "icons.atlas: no image in its folder matches its sprites")]
    [InlineData("""{ "pading": 1 }""", "icons.atlas:1: AtlasSettings has no field 'pading'")]
    public void A_faulty_atlas_is_reported_once(string atlas, string message)
    {
        Write("ui/icons.atlas", atlas);
        // Splitting the message into lines makes the test fail if the same fault, or another one,
        // is reported on a second line.
        Assert.EndsWith(message, Assert.Single(Assert.Throws<PackException>(() => Pack()).Message.Split('\n')));
    }
}
