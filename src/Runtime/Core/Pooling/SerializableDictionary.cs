namespace Brennik;

/// <summary>A dictionary that scene and asset files can hold, as a list of pairs.</summary>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull;
