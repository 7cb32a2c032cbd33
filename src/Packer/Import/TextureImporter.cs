using System.IO.Enumeration;

namespace Packer;

/// <summary>
/// Images. The file "textures.json" beside them holds settings for names or patterns: { "*-normal.*": { "linear": true } }.
/// Later entries change what earlier ones say.
/// </summary>
public sealed class TextureImporter : Importer
{
    public const string SettingsFile = "textures.json";

    public override IReadOnlyList<string> Kinds { get; } = ["texture", "cubemap", "sprite"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game)
    {
        var settings = ReadSettings(file);
        List<ImportedObject> objects =
        [
            Import(file.Title, file.Read(), file.Extension != ".png", settings) ?? throw new PackException($"{file.FullPath}: the image can't be read"),
        ];
        if (settings.Sprite)
            objects.Add(new ImportedObject("sprite", file.Title, SavedData.Write(settings), [file.AssetName]));
        return objects;
    }

    /// <summary>The texture of an image file's bytes; null if they can't be decoded.</summary>
    internal static ImportedObject? Import(string name, byte[] content, bool isJpeg, TextureSettings settings)
    {
        if (ImageFile.Decode(content) is not { } image)
            return null;
        var texture = isJpeg ? TextureAssetKind.Pack(settings, 0, 0, content) : TextureAssetKind.Pack(settings, image.Width, image.Height, image.Rgba);
        return new ImportedObject(settings.Cube ? "cubemap" : "texture", name, texture, [], IsPacked: isJpeg);
    }

    private TextureSettings ReadSettings(SourceFile file)
    {
        var settings = new TextureSettings();
        var path = Path.Join(Path.GetDirectoryName(file.FullPath), SettingsFile);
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

    private sealed class SettingsContext(string path, DataText text, DataReader reader) : LoadContext
    {
        public override EngineObject? Follow(string link, Type type) => null;

        protected override void OnProblem(int offset, string problem) =>
            throw new PackException($"{path}:{text.LineAt(offset - reader.Start)}: {problem}");
    }
}
