/*
 * Checks that texels survive uploads, copies, packing and release, and that shaders sample what
 * was stored. Solid makes a texture of one colour with a full mip chain, and Sample draws a single
 * float pixel that shows what textureLod returns at a given place and mip. Refused operations log
 * errors, which the tests count with TakeErrors.
 */
using static Engine.Tests.TestShaders;

namespace Engine.Tests;

public sealed class TextureCopyTests : GraphicsTest
{
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Green = new(0, 1, 0);

    [Fact]
    public void An_array_gets_every_mip_of_the_textures_that_fit()
    {
        // The first texture present sets the size and format. The one of size 8 and the half-float
        // one do not match and account for the two errors, while the others keep their list index
        // as slice: red in 1, green in 3.
        var array = Texture2DArray.From([null, Solid(4, Red), Solid(8, Red), Solid(4, Green), Solid(4, Red, TextureFormat.RGBAHalf)])!;

        Assert.Equal(2, TakeErrors().Length);
        Assert.Equal(Red, Sample("sampler2DArray", array, "0.5, 0.5, 1.0", mip: 0));
        Assert.Equal(Green, Sample("sampler2DArray", array, "0.5, 0.5, 3.0", mip: 2));
    }

    [Fact]
    public void A_volume_is_filtered_between_its_slices()
    {
        var volume = new Texture3D(1, 1, 2, TextureFormat.RGBAFloat);
        volume.SetPixels([Red, Green]);

        // The slice centres lie at 0.25 and 0.75, so 0.375 is a quarter of the way from red to
        // green.
        Assert.Equal(new Color(0.75f, 0.25f, 0), Sample("sampler3D", volume, "0.5, 0.5, 0.375", mip: 0));
        // Two slices from index 1 on would end beyond the volume's depth of 2.
        Assert.Throws<ArgumentException>(() => volume.SetPixels([Red, Green], firstSlice: 1));
    }

    [Theory]
    [InlineData(0, 1, 1, true)]
    [InlineData(1, 1, 1, true)]
    [InlineData(1, 2, 1, false)]
    [InlineData(0, -1, 1, false)]
    [InlineData(3, 0, 0, false)]
    public void A_region_is_copied_if_it_fits(int mip, int x, int y, bool fits)
    {
        var destination = Solid(4, Red);
        var commands = new CommandBuffer();
        // Mip 1 of the source is 4 by 4, so the region is its last texel. The destination has mips
        // of 4, 2 and 1 texels: x = 2 is outside mip 1, and mip 3 does not exist.
        commands.CopyTexture(new TextureCopy(Solid(8, Green), 0, 1, destination, 0, mip) { SourceRegion = (3, 3, 1, 1), DestinationOrigin = (x, y) });
        commands.Execute();

        Assert.Equal(fits ? 0 : 1, TakeErrors().Length);
        // Exactly one texel may change. For mip 1 and (1, 1) its index is 1 * 2 + 1 = 3.
        if (fits)
            Assert.Equal([y * (4 >> mip) + x], destination.ReadPixels(mip).Index().Where(texel => texel.Item == Green).Select(texel => texel.Index));
    }

    [Fact]
    public void Every_supported_format_stores_a_texel_as_the_gpu_reads_it()
    {
        // Alpha8 stores no red, which the loop compares.
        foreach (var format in Enum.GetValues<TextureFormat>().Where(TextureFormats.IsSupported).Except([TextureFormat.Alpha8]))
        {
            var texture = Solid(2, new Color(0.25f, 0.5f, 0.75f), format);
            Assert.Equal(0.25f, texture.GetPixel(1, 1).R, 0.02f);
            // Index 3 is texel (1, 1) of the 2 by 2 image, here read from the GPU and compared
            // with GetPixel.
            Near(Color32.From(texture.GetPixel(1, 1)), Color32.From(texture.ReadPixels()[3]));
        }
    }

    [Fact]
    public void The_mipmap_limit_reaches_textures_that_were_already_drawn()
    {
        var texture = Solid(2, Red);
        // Replaces only mip 1, so the colour tells which level was sampled.
        Graphics.CopyTexture(Solid(1, Green), 0, 0, texture, 0, 1);
        Assert.Equal(Red, Sample("sampler2D", texture, "0.5", mip: 0));

        Texture.MipmapLimit = 1;
        var limited = Sample("sampler2D", texture, "0.5", mip: 0);
        // Restores the limit before the assertions, so a failing one does not leave it set for
        // other tests.
        QualitySettings.Reset();

        Assert.Equal(Green, limited);
        Assert.Equal(Red, Sample("sampler2D", texture, "0.5", mip: 0));
    }

    [Theory]
    [InlineData(64, 16)]
    [InlineData(16, 8)]
    public void An_atlas_shows_each_texture_in_its_region(int maxSize, int widthOfLargest)
    {
        Color[] colors = [Red, Green, Color.White];
        var atlas = TexturePacker.Pack([Solid(8, Red), Solid(16, Green), Solid(8, Color.White)], maxSize, out var regions);

        // Regions are fractions of the atlas. With a limit of 16 the 16-pixel texture does not fit
        // beside the others and shrinks to 8.
        Assert.Equal(widthOfLargest, regions[1].Width * atlas.Width);
        var pixels = atlas.ReadPixels();
        foreach (var (index, region) in regions.Index())
        {
            var (x, y) = ((int)(region.X * atlas.Width), (int)(region.Y * atlas.Height));
            Assert.Equal(colors[index], pixels[y * atlas.Width + x]);
            // The number of texels of each colour must equal the region's area, which rules out
            // overlaps and colours outside their region.
            Assert.Equal(region.Width * atlas.Width * region.Height * atlas.Height, pixels.Count(pixel => pixel == colors[index]), 0.01f);
        }
    }

    [Fact]
    public void A_released_render_texture_reads_as_the_default_until_it_is_rendered_to_again()
    {
        var texture = Strip(1);
        Graphics.Blit(Solid(1, Red), texture);
        texture.Release();
        Assert.Equal(Color.White, Sample("sampler2D", texture, "0.5", mip: 0));

        Graphics.Blit(Solid(1, Green), texture);
        Assert.Equal(Green, Sample("sampler2D", texture, "0.5", mip: 0));
    }

    private static Texture2D Solid(int size, Color color, TextureFormat format = TextureFormat.RGBA32)
    {
        // Linear storage keeps the colours free of sRGB conversion, so they can be compared
        // exactly.
        var texture = new Texture2D(size, size, format, mipMaps: true, linear: true);
        texture.SetPixels(Enumerable.Repeat(color, size * size).ToArray());
        texture.Apply();
        return texture;
    }

    private static Color Sample(string sampler, Texture texture, string coordinates, int mip)
    {
        var vector = sampler == "sampler2D" ? "vec2" : "vec3";
        // The level is explicit because a vertex stage has no derivatives to choose one from. A
        // single coordinate such as 0.5 fills the whole vector.
        var material = Tinted($"uniform {sampler} _Sampled;", $"tint = textureLod(_Sampled, {vector}({coordinates}), {mip}.0);");
        material.SetTexture("_Sampled", texture);
        var target = Strip(1);
        var commands = Begin(target);
        commands.DrawMesh(FirstPixel(1), Matrix4.Identity, material);
        commands.Execute();
        return target.ReadPixels()[0];
    }
}
