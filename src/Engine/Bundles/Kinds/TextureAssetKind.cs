using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Textures: the length of the settings, the settings, and the image. It is stored as plain texels, which load as fast as they
/// inflate, or as the JPEG file that it came from, which would grow too much.
/// </summary>
internal sealed class TextureAssetKind() : AssetKind<TextureAssetKind.Decoded, Texture2D>("texture")
{
    private const int HeaderSize = 12;

    public sealed record Decoded(TextureSettings Settings, ImageData[] Levels);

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
        var image = width > 0 ? new ImageData(width, height, pixels.ToArray()) : ImageFile.Decode(pixels);
        if (image is null)
            throw new InvalidDataException("the image can't be decoded");
        return (settings, image);
    }

    protected override Decoded Read(byte[] content, AssetSource source)
    {
        var (settings, image) = Unpack(content);
        return new Decoded(settings, settings.MipMaps ? MipMaps.Generate(image, settings.Linear) : [image]);
    }

    protected override Texture2D Make(Decoded decoded, AssetSource source)
    {
        var settings = decoded.Settings;
        return new Texture2D(decoded.Levels, settings.Linear, settings.Readable)
        {
            FilterMode = settings.Filter,
            WrapMode = settings.Wrap,
            Anisotropy = settings.Anisotropy,
        };
    }
}
