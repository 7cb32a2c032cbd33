namespace Engine;

/// <summary>An entry of a bundle's table of contents: one file that was packed, and the objects made from it.</summary>
internal sealed class StoredAsset(string name)
{
    /// <summary>Lower case, "/" between folders, with extension.</summary>
    public string Name { get; } = name;

    /// <summary>The main object comes first.</summary>
    public List<StoredObject> Objects { get; } = [];

    /// <summary>Whether the asked text is the full name or its end behind a "/", with or without the extension.</summary>
    public bool Answers(ReadOnlySpan<char> asked)
    {
        return EndsWith(Name, asked) || EndsWith(Path.ChangeExtension(Name, null), asked);

        static bool EndsWith(ReadOnlySpan<char> name, ReadOnlySpan<char> asked) =>
            name.EndsWith(asked, StringComparison.OrdinalIgnoreCase) && (name.Length == asked.Length || name[^(asked.Length + 1)] == '/');
    }

    /// <summary>The first object that can be of this type, or the one with this name.</summary>
    public StoredObject? Find(Type type, string? part = null) =>
        Objects.Find(stored => stored.Kind.Fits(type) && (part is null || stored.Name.Equals(part, StringComparison.OrdinalIgnoreCase)));
}
