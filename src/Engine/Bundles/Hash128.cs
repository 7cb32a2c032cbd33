using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>The 128-bit hash that tells versions of a bundle apart; written as 32 lower-case hexadecimal digits.</summary>
[ScriptType("Engine.Hash128")]
public readonly record struct Hash128(ulong High, ulong Low)
{
    /// <summary>False for zero, which stands for "no such bundle".</summary>
    [ScriptMember] public bool IsValid => (High | Low) != 0;

    /// <summary>The first 128 bits of the SHA-256 of a content.</summary>
    public static Hash128 Of(ReadOnlySpan<byte> content)
    {
        Span<byte> digest = stackalloc byte[SHA256.HashSizeInBytes];
        SHA256.HashData(content, digest);
        return FromDigest(digest);
    }

    /// <summary>The same for a text in UTF-8.</summary>
    public static Hash128 Of(string text) => Of(Encoding.UTF8.GetBytes(text));

    /// <inheritdoc cref="Of(ReadOnlySpan{byte})"/>
    public static Hash128 Of(Stream content) => FromDigest(SHA256.HashData(content));

    public static bool TryParse(ReadOnlySpan<char> text, out Hash128 hash)
    {
        hash = default;
        if (text.Length != 32 ||
            !ulong.TryParse(text[..16], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var high) ||
            !ulong.TryParse(text[16..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var low))
            return false;
        hash = new Hash128(high, low);
        return true;
    }

    [ScriptMember] public override string ToString() => $"{High:x16}{Low:x16}";

    /// <summary>The exclusive-or of the four 32-bit words; version strings depend on it.</summary>
    public override int GetHashCode() => (int)(High >> 32) ^ (int)High ^ (int)(Low >> 32) ^ (int)Low;

    private static Hash128 FromDigest(ReadOnlySpan<byte> digest) =>
        new(BinaryPrimitives.ReadUInt64BigEndian(digest), BinaryPrimitives.ReadUInt64BigEndian(digest[8..]));
}
