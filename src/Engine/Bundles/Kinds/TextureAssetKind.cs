using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Textures: the length of the settings, the settings, and the image. It is stored as plain texels, which load as fast as they
/// inflate, or as the JPEG file that it came from, which would grow too much.
/// </summary>
internal sealed class TextureAssetKind() : AssetKind<TextureAssetKind.Decoded, Texture2D>("texture")
{
    private const int HeaderSize = 12;

    /// <param name="Settings">The image's settings.</param>
    /// <param name="Levels">The mip levels.</param>
    /// <param name="Same">A texture that has them already.</param>
    public sealed record Decoded(TextureSettings Settings, ImageData[] Levels, Texture2D? Same = null);

    /// <summary>Serializes a texture. A size of 0 × 0 says that an encoded image file follows.</summary>
    public static byte[] Pack(TextureSettings settings, int width, int height, ReadOnlySpan<byte> pixels)
    {
        var saved = SavedData.Write(settings);
        var content = new byte[HeaderSize + saved.Length + pixels.Length];
        BinaryPrimitives.WriteInt32LittleEndian(content, saved.Length);
        BinaryPrimitives.WriteInt32LittleEndian(content.AsSpan(4), width);
        BinaryPrimitives.WriteInt32LittleEndian(content.AsSpan(8), height);
        saved.CopyTo(content, HeaderSize);
        pixels.CopyTo(content.AsSpan(HeaderSize + saved.Length));
        return content;
    }

    /// <summary>Deserializes what <see cref="Pack"/> wrote.</summary>
    public static (TextureSettings Settings, ImageData Image) Unpack(byte[] content)
    {
        var length = content.Length >= HeaderSize ? BinaryPrimitives.ReadInt32LittleEndian(content) : -1;
        if (length < 0 || length > content.Length - HeaderSize)
            throw new InvalidDataException("its header is truncated or corrupt");
        var width = BinaryPrimitives.ReadInt32LittleEndian(content.AsSpan(4));
        var height = BinaryPrimitives.ReadInt32LittleEndian(content.AsSpan(8));
        var settings = SavedData.Read<TextureSettings>(content.AsSpan(HeaderSize, length).ToArray());
        var pixels = content.AsSpan(HeaderSize + length);
        if (width > 0 && (height <= 0 || pixels.Length % 4 != 0 || pixels.Length / 4 != (long)width * height))
            throw new InvalidDataException($"it doesn't hold the {width} × {height} texels that its header claims");
        var image = width > 0 ? new ImageData(width, height, pixels.ToArray()) : ImageFile.Decode(pixels, settings.Sprite);
        if (image is null)
            throw new InvalidDataException("the image can't be decoded");
        return (settings, image);
    }

    protected override Decoded Read(byte[] content, AssetSource source)
    {
        var (settings, image) = Unpack(content);
        return new Decoded(settings, settings.MipMaps ? MipMaps.Generate(image, settings.Linear) : [image]);
    }

    public override object? Reuse(EngineObject made) =>
        made is Texture2D { LoadedWith: { Readable: false } settings } texture ? new Decoded(settings, [], texture) : null;

    protected override Texture2D Make(Decoded decoded, AssetSource source)
    {
        var settings = decoded.Settings;
        var levels = decoded.Levels;
        // Scripts may change the texels, while others are made from the same levels.
        if (settings.Readable)
            levels = [levels[0] with { Rgba = [.. levels[0].Rgba] }, .. levels.AsSpan(1)];
        var texture = decoded.Same == null ? new Texture2D(levels, settings.Linear, settings.Readable) : new Texture2D(decoded.Same);
        (texture.FilterMode, texture.WrapMode, texture.Anisotropy) = (settings.Filter, settings.Wrap, settings.Anisotropy);
        texture.LoadedWith = settings;
        return texture;
    }
}
