namespace Engine;

/// <summary>
/// Finds things by asset names. A name asked for means the full name or its end behind a "/", with or without the extension,
/// whatever the case; the first that was added wins.
/// </summary>
internal sealed class NameIndex<T> where T : class
{
    // By the last part of the names, with and without extension: whatever is the end of a name ends in the same part.
    private readonly Dictionary<string, List<(string Name, T Item)>> byFileName = new(StringComparer.OrdinalIgnoreCase);

    public void Add(string name, T item)
    {
        var fileName = Path.GetFileName(name);
        Enter(fileName, name, item);
        if (Path.HasExtension(fileName))
            Enter(Path.GetFileNameWithoutExtension(fileName), name, item);
    }

    public T? Find(ReadOnlySpan<char> asked)
    {
        var fileName = asked[(asked.LastIndexOf('/') + 1)..];
        if (!byFileName.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(fileName, out var candidates))
            return null;
        foreach (var (name, item) in candidates)
        {
            if (IsEnd(name, asked) || IsEnd(name.AsSpan(0, name.Length - Path.GetExtension(name).Length), asked))
                return item;
        }
        return null;
    }

    private static bool IsEnd(ReadOnlySpan<char> name, ReadOnlySpan<char> asked) =>
        name.EndsWith(asked, StringComparison.OrdinalIgnoreCase) && (name.Length == asked.Length || name[^(asked.Length + 1)] == '/');

    private void Enter(string fileName, string name, T item)
    {
        if (!byFileName.TryGetValue(fileName, out var namesakes))
            byFileName[fileName] = namesakes = [];
        namesakes.Add((name, item));
    }
}
