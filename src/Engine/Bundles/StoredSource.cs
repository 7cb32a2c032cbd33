namespace Engine;

/// <summary>The load context of an asset in an open bundle.</summary>
internal sealed class StoredSource(StoredObject stored) : AssetSource
{
    public override string AssetName => stored.Asset.Name;

    public override string ObjectName => stored.Name;

    public override IReadOnlyList<string> Links => stored.LinkNames;

    public override void Publish(EngineObject asset) => stored.Publish(asset);

    public override EngineObject? Find(string link, Type type)
    {
        if (type == typeof(Shader) && Shader.Find(link).OrNull() is { } builtIn)
            return builtIn;
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        var found = StoredObject.Follow(link, stored.Bundle, wanted)?.Get();
        if (wanted != type)
            found = (found as GameObject).OrNull()?.GetComponent(type);
        if (found != null && type.IsInstanceOfType(found))
            return found;
        Log.Warning($"'{AssetName}' refers to '{link}' ({type.Name}), which is in no open bundle.");
        return null;
    }

    public override Shader? FindShader(string name)
    {
        var shader = Shader.Find(name);
        return shader != null ? shader : Bundle.FindByName<Shader>(name);
    }

    public override AsyncOperation? LoadLinks() => new AssetLoad(stored.Links, static () => []);

    public override void Report(int offset, string problem) => Log.Warning($"'{AssetName}': {problem}.");
}
