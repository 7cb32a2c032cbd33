namespace Brennik;

/// <summary>Removes the entries of a dictionary that meet a condition.</summary>
public static class DictionaryExtensions
{
    /// <summary>Removes all entries for which the filter answers true; the filter must not change the dictionary.</summary>
    public static void RemoveAll<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, Func<TKey, TValue, bool> filter) where TKey : notnull
    {
        foreach (var (key, value) in dictionary)
        {
            if (filter(key, value))
                dictionary.Remove(key);
        }
    }
}
