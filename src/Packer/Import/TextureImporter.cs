using System.IO.Enumeration;

namespace Packer;

/// <summary>
/// Images. The file "textures.json" beside them holds settings for names or patterns: { "*-normal.*": { "linear": true } }.
/// Later entries change what earlier ones say.
/// </summary>
public sealed class TextureImporter : Importer
{
    public const string SettingsFile = "textures.json";

    /// <summary>The most texels along each side that every GPU takes.</summary>
    internal const int MaxSize = 16384;

    public override IReadOnlyList<string> Kinds { get; } = ["texture", "cubemap", "texture3d", "sprite"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var settings = ReadSettings(file, inputs);
        if (AtlasLayout.FindAtlasOf(file, inputs) is { } atlas)
            return [MakeSprite(file, settings, atlas, AtlasLayout.Of(atlas, inputs).Rects[file])];
        var (texture, width, height) = Pack(file.Title, file.Read(), settings) ?? throw Unreadable(file);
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
        return ReadSettings(file, inputs).Readable ? Decode(file) : null;
    }

    internal static ImageData Decode(SourceFile file) => ImageFile.Decode(file.Read()) ?? throw Unreadable(file);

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
            return ImageFile.Check(file) is var (width, height) ? (Pack(name, settings, 0, 0, file), width, height) : null;
        return ImageFile.Decode(file) is var (columns, rows, texels) ? (Pack(name, settings, columns, rows, texels), columns, rows) : null;
    }

    /// <inheritdoc cref="TextureAssetKind.Pack"/>
    internal static ImportedObject Pack(string name, TextureSettings settings, int width, int height, byte[] pixels) => new(
        settings.Cube ? "cubemap" : settings.Slices > 0 ? "texture3d" : "texture", name, TextureAssetKind.Pack(settings, width, height, pixels), [], IsPacked: width == 0);

    internal static TextureSettings ReadSettings(SourceFile file, BundleInputs inputs)
    {
        var settings = new TextureSettings();
        var path = Path.Join(Path.GetDirectoryName(file.FullPath), SettingsFile);
        inputs.DependOn(path);
        if (!File.Exists(path))
            return settings;
        var problems = SettingsContext.Open(new SourceFile(SettingsFile, path, ""), out var reader);
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            if (FileSystemName.MatchesSimpleExpression(reader.Name(), Path.GetFileName(file.Name)))
                SavedType.Of(typeof(TextureSettings)).Read(reader, settings, problems);
            else
                reader.Skip();
        }
        return settings;
    }
}
