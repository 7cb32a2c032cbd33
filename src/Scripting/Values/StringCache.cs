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

    private static readonly (byte[] Bytes, string Text)[] Entries = new (byte[], string)[Capacity];

    public static string Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length == 0)
            return "";
        if (bytes.Length > MaxLength)
            return Encoding.UTF8.GetString(bytes);
        ref var entry = ref Entries[Hash(bytes) & (Capacity - 1)];
        if (entry.Bytes is null || !bytes.SequenceEqual(entry.Bytes))
            entry = (bytes.ToArray(), Encoding.UTF8.GetString(bytes));
        return entry.Text;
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
