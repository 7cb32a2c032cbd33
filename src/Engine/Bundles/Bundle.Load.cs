namespace Engine;

// Loading assets.
public sealed partial class Bundle
{
    /// <summary>
    /// The asset of this name and type, loaded synchronously; null if there is none. The name may be the full one or the end of it
    /// behind a "/", with or without extension, in any case. The same asset gives the same object as long as that lives.
    /// </summary>
    [ScriptMember]
    public EngineObject? Load(string name, Type type)
    {
        // A component type asks for the prefab whose root has such a component.
        if (typeof(Component).IsAssignableFrom(type))
            return (Load(name, typeof(GameObject)) as GameObject).OrNull()?.GetComponent(type);
        foreach (var stored in FindObjects(name, type))
        {
            if (stored.Use(type) is { } asset)
                return asset;
        }
        return null;
    }

    public T? Load<T>(string name) where T : EngineObject => Load(name, typeof(T)) as T;

    /// <summary>Like <see cref="Load(string, Type)"/>, but workers read and decode, and the main thread does the rest within a per-frame budget.</summary>
    [ScriptMember]
    public AssetLoad LoadAsync(string name, Type type) => new(
        FindObjects(name, typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type).Take(1),
        () => !IsDestroyed && Load(name, type) is { } asset ? [asset] : []);

    /// <summary>All objects of one asset that have this type, each under its own name: the meshes of a model, for example.</summary>
    [ScriptMember]
    public EngineObject[] LoadAll(string name, Type type) =>
        [.. FindObjects(name, type).Select(stored => stored.Use(type)).OfType<EngineObject>()];

    [ScriptMember] public AssetLoad LoadAllAsync(string name, Type type) => new(FindObjects(name, type), () => IsDestroyed ? [] : LoadAll(name, type));

    /// <summary>Loads the object that has exactly this own name in an asset: one mesh of a model, for example.</summary>
    public AssetLoad LoadPartAsync(string name, string part, Type type)
    {
        var wanted = FindObjects(name, type).Where(stored => stored.Name == part).Take(1).ToArray();
        return new AssetLoad(wanted, () => IsDestroyed ? [] : [.. wanted.Select(stored => stored.Use(type)).OfType<EngineObject>()]);
    }

    /// <summary>Why a load of this asset gave null although the bundle has it; null if it loaded or doesn't exist.</summary>
    public string? GetLoadError(string name) => FindAsset(name)?.Objects.Select(static stored => stored.Error).FirstOrDefault(static error => error is not null);

    /// <summary>The object of this type and own name in any open bundle; scenes and shaders are found so.</summary>
    internal static T? FindByName<T>(string name) where T : EngineObject =>
        Searchable.SelectMany(bundle => bundle.Objects)
            .FirstOrDefault(stored => stored.Kind.Type == typeof(T) && stored.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?.Get() as T;

    /// <summary>
    /// The objects of this type in the first asset of this name that has any; some kinds know their exact type only after loading.
    /// </summary>
    internal IEnumerable<StoredObject> FindObjects(string name, Type type) =>
        index.FindAll(name).Select(asset => asset.Objects.FindAll(stored => stored.Kind.Fits(type))).FirstOrDefault(static fitting => fitting.Count > 0) ?? [];

    /// <summary>The full name under which a loaded asset is stored, with "#part" behind it if it isn't the main object; null for others.</summary>
    internal static string? NameOf(EngineObject asset)
    {
        if (StoredObject.Find(asset) is not { } stored || !Searchable.Contains(stored.Bundle))
            return null;
        return ReferenceEquals(stored, stored.Asset.Objects[0]) ? stored.Asset.Name : $"{stored.Asset.Name}#{stored.Name}";
    }
}
