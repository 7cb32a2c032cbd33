namespace Brennik;

/// <summary>A dictionary that scene and asset files can hold, as a list of pairs.</summary>
[Saved]
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, ISavedCallbacks where TKey : notnull
{
    [Saved] private KeyValuePair[]? data;

    public void OnBeforeSave() => data = [.. this.Select(pair => new KeyValuePair { Key = pair.Key, Value = pair.Value })];

    public void OnAfterLoad()
    {
        Clear();
        foreach (var pair in data ?? [])
            Add(pair.Key, pair.Value);
        data = null;
    }

    [Saved]
    public struct KeyValuePair
    {
        public TKey Key;
        public TValue Value;
    }
}
