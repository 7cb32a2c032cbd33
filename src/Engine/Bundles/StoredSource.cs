namespace Engine;

/// <summary>The load context of an asset in an open bundle.</summary>
internal sealed class StoredSource(StoredObject stored) : AssetSource
{
    /// <summary>What the names in the asset's data stand for; null for those that the packer hasn't taken for names.</summary>
    private readonly Dictionary<string, string?> meanings = [];

    /// <summary>The full names of all assets that the packer has chosen.</summary>
    private NameIndex<string>? choices;

    public override string AssetName => stored.Asset.Name;

    public override string ObjectName => stored.Name;

    public override IReadOnlyList<string> Links => stored.LinkNames;

    public override void Publish(EngineObject asset) => stored.Publish(asset);

    /// <summary>Whether the packer takes a text in data for the name of a file. It can be one without a dot, too, but only of the same bundle.</summary>
    public static bool IsFileName(string text) => text.Contains('.');

    protected override EngineObject? FindAsset(string link, Type type, int offset)
    {
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        var target = Follow(link, wanted);
        var found = target?.Get();
        var asked = wanted == type ? found : (found as GameObject).OrNull()?.GetComponent(type);
        if (asked != null && type.IsInstanceOfType(asked))
            return asked;
        var problem = found != null ? $"has no {type.Name}"
            : target is not null ? "can't be loaded"
            : Follow(link, typeof(EngineObject)) is not null ? $"is no {wanted.Name}"
            : "is in no open bundle";
        Log.Warning($"'{AssetName}' refers to '{link}' ({type.Name}), which {problem}.");
        return null;
    }

    /// <summary>A shader of the game that the packer has chosen for this asset, else any of that name.</summary>
    public override Shader? FindShader(string name)
    {
        var own = stored.Links.FirstOrDefault(link => link.Kind.Type == typeof(Shader) && link.Name == name)?.Get() as Shader;
        if (own != null)
            return own;
        var shader = Shader.Find(name);
        return shader != null ? shader : Bundle.FindByName<Shader>(name);
    }

    public override AsyncOperation? LoadLinks() => new AssetLoad(stored.Links, static () => []);

    public override void Report(int offset, string problem) => Log.Warning($"'{AssetName}': {problem}.");

    /// <summary>The object that a name means. One that isn't among the packer's choices is looked for in the open bundles.</summary>
    private StoredObject? Follow(string link, Type type)
    {
        if (!meanings.TryGetValue(link, out var full))
            meanings[link] = full = FindChoice(link);
        if (full is not null)
            return stored.Locate(full, type);
        var (name, part) = StoredObject.Split(link);
        return stored.Bundle.FindNear(name, AssetName)?.Find(type, part)
            ?? Bundle.Searchable.Select(bundle => bundle.FindAsset(name)?.Find(type, part)).FirstOrDefault(static found => found is not null);
    }

    private string? FindChoice(string link)
    {
        if (!IsFileName(link))
            return null;
        if (choices is null)
        {
            choices = new NameIndex<string>();
            foreach (var asset in stored.LinkNames.Select(static name => StoredObject.Split(name).Asset).Append(AssetName).Distinct())
                choices.Add(asset, asset);
        }
        var (name, part) = StoredObject.Split(link);
        var choice = choices.FindNear(name, AssetName, full => stored.Bundle.FindFullName(full) is not null, out _);
        return choice is null || part is null ? choice : $"{choice}#{part}";
    }
}
