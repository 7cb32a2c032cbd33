using System.Collections.Concurrent;

namespace Engine;

/// <summary>A bit set of enabled shader keywords.</summary>
internal sealed class KeywordSet
{
    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static readonly List<string> Names = [];

    private static int lastVersion;

    private ulong[] bits = new ulong[2];

    /// <summary>Taken from a counter shared by all sets on every change.</summary>
    public int Version { get; private set; }

    public static int Id(string keyword) => Ids.GetOrAdd(keyword, static name =>
    {
        lock (Names)
        {
            Names.Add(name);
            return Names.Count - 1;
        }
    });

    public bool Has(int id) => id >> 6 < bits.Length && (bits[id >> 6] >> (id & 63) & 1) != 0;

    public void Set(int id, bool on)
    {
        if (Has(id) == on)
            return;
        if (id >> 6 >= bits.Length)
            Array.Resize(ref bits, (id >> 6) + 1);
        bits[id >> 6] ^= 1UL << (id & 63);
        Version = ++lastVersion;
    }

    public string[] ToNames()
    {
        lock (Names)
            return [.. Names.Where((_, id) => Has(id))];
    }

    public void Clear()
    {
        Array.Clear(bits);
        Version = ++lastVersion;
    }

    public void CopyFrom(KeywordSet other)
    {
        if (bits.Length != other.bits.Length)
            bits = new ulong[other.bits.Length];
        other.bits.CopyTo(bits, 0);
        Version = ++lastVersion;
    }
}
