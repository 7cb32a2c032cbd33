namespace Engine;

/// <summary>An entry of a bundle's table of contents: one file that was packed, and the objects made from it.</summary>
internal sealed class StoredAsset(string name)
{
    /// <summary>Lower case, "/" between folders, with extension.</summary>
    public string Name { get; } = name;

    /// <summary>The main object comes first.</summary>
    public List<StoredObject> Objects { get; } = [];

    /// <summary>The first object that can be of this type. A part is looked for by name, last of all in the main object.</summary>
    public StoredObject? Find(Type type, string? part = null)
    {
        if (part is null)
            return Objects.Find(stored => stored.Kind.Fits(type));
        return Objects.Skip(1).Concat(Objects.Take(1))
            .FirstOrDefault(stored => stored.Kind.Fits(type) && stored.Name.Equals(part, StringComparison.OrdinalIgnoreCase));
    }
}
