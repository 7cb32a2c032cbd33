namespace Engine;

/// <summary>Cubemaps: stored as the panorama that they are made from, in the form of a texture.</summary>
internal sealed class CubemapAssetKind() : AssetKind<CubemapAssetKind.Decoded, Cubemap>("cubemap")
{
    private const int MaxAspectRatio = 8;

    public sealed record Decoded(TextureSettings Settings, ImageData[][] Sides);

    protected override Decoded Read(byte[] content, AssetSource source)
    {
        var (settings, panorama) = TextureAssetKind.Unpack(content);
        // The faces are sized by the width alone, so a thin strip would expand without bound.
        if (panorama.Width > (long)panorama.Height * MaxAspectRatio)
            throw new InvalidDataException($"a panorama can't be more than {MaxAspectRatio} times as wide as it is high");
        return new Decoded(settings, Panorama.ToCubeFaces(panorama, settings.Linear));
    }

    protected override Cubemap Make(Decoded decoded, AssetSource source) =>
        new(decoded.Sides, decoded.Settings.Linear) { FilterMode = decoded.Settings.Filter };
}
