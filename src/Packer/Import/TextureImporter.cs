using System.Runtime.InteropServices;

namespace Packer;

/// <summary>Images, with the settings that <see cref="TextureSettingsFile"/> has for them.</summary>
public sealed class TextureImporter : Importer
{
    /// <summary>The most texels along each side that every GPU takes.</summary>
    internal const int MaxSize = 16384;

    /// <summary>Where PNG files have their bits per channel.</summary>
    private const int PngBitDepth = 24;

    public override IReadOnlyList<string> Kinds { get; } = ["texture", "cubemap", "texture3d", "sprite"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var settings = TextureSettingsFile.Read(file, inputs);
        if (AtlasLayout.FindAtlasOf(file, inputs) is { } atlas)
            return [MakeSprite(file, settings, atlas, AtlasLayout.Of(atlas, inputs).Rects[file])];
        var content = file.Read();
        var (texture, width, height) = Pack(file.Title, content, settings) ?? throw Unreadable(file);
        if (settings.Readable && content is [0x89, ..] && content[PngBitDepth] == 16)
            inputs.Warn(file, null, "its 16 bits a channel become 8; a terrain's heights have their lower 8 in green");
        if (Math.Max(width, height) > MaxSize && texture.Kind == "texture")
            throw new PackException($"{file.FullPath}: its {width} × {height} texels are more than the {MaxSize} that a texture can have along each side");
        if (settings.Slices > 0 && height % settings.Slices != 0)
            throw new PackException($"{file.FullPath}: a height of {height} can't be cut into {settings.Slices} slices");
        return settings.Sprite ? [texture, MakeSprite(file, settings, file, new Rect(0f, 0f, width, height))] : [texture];
    }

    /// <summary>The texels that the game will be able to read; null if its settings don't keep them.</summary>
    internal ImageData? ReadTexels(SourceFile file, BundleInputs inputs)
    {
        inputs.DependOn(file.FullPath);
        return TextureSettingsFile.Read(file, inputs) is { Readable: true } settings ? Decode(file, settings.Sprite) : null;
    }

    internal static ImageData Decode(SourceFile file, bool isPicture) => ImageFile.Decode(file.Read(), isPicture) ?? throw Unreadable(file);

    private static ImportedObject MakeSprite(SourceFile file, TextureSettings settings, SourceFile texture, Rect rect)
    {
        if (!Sprite.IsValidScale(settings.PixelsPerUnit))
            throw new PackException($"{file.FullPath}: pixelsPerUnit has to be a positive number");
        var sprite = new StoredSprite
        {
            Texture = texture.AssetName,
            Rect = rect,
            Border = settings.Border,
            Pivot = settings.Pivot,
            PixelsPerUnit = settings.PixelsPerUnit,
        };
        return new ImportedObject("sprite", file.Title, SavedData.Write(sprite), [texture.AssetName]);
    }

    private static PackException Unreadable(SourceFile file) => new($"{file.FullPath}: the image can't be read, or unpacks to more than {UnpackLimit.Megabytes} MB");

    /// <summary>Stores an image file as texels or, if it is a JPEG file, as it is. Null if it can't be read.</summary>
    internal static (ImportedObject Texture, int Width, int Height)? Pack(string name, byte[] file, TextureSettings settings)
    {
        if (file is [0xff, 0xd8, ..])
            return ImageFile.Check(file, settings.Sprite) is var (width, height) ? (Pack(name, settings, 0, 0, file), width, height) : null;
        if (ImageFile.Decode(file, settings.Sprite) is not { } image)
            return null;
        // Others may be used without their alpha, such as emission maps, where black means nothing.
        if (settings is { Sprite: true, Linear: false, Readable: false })
            SpreadColors(image);
        return (Pack(name, settings, image.Width, image.Height, image.Rgba), image.Width, image.Height);
    }

    /// <summary>
    /// Gives transparent texels the colour of the nearest visible one, unless somebody has painted them. Filters and mip levels mix
    /// them in, so the black or white that editors leave there would outline sprites.
    /// </summary>
    internal static void SpreadColors(ImageData image)
    {
        var texels = MemoryMarshal.Cast<byte, Color32>(image.Rgba.AsSpan());
        var distances = new ushort[texels.Length];
        Color32? hidden = null;
        for (var i = 0; i < texels.Length; i++)
        {
            if (texels[i].A > 0)
                continue;
            if ((hidden ??= texels[i]) != texels[i])
                return;
            distances[i] = ushort.MaxValue;
        }

        // A distance transform: one pass from the first texel to the last, and one back.
        for (var step = 1; hidden is not null && step >= -1; step -= 2)
        {
            for (var i = step > 0 ? 0 : texels.Length - 1; i >= 0 && i < texels.Length; i += step)
            {
                var isFirstInRow = i % image.Width == (step > 0 ? 0 : image.Width - 1);
                foreach (var known in (ReadOnlySpan<int>)[isFirstInRow ? i : i - step, i - step * image.Width])
                {
                    if (known >= 0 && known < texels.Length && distances[known] + 1 < distances[i])
                        (texels[i], distances[i]) = (texels[known] with { A = 0 }, (ushort)(distances[known] + 1));
                }
            }
        }
    }

    /// <inheritdoc cref="TextureAssetKind.Pack"/>
    internal static ImportedObject Pack(string name, TextureSettings settings, int width, int height, byte[] pixels) => new(
        settings.Cube ? "cubemap" : settings.Slices > 0 ? "texture3d" : "texture", name, TextureAssetKind.Pack(settings, width, height, pixels), [], IsPacked: width == 0);
}
