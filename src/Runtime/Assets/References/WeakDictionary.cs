namespace Brennik;

/// <summary>A dictionary with weakly referenced values. An entry whose value was collected stays until it is swept or filled again.</summary>
public sealed class WeakDictionary<TKey, TValue>
    where TKey : notnull
    where TValue : class
{
    private readonly Dictionary<TKey, WeakReference<TValue>> dict = [];

    /// <summary>The keys of all entries, also of those whose value was collected.</summary>
    public Dictionary<TKey, WeakReference<TValue>>.KeyCollection Keys => dict.Keys;

    /// <summary>The values in the order of <see cref="Keys"/>; null where one was collected.</summary>
    public List<TValue?> Values => [.. dict.Values.Select(Target)];

    public TValue? this[TKey key]
    {
        get => Target(dict[key]);
        set => Add(key, value!);
    }

    /// <exception cref="ArgumentException">The key has a value that is still there.</exception>
    public void Add(TKey key, TValue value)
    {
        if (!dict.TryGetValue(key, out var entry))
            dict.Add(key, new WeakReference<TValue>(value));
        else if (Target(entry) is null)
            entry.SetTarget(value);
        else
            throw new ArgumentException("key exists");
    }

    public bool TryGetValue(TKey key, out TValue? value)
    {
        value = dict.TryGetValue(key, out var entry) ? Target(entry) : null;
        return value is not null;
    }

    public bool ContainsKey(TKey key) => dict.ContainsKey(key);

    public bool Remove(TKey key) => dict.Remove(key);

    public void TryRemove(TKey key) => dict.Remove(key);

    /// <summary>Removes the entries whose value was collected.</summary>
    public void GC() => dict.RemoveAll(static (_, entry) => Target(entry) is null);

    private static TValue? Target(WeakReference<TValue> entry) => entry.TryGetTarget(out var value) ? value : null;
}
