using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Scripting;

/// <summary>
/// Caches recent short strings from scripts: names of nodes, animations and the like recur all the time, and
/// would otherwise allocate on every call.
/// </summary>
internal static class StringCache
{
    private const int MaxLength = 48;
    private const int Capacity = 4096;
    private const int Ways = 4;

    private static readonly (byte[] Bytes, string Text)[] Entries = new (byte[], string)[Capacity];

    public static string Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length == 0)
            return "";
        if (bytes.Length > MaxLength)
            return Encoding.UTF8.GetString(bytes);
        // Set-associative, the most recent first: with one entry for each hash, two names in use could evict each other in every frame.
        var set = Entries.AsSpan((int)(Hash(bytes) % (Capacity / Ways)) * Ways, Ways);
        var way = 0;
        while (way < Ways && !bytes.SequenceEqual(set[way].Bytes))
            way++;
        if (way == 0)
            return set[0].Text;
        var entry = way < Ways ? set[way] : (bytes.ToArray(), Encoding.UTF8.GetString(bytes));
        set[..Math.Min(way, Ways - 1)].CopyTo(set[1..]);
        set[0] = entry;
        return set[0].Text;
    }

    private static uint Hash(ReadOnlySpan<byte> bytes)
    {
        var hash = (uint)bytes.Length;
        while (bytes.Length >= sizeof(ulong))
        {
            hash = BitOperations.Crc32C(hash, MemoryMarshal.Read<ulong>(bytes));
            bytes = bytes[sizeof(ulong)..];
        }
        foreach (var one in bytes)
            hash = BitOperations.Crc32C(hash, one);
        return hash;
    }
}
