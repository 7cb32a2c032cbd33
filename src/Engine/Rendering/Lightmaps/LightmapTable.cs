namespace Engine;

/// <summary>The lightmaps of all loaded scenes, which renderers refer to by index.</summary>
public static class LightmapTable
{
    private static readonly List<Lightmap?> Entries = [];

    /// <summary>A copy of the table; setting it replaces the whole table. Entries of unloaded scenes are null.</summary>
    public static Lightmap?[] Lightmaps
    {
        get => [.. Entries];
        set
        {
            Entries.Clear();
            Append(value);
        }
    }

    /// <summary>Changes whenever the table does, so that modules know when to refresh what they cached from it.</summary>
    public static int Version { get; private set; }

    /// <summary>The lightmap at an index, or null if the index is outside the table or has no colour texture.</summary>
    public static Lightmap? Find(int index) =>
        (uint)index < (uint)Entries.Count && Entries[index] is { } lightmap && lightmap.Color != null ? lightmap : null;

    /// <returns>The index of the first appended lightmap.</returns>
    public static int Append(ReadOnlySpan<Lightmap?> lightmaps)
    {
        var first = Entries.Count;
        Entries.AddRange(lightmaps);
        Version++;
        return first;
    }

    /// <summary>Removes lightmaps without changing the indices of the others.</summary>
    public static void Remove(ReadOnlySpan<Lightmap?> lightmaps)
    {
        foreach (var lightmap in lightmaps)
        {
            if (lightmap is not null && Entries.IndexOf(lightmap) is >= 0 and var index)
                Entries[index] = null;
        }
        while (Entries.Count > 0 && Entries[^1] is null)
            Entries.RemoveAt(Entries.Count - 1);
        Version++;
    }
}
