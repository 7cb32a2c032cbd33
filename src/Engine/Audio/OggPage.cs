using System.Buffers.Binary;

namespace Engine;

/// <summary>A page of an Ogg file, which holds packets and parts of them.</summary>
internal readonly struct OggPage
{
    private const int HeaderLength = 27;
    private const int ChecksumAt = 22;

    private static readonly uint[] ChecksumTable = MakeChecksumTable();

    private readonly byte[] file;

    private OggPage(byte[] file, int offset)
    {
        (this.file, Offset) = (file, offset);
        BodyAt = offset + HeaderLength + Segments.Length;
        End = BodyAt;
        foreach (var length in Segments)
            End += length;
    }

    /// <summary>Where it begins in the file.</summary>
    public int Offset { get; }

    /// <summary>Where its packets begin.</summary>
    public int BodyAt { get; }

    /// <summary>Where the next page begins.</summary>
    public int End { get; }

    /// <summary>The lengths of the pieces in which the packets are stored. A packet ends with the first piece below 255 bytes.</summary>
    public ReadOnlySpan<byte> Segments => file.AsSpan(Offset + HeaderLength, file[Offset + HeaderLength - 1]);

    /// <summary>It begins with the rest of a packet.</summary>
    public bool IsContinuation => (file[Offset + 5] & 1) != 0;

    public bool IsLast => (file[Offset + 5] & 4) != 0;

    /// <summary>The frame at which its last whole packet ends; -1 if none ends here.</summary>
    public long Position => BinaryPrimitives.ReadInt64LittleEndian(file.AsSpan(Offset + 6));

    public uint Stream => BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(Offset + 14));

    public uint Number => BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(Offset + 18));

    /// <summary>Whether its checksum fits.</summary>
    public bool IsIntact
    {
        get
        {
            var sum = 0u;
            for (var at = Offset; at < End; at++)
            {
                var isChecksum = at - Offset is >= ChecksumAt and < ChecksumAt + sizeof(uint);
                sum = (sum << 8) ^ ChecksumTable[(sum >> 24) ^ (isChecksum ? 0u : file[at])];
            }
            return sum == BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(Offset + ChecksumAt));
        }
    }

    /// <summary>The pages from the file's beginning to its end, or to where it is cut off or holds anything else.</summary>
    public static IEnumerable<OggPage> Read(byte[] file)
    {
        for (var offset = 0; IsHeader(file.AsSpan(offset));)
        {
            var page = new OggPage(file, offset);
            if (page.End > file.Length)
                yield break;
            yield return page;
            offset = page.End;
        }
    }

    private static bool IsHeader(ReadOnlySpan<byte> data) =>
        data.Length >= HeaderLength && data.StartsWith("OggS"u8) && data.Length >= HeaderLength + data[HeaderLength - 1];

    private static uint[] MakeChecksumTable()
    {
        const uint polynomial = 0x04c11db7;
        var table = new uint[256];
        for (var i = 0u; i < table.Length; i++)
        {
            table[i] = i << 24;
            for (var bit = 0; bit < 8; bit++)
                table[i] = (table[i] << 1) ^ ((table[i] >> 31) * polynomial);
        }
        return table;
    }
}
