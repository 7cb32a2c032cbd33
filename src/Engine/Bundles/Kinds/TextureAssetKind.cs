using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Textures: the length of the settings, the settings, and the picture. It is stored as plain texels, which load as fast as they
/// inflate, or as the JPEG file that it came from, which would grow too much.
/// </summary>
internal sealed class TextureAssetKind() : AssetKind<TextureAssetKind.Decoded, Texture2D>("texture")
{
    private const int HeadSize = 12;

    public sealed record Decoded(TextureSettings Settings, ImageData[] Levels);

    /// <summary>The stored form. A size of 0 × 0 says that a picture file follows.</summary>
    public static byte[] Pack(TextureSettings settings, int width, int height, ReadOnlySpan<byte> picture)
    {
        var saved = SavedData.Write(settings);
        var content = new byte[HeadSize + saved.Length + picture.Length];
        BinaryPrimitives.WriteInt32LittleEndian(content, saved.Length);
        BinaryPrimitives.WriteInt32LittleEndian(content.AsSpan(4), width);
        BinaryPrimitives.WriteInt32LittleEndian(content.AsSpan(8), height);
        saved.CopyTo(content, HeadSize);
        picture.CopyTo(content.AsSpan(HeadSize + saved.Length));
        return content;
    }

    /// <summary>Takes apart what <see cref="Pack"/> put together.</summary>
    public static (TextureSettings Settings, ImageData Picture) Unpack(byte[] content)
    {
        var length = BinaryPrimitives.ReadInt32LittleEndian(content);
        var width = BinaryPrimitives.ReadInt32LittleEndian(content.AsSpan(4));
        var height = BinaryPrimitives.ReadInt32LittleEndian(content.AsSpan(8));
        var settings = SavedData.Read<TextureSettings>(content.AsSpan(HeadSize, length).ToArray());
        var picture = content.AsSpan(HeadSize + length);
        var image = width > 0 ? new ImageData(width, height, picture.ToArray()) : ImageFile.Decode(picture);
        if (image is null)
            throw new InvalidDataException("the picture can't be read");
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
