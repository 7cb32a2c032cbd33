/*
 * Checks the reuse of temporary render textures, the loading of broken images, and mip maps. The
 * mip tests blit a texture into a smaller target, so that the ratio of the sizes decides which
 * level is sampled, and read the colour at the centre.
 */
using System.Buffers.Binary;
using System.IO.Hashing;

namespace Engine.Tests;

public sealed class TextureTests : GraphicsTest
{
    [Fact]
    public void A_temporary_texture_comes_back_with_its_first_settings_and_to_one_user_only()
    {
        var first = RenderTexture.GetTemporary(33, 17);
        first.FilterMode = FilterMode.Point;
        RenderTexture.ReleaseTemporary(first);
        // The second release must not enter the texture twice, or the two requests below would
        // both get it.
        RenderTexture.ReleaseTemporary(first);
        var (second, third) = (RenderTexture.GetTemporary(33, 17), RenderTexture.GetTemporary(33, 17));
        Assert.Same(first, second);
        Assert.NotSame(second, third);
        Assert.Equal(FilterMode.Bilinear, second.FilterMode);
        RenderTexture.ReleaseTemporary(second);
        RenderTexture.ReleaseTemporary(third);
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("cut short")]
    [InlineData("too wide for the GPU")]
    [InlineData("more than fits in memory")]
    public void An_image_that_cannot_be_loaded_leaves_the_texture_unchanged(string what)
    {
        var width = what == "too wide for the GPU" ? 100_000 : 40;
        var file = ImageFile.EncodePng(new ImageData(width, 10, new byte[width * 10 * 4]));
        switch (what)
        {
            case "empty": file = []; break;
            // The PNG signature and header chunk take 33 bytes, so the size can still be read and
            // only the image data is cut off.
            case "cut short": file = file[..60]; break;
            case "more than fits in memory":
                // Patch the size in the IHDR chunk and recompute its CRC.
                BinaryPrimitives.WriteInt32BigEndian(file.AsSpan(16), 60_000);
                BinaryPrimitives.WriteInt32BigEndian(file.AsSpan(20), 60_000);
                BinaryPrimitives.WriteUInt32BigEndian(file.AsSpan(29), Crc32.HashToUInt32(file.AsSpan(12, 17)));
                break;
        }
        var texture = new Texture2D(4, 4);
        Assert.False(texture.LoadImage(file));
        Assert.Equal((4, 4), (texture.Width, texture.Height));
    }

    /// <summary>
    /// Averages a black and a white pixel. Light averaged as sRGB gives 0.5, stored as 188; bytes
    /// that are already linear average to 128.
    /// </summary>
    [Theory]
    [InlineData(false, 188)]
    [InlineData(true, 128)]
    public void A_distant_image_is_as_bright_as_a_near_one(bool linear, byte mean) =>
        Assert.Equal(mean, MipMaps.Generate(new ImageData(2, 1, [0, 0, 0, 255, 255, 255, 255, 255]), linear)[1].Rgba[0]);

    [Fact]
    public void Textures_stay_visible_under_a_mipmap_limit()
    {
        var texels = new byte[16 * 16 * 4];
        Array.Fill(texels, byte.MaxValue);
        var target = new RenderTexture(new RenderTextureDescriptor(8, 8));
        var commands = CommandBuffer.Get();
        // The limit is static, so it must be set before the texture is created and drawn, and
        // reset in the finally block for the tests that follow.
        Texture.MipmapLimit = 1;
        try
        {
            commands.Blit(new Texture2D(new ImageData(16, 16, texels)), target);
            commands.Execute();
        }
        finally
        {
            Texture.MipmapLimit = 0;
        }
        Near(new Color32(255, 255, 255, 255), At(target, 0.5f, 0.5f));
    }

    [Fact]
    public void Distant_textures_fade_from_one_mip_level_to_the_next()
    {
        // Only level 0 is black, so brightness shows how much of level 1 was mixed in.
        ImageData[] levels = [.. Enumerable.Range(0, 5).Select(static level => new ImageData(16 >> level, 16 >> level, Shade(16 >> level, level == 0 ? byte.MinValue : byte.MaxValue)))];
        var texture = new Texture2D(levels, linear: true, keepReadable: false) { FilterMode = FilterMode.Trilinear };
        // Targets run from 8 to 16 pixels. At 16 the blit samples level 0, at 8 level 1, and at 12
        // about level log2(16 / 12) = 0.42.
        var shades = Enumerable.Range(8, 9).Select(size =>
        {
            var target = new RenderTexture(new RenderTextureDescriptor(size, size));
            var commands = CommandBuffer.Get();
            commands.Blit(texture, target);
            commands.Execute();
            return (int)At(target, 0.5f, 0.5f).R;
        }).ToArray();
        // A hard switch between levels would give only two shades.
        Assert.True(shades.Distinct().Count() >= 4, string.Join(' ', shades));

        static byte[] Shade(int size, byte shade)
        {
            var texels = new byte[size * size * 4];
            Array.Fill(texels, shade);
            return texels;
        }
    }
}
