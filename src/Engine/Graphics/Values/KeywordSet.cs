/*
 * Gives each keyword name a number and holds, per set, which numbers are on and which are
 * explicitly off. A keyword in neither array is unset, and MaterialState then asks the parent. Set
 * moves a keyword from one array to the other, so it is never in both. Every change takes a new
 * version, by which MaterialState knows whether a cached shader program still fits.
 */
using System.Collections.Concurrent;

namespace Engine;

/// <summary>A bit set of enabled shader keywords. It also knows those that were switched off, which a material variant doesn't inherit.</summary>
internal sealed class KeywordSet
{
    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static readonly List<string> Names = [];

    private static int lastVersion;

    private ulong[] bits = new ulong[2];
    private ulong[] offBits = new ulong[2];

    /// <summary>Taken from a counter shared by all sets on every change.</summary>
    public int Version { get; private set; }

    public static int Id(string keyword) => Ids.GetOrAdd(keyword, static name =>
    {
        lock (Names)
        {
            // The position in the list is the id, so entries must never be removed or reordered.
            Names.Add(name);
            return Names.Count - 1;
        }
    });

    public static string[] NamesOf(Func<int, bool> isOn)
    {
        lock (Names)
            return [.. Names.Where((_, id) => isOn(id))];
    }

    public bool Has(int id) => IsSet(bits, id);

    public bool IsOff(int id) => IsSet(offBits, id);

    public void Set(int id, bool on)
    {
        // A repeated setting keeps the version, so cached programs stay valid.
        if (on ? Has(id) : IsOff(id))
            return;
        // Id 70 lies in word 1 (70 >> 6) at bit 6 (70 & 63).
        var (index, bit) = (id >> 6, 1UL << (id & 63));
        if (index >= bits.Length)
        {
            Array.Resize(ref bits, index + 1);
            Array.Resize(ref offBits, index + 1);
        }
        bits[index] = on ? bits[index] | bit : bits[index] & ~bit;
        offBits[index] = on ? offBits[index] & ~bit : offBits[index] | bit;
        Version = ++lastVersion;
    }

    public void Clear()
    {
        Array.Clear(bits);
        Array.Clear(offBits);
        Version = ++lastVersion;
    }

    public void CopyFrom(KeywordSet other)
    {
        if (bits.Length != other.bits.Length)
            (bits, offBits) = (new ulong[other.bits.Length], new ulong[other.bits.Length]);
        other.bits.CopyTo(bits, 0);
        other.offBits.CopyTo(offBits, 0);
        Version = ++lastVersion;
    }

    /// <summary>
    /// An id beyond the array reads as not set.
    /// </summary>
    private static bool IsSet(ulong[] bits, int id) => id >> 6 < bits.Length && (bits[id >> 6] >> (id & 63) & 1) != 0;
}
