using System.IO.Enumeration;

namespace Packer;

/// <summary>
/// Images. The file "textures.json" beside them holds settings for names or patterns: { "*-normal.*": { "linear": true } }.
/// Later entries change what earlier ones say.
/// </summary>
public sealed class TextureImporter : Importer
{
    public const string SettingsFile = "textures.json";

    public override IReadOnlyList<string> Kinds { get; } = ["texture", "cubemap", "texture3d", "sprite"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var settings = ReadSettings(file, inputs);
        if (AtlasLayout.FindAtlasOf(file, inputs) is { } atlas)
            return [MakeSprite(file, settings, atlas, AtlasLayout.Of(atlas, inputs).Rects[file])];
        var image = Decode(file);
        if (settings.Slices > 0 && image.Height % settings.Slices != 0)
            throw new PackException($"{file.FullPath}: a height of {image.Height} can't be cut into {settings.Slices} slices");
        List<ImportedObject> objects = [Pack(file.Title, image, file.Extension == ".png" ? null : file.Read(), settings)];
        if (settings.Sprite)
            objects.Add(MakeSprite(file, settings, file, new Rect(0f, 0f, image.Width, image.Height)));
        return objects;
    }

    internal static ImageData Decode(SourceFile file) =>
        ImageFile.Decode(file.Read()) ?? throw new PackException($"{file.FullPath}: the image can't be read");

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

    /// <summary>Stores an image as texels or, if it came from a JPEG file, as that file.</summary>
    internal static ImportedObject Pack(string name, ImageData image, byte[]? jpeg, TextureSettings settings)
    {
        var texture = jpeg is null ? TextureAssetKind.Pack(settings, image.Width, image.Height, image.Rgba) : TextureAssetKind.Pack(settings, 0, 0, jpeg);
        var kind = settings.Cube ? "cubemap" : settings.Slices > 0 ? "texture3d" : "texture";
        return new ImportedObject(kind, name, texture, [], IsPacked: jpeg is not null);
    }

    private TextureSettings ReadSettings(SourceFile file, BundleInputs inputs)
    {
        var settings = new TextureSettings();
        var path = Path.Join(Path.GetDirectoryName(file.FullPath), SettingsFile);
        inputs.DependOn(path);
        if (!File.Exists(path))
            return settings;
        var text = DataImporter.Parse(new SourceFile(SettingsFile, path, ""));
        var reader = new DataReader(text.Data);
        var problems = new SettingsContext(path, text, reader);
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
