namespace Engine;

/// <summary>
/// An index by asset name. A query matches the full name or a suffix that follows a "/", with or without the extension,
/// whatever the case.
/// </summary>
internal sealed class NameIndex<T> where T : class
{
    /// <summary>The folder that the full name of every asset begins with, and names in data files usually don't.</summary>
    private const string Root = "assets/";

    private readonly Dictionary<string, T> byFullName = new(StringComparer.OrdinalIgnoreCase);

    // Keyed by file name, with and without extension, since every path suffix ends in the file name.
    private readonly Dictionary<string, Namesakes> byFileName = new(StringComparer.OrdinalIgnoreCase);

    public void Add(string name, T item)
    {
        byFullName.TryAdd(name, item);
        var fileName = Path.GetFileName(name);
        AddCandidate(fileName, name, item);
        if (Path.HasExtension(fileName))
            AddCandidate(Path.GetFileNameWithoutExtension(fileName), name, item);
    }

    /// <summary>The item with this full name, else the first match.</summary>
    public T? Find(ReadOnlySpan<char> query)
    {
        if (byFullName.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(query, out var whole))
            return whole;
        foreach (var (name, item) in Candidates(query))
        {
            if (IsMatch(name, query))
                return item;
        }
        return null;
    }

    /// <summary>All matches in the order in which they were added, but those in a folder before those in its sub-folders.</summary>
    public List<T> FindAll(ReadOnlySpan<char> query)
    {
        var matches = new List<T>();
        foreach (var (name, item) in Candidates(query))
        {
            if (IsMatch(name, query))
                matches.Add(item);
        }
        return matches;
    }

    /// <summary>
    /// The item that a file means by a name: one in its own folder, else one of its own bundle, else any other. The choice depends
    /// only on the matches, not on their order, so it is the same among all assets of a game as among those that a bundle lists.
    /// </summary>
    /// <param name="query">The name.</param>
    /// <param name="from">The full name of the file that contains it.</param>
    /// <param name="isOwn">Whether an item is in the same bundle as that file.</param>
    /// <param name="rival">Another item that fits equally well, or null.</param>
    public T? FindNear(ReadOnlySpan<char> query, ReadOnlySpan<char> from, Func<T, bool> isOwn, out T? rival)
    {
        (string Name, T? Item, int Distance) best = ("", null, int.MaxValue);
        rival = null;
        var folder = from[..(from.LastIndexOf('/') + 1)];
        foreach (var (name, item) in Candidates(query))
        {
            if (!IsMatch(name, query))
                continue;
            var distance = DistanceOf(name, item, query, folder, isOwn);
            var isBetter = distance < best.Distance || (distance == best.Distance && string.CompareOrdinal(name, best.Name) < 0);
            if (distance < best.Distance)
                rival = null;
            else if (distance == best.Distance)
                rival = isBetter ? best.Item : item;
            if (isBetter)
                best = (name, item, distance);
        }
        return best.Item;
    }

    private static int DistanceOf(string name, T item, ReadOnlySpan<char> query, ReadOnlySpan<char> folder, Func<T, bool> isOwn)
    {
        const int withoutExtension = 10;
        if (name.Length == query.Length)
            return 0;
        var path = name.AsSpan();
        if (!IsPathSuffix(path, query))
            return withoutExtension + DistanceOf(WithoutExtension(path).ToString(), item, query, folder, isOwn);
        // A path that begins in the file's own folder, as every bare file name does; then any other path to that folder.
        var isInFolder = path.StartsWith(folder, StringComparison.OrdinalIgnoreCase);
        if (isInFolder && path.Length == folder.Length + query.Length)
            return 1;
        if (isInFolder && path.LastIndexOf('/') == folder.Length - 1)
            return 2;
        // A path that begins in the game's folder leaves no doubt.
        var isWhole = path.StartsWith(Root, StringComparison.Ordinal) && path.Length == Root.Length + query.Length;
        return (isOwn(item) ? 3 : 5) + (isWhole ? 0 : 1);
    }

    private static bool IsMatch(ReadOnlySpan<char> name, ReadOnlySpan<char> query) =>
        IsPathSuffix(name, query) || IsPathSuffix(WithoutExtension(name), query);

    private static bool IsPathSuffix(ReadOnlySpan<char> name, ReadOnlySpan<char> query) =>
        name.EndsWith(query, StringComparison.OrdinalIgnoreCase) && (name.Length == query.Length || name[^(query.Length + 1)] == '/');

    private static ReadOnlySpan<char> WithoutExtension(ReadOnlySpan<char> name) => name[..^Path.GetExtension(name).Length];

    private LinkedList<(string Name, T Item)> Candidates(ReadOnlySpan<char> query) =>
        byFileName.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(query[(query.LastIndexOf('/') + 1)..], out var candidates) ? candidates.InOrder : [];

    private void AddCandidate(string fileName, string name, T item)
    {
        if (!byFileName.TryGetValue(fileName, out var sameName))
            byFileName[fileName] = sameName = new Namesakes();
        sameName.Add(name, item);
    }

    /// <summary>
    /// The items with one file name, those in a folder before those in its sub-folders: "panel.prefab" in "ui" must not become another file
    /// when "ui/bag" gets one too.
    /// </summary>
    private sealed class Namesakes
    {
        /// <summary>The first item in a sub-folder of each folder, whatever its depth. Most files have a name of their own and need none.</summary>
        private Dictionary<string, LinkedListNode<(string Name, T Item)>>? firstBelow;

        public LinkedList<(string Name, T Item)> InOrder { get; } = [];

        public void Add(string name, T item)
        {
            if (InOrder.First is not { } first)
            {
                InOrder.AddLast((name, item));
                return;
            }
            if (firstBelow is null)
            {
                firstBelow = new(StringComparer.OrdinalIgnoreCase);
                NoteFolders(first, next: null);
            }
            var next = firstBelow.GetValueOrDefault(FolderOf(name));
            NoteFolders(next is null ? InOrder.AddLast((name, item)) : InOrder.AddBefore(next, (name, item)), next);
        }

        /// <summary>Enters an item for the folders above its own in which the one behind it was the first so far, or none.</summary>
        private void NoteFolders(LinkedListNode<(string Name, T Item)> added, LinkedListNode<(string Name, T Item)>? next)
        {
            for (var folder = FolderOf(added.Value.Name); folder.Length > 0;)
            {
                folder = FolderOf(folder[..^1]);
                if (firstBelow!.GetValueOrDefault(folder) != next)
                    return;
                firstBelow![folder] = added;
            }
        }

        private static string FolderOf(string name) => name[..(name.LastIndexOf('/') + 1)];
    }
}
