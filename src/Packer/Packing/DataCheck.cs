namespace Packer;

/// <summary>
/// Reads scenes, prefabs, materials and data assets as the game will, and warns of classes, fields, files and objects that don't
/// exist, with their line numbers.
/// </summary>
internal sealed class DataCheck(GameFiles game)
{
    private readonly Dictionary<SourceFile, EngineObject?> made = [];
    private readonly Dictionary<SourceFile, IReadOnlyList<ImportedObject>> imported = [];

    public void Run(IEnumerable<SourceFile> files)
    {
        foreach (var shader in game.Shaders.Values)
            Shader.Create(File.ReadAllText(shader.FullPath), shader.FullPath);
        foreach (var file in files)
        {
            if (file.Extension == ".scene")
                Read(file, HierarchyReader.ReadScene);
            else if (file.Extension is ".asset" or ".shadervariants")
                Validate(file);
            else
                Make(file);
        }
    }

    /// <summary>Loads and caches a prefab or material, since other files depend on its content; null for other files.</summary>
    public EngineObject? Make(SourceFile file)
    {
        if (made.TryGetValue(file, out var known))
            return known;
        made[file] = null; // for files that refer to themselves
        return made[file] = file.Extension switch
        {
            ".prefab" => Read(file, HierarchyReader.ReadPrefab),
            ".mat" => Read(file, static (data, source) => new MaterialReader(data, source).Read()),
            ".glb" or ".gltf" => Read(file, null, ObjectsOf(file)[0].Content, HierarchyReader.ReadPrefab),
            _ => null,
        };
    }

    /// <summary>The objects that a file is packed as.</summary>
    public IReadOnlyList<ImportedObject> ObjectsOf(SourceFile file) =>
        imported.TryGetValue(file, out var objects) ? objects : imported[file] = game.Baked.GetValueOrDefault(file) ?? Importers.For(file).Import(file, game);

    private void Validate(SourceFile file)
    {
        if (Read(file, static (data, source) => new DataAssetReader(data, source).Read()) is IValidatedAsset asset)
            asset.Validate(problem => game.Warn(file, null, problem));
    }

    private T? Read<T>(SourceFile file, Func<byte[], AssetSource, T> read) where T : class
    {
        var text = DataImporter.Parse(file);
        return Read(file, text, text.Data, read);
    }

    private T? Read<T>(SourceFile file, DataText? text, byte[] data, Func<byte[], AssetSource, T> read) where T : class
    {
        try
        {
            return read(data, new CheckedSource(file, text, game, this));
        }
        catch (Exception e)
        {
            // Besides bad data this may be a class that can't be made outside the game.
            game.Warn(file, null, e.Message);
            return null;
        }
    }
}
