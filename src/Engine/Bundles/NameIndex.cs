namespace Engine;

/// <summary>
/// An index by asset name. A query matches the full name or a suffix that follows a "/", with or without the extension,
/// whatever the case; the first that was added wins.
/// </summary>
internal sealed class NameIndex<T> where T : class
{
    // Keyed by file name, with and without extension, since every path suffix ends in the file name.
    private readonly Dictionary<string, List<(string Name, T Item)>> byFileName = new(StringComparer.OrdinalIgnoreCase);

    public void Add(string name, T item)
    {
        var fileName = Path.GetFileName(name);
        AddCandidate(fileName, name, item);
        if (Path.HasExtension(fileName))
            AddCandidate(Path.GetFileNameWithoutExtension(fileName), name, item);
    }

    public T? Find(ReadOnlySpan<char> query)
    {
        var fileName = query[(query.LastIndexOf('/') + 1)..];
        if (!byFileName.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(fileName, out var candidates))
            return null;
        foreach (var (name, item) in candidates)
        {
            if (IsPathSuffix(name, query) || IsPathSuffix(name.AsSpan(0, name.Length - Path.GetExtension(name).Length), query))
                return item;
        }
        return null;
    }

    private static bool IsPathSuffix(ReadOnlySpan<char> name, ReadOnlySpan<char> query) =>
        name.EndsWith(query, StringComparison.OrdinalIgnoreCase) && (name.Length == query.Length || name[^(query.Length + 1)] == '/');

    private void AddCandidate(string fileName, string name, T item)
    {
        if (!byFileName.TryGetValue(fileName, out var sameName))
            byFileName[fileName] = sameName = [];
        sameName.Add((name, item));
    }
}
