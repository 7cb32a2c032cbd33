using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Scripting;

/// <summary>
/// Remembers the short texts that came from scripts last: names of nodes, animations and the like come again and again, and
/// would each time be a new string.
/// </summary>
internal static class TextCache
{
    private const int LongestKept = 48;
    private const int Places = 4096;

    private static readonly (byte[] Bytes, string Text)[] Kept = new (byte[], string)[Places];

    public static string Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length == 0)
            return "";
        if (bytes.Length > LongestKept)
            return Encoding.UTF8.GetString(bytes);
        ref var entry = ref Kept[Hash(bytes) & (Places - 1)];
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
