using System.Numerics;

namespace Engine.Tests;

public sealed class ImageTests : UiTest
{
    /// <summary>The two upper quarters of an image, then the two lower ones; a dot is what isn't filled.</summary>
    [Theory]
    [InlineData(FillMethod.Horizontal, 0, true, 0.5f, "B. R.")]
    [InlineData(FillMethod.Horizontal, 1, true, 0.5f, ".W .G")]
    [InlineData(FillMethod.Vertical, 0, true, 0.5f, ".. RG")]
    [InlineData(FillMethod.Vertical, 1, true, 0.5f, "BW ..")]
    [InlineData(FillMethod.Radial90, 0, true, 0.5f, "BW R.")]
    [InlineData(FillMethod.Radial90, 0, false, 0.5f, ".. .G")]
    [InlineData(FillMethod.Radial180, 0, true, 0.5f, "B. R.")]
    [InlineData(FillMethod.Radial180, 1, true, 0.5f, "BW ..")]
    [InlineData(FillMethod.Radial180, 2, true, 0.5f, ".W .G")]
    [InlineData(FillMethod.Radial180, 3, true, 0.5f, ".. RG")]
    [InlineData(FillMethod.Radial360, 0, true, 0.25f, ".. R.")]
    [InlineData(FillMethod.Radial360, 0, false, 0.25f, ".. .G")]
    [InlineData(FillMethod.Radial360, 2, true, 0.75f, ".W RG")]
    public void A_filled_image_shows_the_part_of_its_sprite(FillMethod method, int origin, bool isClockwise, float amount, string seen)
    {
        var image = Show(new Sprite(Point(2, 2, "RGBW"), new Rect(0, 0, 2, 2)), width: 40, ImageType.Filled);
        (image.FillMethod, image.FillOrigin, image.FillClockwise, image.FillAmount) = (method, origin, isClockwise, amount);
        Draw(Color.Black);
        // Beside the diagonal, where a corner's first half ends.
        Assert.Equal(seen, $"{At(8, 32)}{At(28, 32)} {At(8, 12)}{At(28, 12)}");
    }

    [Theory]
    [InlineData(ImageType.Simple, 60, "RRGGBB")]
    [InlineData(ImageType.Sliced, 60, "RGGGGB")]
    [InlineData(ImageType.Tiled, 70, "RGGGGGB")]
    public void A_bordered_image_keeps_the_size_of_its_ends(ImageType type, int width, string seen)
    {
        Show(new Sprite(Point(3, 1, "RGB"), new Rect(0, 0, 3, 1), border: new Vector4(1, 0, 1, 0), pixelsPerUnit: 10f), width, type);
        Assert.Equal(seen, Row(seen.Length));
    }

    [Fact]
    public void The_last_tile_is_cut_off_and_a_kept_aspect_leaves_the_image_at_its_pivot()
    {
        var image = Show(new Sprite(Point(3, 1, "RGB"), new Rect(0, 0, 3, 1), pixelsPerUnit: 10f), width: 50, ImageType.Tiled);
        Assert.Equal("RGBRG.", Row(6));
        (image.Type, image.PreserveAspect) = (ImageType.Simple, true);
        (image.RectTransform.Pivot, image.RectTransform.SizeDelta) = (new Vector2(1f, 0f), new Vector2(50, 10));
        image.RectTransform.AnchoredPosition = new Vector2(50, 0);
        Assert.Equal("..RGB.", Row(6));
    }

    [Fact]
    public void An_image_whose_texture_is_destroyed_shows_nothing_until_it_gets_another()
    {
        var (texture, other) = (Point(1, 1, "R"), Point(1, 1, "G"));
        var image = Show(new Sprite(texture, new Rect(0, 0, 1, 1)), width: 10, ImageType.Simple);
        var (raw, replaced) = (Add<RawImage>(10, 0, 10, 40), Add<Image>(20, 0, 10, 40));
        (raw.Texture, replaced.OverrideSprite) = (texture, image.Sprite);
        Add<Image>(30, 0, 10, 40);
        Assert.Equal("RRRW", Row(4));
        EngineObject.DestroyNow(texture);
        Assert.Equal("...W", Row(4));
        EngineObject.DestroyNow(image.Sprite);
        Root.GameObject.SetActive(false);
        Root.GameObject.SetActive(true);
        Assert.Equal("...W", Row(4));
        (image.Sprite, raw.Texture, replaced.OverrideSprite) = (new Sprite(other, new Rect(0, 0, 1, 1)), other, null);
        Assert.Equal("GGWW", Row(4));
    }

    private Image Show(Sprite sprite, float width, ImageType type)
    {
        var image = Add<Image>(0, 0, width, 40);
        (image.Sprite, image.Type) = (sprite, type);
        return image;
    }

    /// <summary>What is in the middle of each ten pixels along the lower edge.</summary>
    private string Row(int count)
    {
        Draw(Color.Black);
        return string.Concat(Enumerable.Range(0, count).Select(i => At(10 * i + 5, 5)));
    }

    private char At(int x, int y) => Pixel(x, y) switch
    {
        (255, 0, 0, _) => 'R',
        (0, 255, 0, _) => 'G',
        (0, 0, 255, _) => 'B',
        (255, 255, 255, _) => 'W',
        (0, 0, 0, _) => '.',
        _ => '?',
    };

    private static Texture2D Point(int width, int height, string texels) => new(new ImageData(width, height, [.. texels.SelectMany(static texel => texel switch
    {
        'R' => (byte[])[255, 0, 0, 255],
        'G' => [0, 255, 0, 255],
        'B' => [0, 0, 255, 255],
        _ => [255, 255, 255, 255],
    })]), mipMaps: false)
    {
        FilterMode = FilterMode.Point,
    };
}
