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
                    Read(file, stored, HierarchyReader.ReadScene);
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
        made[stored] = null; // for files that refer to themselves
        return made[stored] = stored.Kind.Name switch
        {
            "template" => Read(file, stored, HierarchyReader.ReadPrefab),
            "material" => Read(file, stored, static (data, source) => new MaterialReader(data, source).Read()),
            _ => null,
        };
    }

    /// <summary>The shader of the game that a file means by its name, else a built-in one.</summary>
    public Shader? FindShader(string name, SourceFile from) => InputsOf(from).FindShader(name, from) is { } file ? game.Load(file) : Shader.Find(name);

    /// <summary>Where the questions and warnings about a file are recorded. Nobody keeps those of bundles that needn't be checked.</summary>
    public BundleInputs InputsOf(SourceFile file) => checking.TryGetValue(file.Bundle, out var inputs) ? inputs : new BundleInputs(file.Bundle, game);

    private Bundle Open(string name) => opened.TryGetValue(name, out var bundle) ? bundle : opened[name] = Bundle.Open(paths[name], isListed: false).OrNull()
        ?? throw new PackException($"The bundle '{name}' was packed, but can't be opened");

    private void Validate(SourceFile file, StoredObject stored)
    {
        if (Read(file, stored, static (data, source) => new DataAssetReader(data, source).Read()) is IValidatedAsset asset)
            asset.Validate(problem => InputsOf(file).Warn(file, LineOf(problem, file), problem));
    }

    /// <summary>The line of what a problem names last, in quotes; null if it names nothing of the file.</summary>
    private static int? LineOf(string problem, SourceFile file) =>
        problem.Split('\'') is [.., var name, _] && DataImporter.TextOf(file)?.LineOf(name) is > 1 and var line ? line : null;

    private T? Read<T>(SourceFile file, StoredObject stored, Func<byte[], AssetSource, T> read) where T : class
    {
        try
        {
            return read(stored.ReadContent(), new CheckedSource(file, this));
        }
        catch (Exception e)
        {
            // Besides bad data this may be a class that can't be made outside the game.
            InputsOf(file).Warn(file, null, e.Message);
            return null;
        }
    }
}
