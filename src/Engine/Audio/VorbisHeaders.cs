using System.Numerics;
using NVorbis.Contracts;

namespace Engine;

/// <summary>Checks the sizes in the headers of an Ogg Vorbis file, since the decoder allocates whatever they claim.</summary>
internal static class VorbisHeaders
{
    /// <summary>The packet type and the word "vorbis".</summary>
    private const int SignatureBits = 7 * 8;

    /// <summary>Entries times dimensions, over all codebooks. Encoders stay below a tenth of this.</summary>
    private const long MaxCodebookValues = 1 << 22;

    /// <exception cref="InvalidDataException">A header is missing or claims more than it can hold.</exception>
    public static void Check(IPacketProvider packets)
    {
        if (NextHeader(packets).BitsRemaining <= 0)
            throw Corrupt();
        CheckComments(NextHeader(packets));
        CheckCodebooks(NextHeader(packets));
    }

    private static InvalidDataException Corrupt() => new("it isn't Vorbis, or its headers are corrupt");

    private static IPacket NextHeader(IPacketProvider packets)
    {
        var packet = packets.GetNextPacket() ?? throw Corrupt();
        Skip(packet, SignatureBits);
        return packet;
    }

    private static void CheckComments(IPacket packet)
    {
        SkipString();
        for (var count = Read(packet, 32); count > 0; count--)
            SkipString();

        void SkipString() => Skip(packet, Read(packet, 32) * 8);
    }

    private static void CheckCodebooks(IPacket packet)
    {
        const int syncBits = 24;
        const int valueRangeBits = 64;
        var values = 0L;
        for (var count = Read(packet, 8) + 1; count > 0; count--)
        {
            Skip(packet, syncBits);
            var dimensions = Read(packet, 16);
            var entries = Read(packet, 24);
            values += entries * dimensions;
            if (dimensions == 0 || values > MaxCodebookValues)
                throw Corrupt();
            SkipCodewordLengths(packet, entries);
            var lookupType = Read(packet, 4);
            if (lookupType == 0)
                continue;
            Skip(packet, valueRangeBits);
            var valueBits = Read(packet, 4) + 1;
            // A lattice (type 1) stores only the values along one axis.
            var stored = lookupType == 1 ? (long)(Math.Pow(entries, 1.0 / dimensions) + 1e-9) : entries * dimensions;
            Skip(packet, 1 + stored * valueBits);
        }
    }

    private static void SkipCodewordLengths(IPacket packet, long entries)
    {
        const int lengthBits = 5;
        var isOrdered = Read(packet, 1) == 1;
        if (isOrdered)
        {
            Skip(packet, lengthBits);
            for (var left = entries; left > 0;)
                left -= Read(packet, BitOperations.Log2((ulong)left) + 1);
            return;
        }
        var isSparse = Read(packet, 1) == 1;
        for (var i = 0; i < entries; i++)
        {
            if (!isSparse || Read(packet, 1) == 1)
                Skip(packet, lengthBits);
        }
    }

    private static long Read(IPacket packet, int bits) => bits <= packet.BitsRemaining ? (long)packet.ReadBits(bits) : throw Corrupt();

    private static void Skip(IPacket packet, long bits)
    {
        const int wordBits = 32;
        for (; bits > 0; bits -= wordBits)
            Read(packet, (int)Math.Min(bits, wordBits));
    }
}
