namespace Packer;

/// <summary>
/// Reads scenes, templates, materials and data assets as the game will, and warns of classes, fields, files and objects that don't
/// exist, with the line in which they stand.
/// </summary>
internal sealed class DataCheck(GameFiles game)
{
    private readonly Dictionary<SourceFile, GameObject?> templates = [];

    public void Run(IEnumerable<SourceFile> files)
    {
        foreach (var shader in game.Shaders.Values)
            Shader.Create(File.ReadAllText(shader.FullPath), shader.FullPath);
        foreach (var file in files)
        {
            switch (file.Extension)
            {
                case ".prefab":
                    TemplateOf(file);
                    break;
                case ".scene":
                    Read(file, TreeReader.ReadScene);
                    break;
                case ".asset":
                    Read(file, static (data, source) => new DataAssetReader(data, source).Read());
                    break;
                case ".mat":
                    Read(file, static (data, source) => new MaterialReader(data, source).Read());
                    break;
            }
        }
    }

    /// <summary>The template that a file makes; other files may refer to objects in it.</summary>
    internal GameObject? TemplateOf(SourceFile file)
    {
        if (templates.TryGetValue(file, out var known))
            return known;
        templates[file] = null;
        if (file.Extension == ".prefab")
            return templates[file] = Read(file, TreeReader.ReadTemplate);
        var model = Importers.For(file).Import(file, game)[0];
        return templates[file] = TreeReader.ReadTemplate(model.Content, new CheckedSource(file, null, game, this));
    }

    private T? Read<T>(SourceFile file, Func<byte[], AssetSource, T> read) where T : class
    {
        var text = DataImporter.Parse(file);
        try
        {
            return read(text.Data, new CheckedSource(file, text, game, this));
        }
        catch (InvalidDataException e)
        {
            game.Warn(file, null, e.Message);
        }
        return null;
    }
}
