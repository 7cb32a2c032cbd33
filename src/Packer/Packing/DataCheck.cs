namespace Packer;

/// <summary>
/// Reads the scenes, prefabs, materials and data assets of finished bundles as the game will, and warns of classes, fields, files
/// and objects that don't exist, with their line numbers.
/// </summary>
/// <param name="game">The game's files.</param>
/// <param name="paths">The files of the finished bundles, by their names.</param>
internal sealed class DataCheck(GameFiles game, IReadOnlyDictionary<string, string> paths) : IDisposable
{
    private readonly Dictionary<string, Bundle> opened = [];
    private readonly Dictionary<StoredObject, EngineObject?> made = [];
    private readonly HashSet<StoredObject> reading = [];
    private readonly HashSet<SourceFile> shaders = [];

    /// <summary>What is asked for each bundle that is checked in this run.</summary>
    private readonly Dictionary<string, BundleInputs> checking = [];

    /// <summary>Checks the bundles that have changed, and those whose check depends on something else that has.</summary>
    /// <param name="entries">All bundles; they get the results.</param>
    /// <param name="changed">The bundles that were made in this run.</param>
    public void Run(IDictionary<string, PackState.Entry> entries, IReadOnlyCollection<string> changed)
    {
        var contents = new CheckedContent(this);
        var rivals = game.Bundles.AsParallel().ToDictionary(static name => name, name => entries[name].Making.HashRivals());
        foreach (var name in game.Bundles)
        {
            var entry = entries[name];
            if (changed.Contains(name) || entry.CheckedContent != contents.HashOf(Open(name)) + rivals[name])
                checking[name] = new BundleInputs(name, game, entry.Making);
        }
        foreach (var file in checking.Keys.SelectMany(game.FilesOf))
        {
            foreach (var stored in Find(file).Objects)
            {
                if (stored.Kind.Name == "scene")
                    Read(file, stored, ReadScene);
                else if (stored.Kind.Name == "data")
                    Validate(file, stored);
                else
                    Make(file, stored);
            }
        }
        foreach (var (name, inputs) in checking)
            entries[name] = entries[name] with { Checking = inputs, CheckedContent = contents.HashOf(Open(name)) + inputs.HashRivals() };
    }

    public void Dispose()
    {
        foreach (var bundle in opened.Values)
            bundle.Close(destroyObjects: true);
    }

    /// <summary>A file as it was packed.</summary>
    public StoredAsset Find(SourceFile file) => Open(file.Bundle).FindFullName(file.AssetName)!;

    /// <summary>The packed file that a link in a bundle stands for.</summary>
    public StoredAsset Find(string link) => Find(game.Get(link));

    /// <summary>Loads and caches a prefab or material, since other files depend on its content; null for other objects.</summary>
    public EngineObject? Make(SourceFile file, StoredObject stored)
    {
        if (made.TryGetValue(stored, out var known))
            return known;
        made[stored] = null;
        reading.Add(stored);
        EngineObject? asset = stored.Kind.Name switch
        {
            "template" => Read(file, stored, ReadPrefab),
            "material" => Read(file, stored, ReadMaterial),
            _ => null,
        };
        reading.Remove(stored);
        return made[stored] = asset;
    }

    /// <summary>Makes a prefab known before its fields are read, as they may refer to it.</summary>
    public void Publish(StoredObject stored, EngineObject asset)
    {
        if (reading.Contains(stored))
            made[stored] = asset;
    }

    /// <summary>Whether a prefab or material is just being read that can't be referred to yet.</summary>
    public bool IsIncomplete(StoredObject stored) => reading.Contains(stored) && ReferenceEquals(made[stored], null);

    /// <summary>The shader of the game that a file means by its name, else a built-in one.</summary>
    public Shader? FindShader(string name, SourceFile from)
    {
        if (InputsOf(from).FindShader(name, from) is not { } file)
            return Shader.Find(name);
        // What it includes may declare keywords.
        foreach (var include in shaders.Add(file) ? Find(file).Objects[0].LinkNames : [])
            ShaderIncludes.Add(Path.GetFileName(include), TextAsset.Read(Find(include).Objects[0].ReadContent()));
        return game.Load(file);
    }

    /// <summary>Where the questions and warnings about a file are recorded. Nobody keeps those of bundles that needn't be checked.</summary>
    public BundleInputs InputsOf(SourceFile file) => checking.TryGetValue(file.Bundle, out var inputs) ? inputs : new BundleInputs(file.Bundle, game);

    private Bundle Open(string name) => opened.TryGetValue(name, out var bundle) ? bundle : opened[name] = Bundle.Open(paths[name], isListed: false).OrNull()
        ?? throw new PackException($"The bundle '{name}' was packed, but can't be opened");

    private static List<GameObject> ReadScene(byte[] data, CheckedSource source)
    {
        new HierarchyCheck(data, source).Run();
        return HierarchyReader.ReadScene(data, source);
    }

    private static GameObject ReadPrefab(byte[] data, CheckedSource source)
    {
        new HierarchyCheck(data, source).Run();
        return HierarchyReader.ReadPrefab(data, source);
    }

    private static Material ReadMaterial(byte[] data, CheckedSource source)
    {
        var material = new MaterialReader(data, source).Read();
        new MaterialCheck(data, material, source).Run();
        return material;
    }

    private void Validate(SourceFile file, StoredObject stored)
    {
        if (Read(file, stored, static (data, source) => new DataAssetReader(data, source).Read()) is IValidatedAsset asset)
            asset.Validate(problem => InputsOf(file).Warn(file, LineOf(problem, file), problem));
    }

    /// <summary>The line of what a problem names last, in quotes; null if it names nothing of the file.</summary>
    private static int? LineOf(string problem, SourceFile file) =>
        problem.Split('\'') is [.., var name, _] && DataImporter.TextOf(file)?.LineOf(name) is > 1 and var line ? line : null;

    private T? Read<T>(SourceFile file, StoredObject stored, Func<byte[], CheckedSource, T> read) where T : class
    {
        try
        {
            return read(stored.ReadContent(), new CheckedSource(file, stored, this));
        }
        catch (Exception e)
        {
            // Besides bad data this may be a class that can't be made outside the game.
            InputsOf(file).Warn(file, null, e.Message);
            return null;
        }
    }
}
