/*
 * Unpacks the stacked image while decoding, and checks there that it divides into whole slices.
 * The creation step relies on that check when it computes the height of a slice, then fills the
 * texture.
 */
namespace Engine;

/// <summary>Volume textures: stored as a texture whose slices are stacked from the bottom up.</summary>
internal sealed class Texture3DAssetKind() : AssetKind<Texture3DAssetKind.Decoded, Texture3D>("texture3d")
{
    public sealed record Decoded(TextureSettings Settings, ImageData Image);

    protected override Decoded Read(byte[] content, AssetSource source)
    {
        var (settings, image) = TextureAssetKind.Unpack(content);
        // The test for less than 1 comes first, as the remainder would throw for zero slices. A
        // height of 256 with 4 slices gives slices 64 high; with 3 it is refused.
        if (settings.Slices < 1 || image.Height % settings.Slices != 0)
            throw new InvalidDataException($"a height of {image.Height} can't be cut into {settings.Slices} slices");
        return new Decoded(settings, image);
    }

    protected override Texture3D Make(Decoded decoded, AssetSource source)
    {
        var (settings, image) = decoded;
        var mipCount = settings.MipMaps ? int.MaxValue : 1;
        var texture = new Texture3D(image.Width, image.Height / settings.Slices, settings.Slices, TextureFormat.RGBA32, mipCount, settings.Linear)
        {
            FilterMode = settings.Filter,
            WrapMode = settings.Wrap,
        };
        texture.SetData<byte>(image.Rgba);
        // Comes after SetData, since the smaller levels are computed from the texels set there.
        texture.GenerateMips();
        return texture;
    }
}
