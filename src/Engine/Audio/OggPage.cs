using System.Buffers.Binary;

namespace Engine;

/// <summary>A page of an Ogg file with sound on it.</summary>
/// <param name="Offset">Where it begins in the file.</param>
/// <param name="Start">The frame at which the page before it ends.</param>
/// <param name="End">The frame at which its last packet ends.</param>
internal readonly record struct OggPage(int Offset, long Start, long End)
{
    private const int HeaderLength = 27;
    private const long LastFrame = 1L << 40;

    /// <summary>The pages behind the headers; null unless the file holds one stream without gaps.</summary>
    public static List<OggPage>? List(ReadOnlySpan<byte> file)
    {
        var pages = new List<OggPage>();
        var (position, stream, number) = (0L, 0u, 0u);
        for (var offset = 0; offset < file.Length; number++)
        {
            var page = file[offset..];
            if (page.Length < HeaderLength || !page.StartsWith("OggS"u8) || page.Length < HeaderLength + page[26])
                return null;
            var end = BinaryPrimitives.ReadInt64LittleEndian(page[6..]);
            var serial = BinaryPrimitives.ReadUInt32LittleEndian(page[14..]);
            stream = number == 0 ? serial : stream;
            // A page on which no packet ends has the position -1.
            end = end == -1 ? position : end;
            if (serial != stream || BinaryPrimitives.ReadUInt32LittleEndian(page[18..]) != number || end < position || end > LastFrame)
                return null;
            if (end > 0)
                pages.Add(new OggPage(offset, position, end));
            position = end;
            offset += HeaderLength + page[26];
            foreach (var length in page.Slice(HeaderLength, page[26]))
                offset += length;
            // The last one is cut off.
            if (offset > file.Length)
                return null;
        }
        return pages.Count > 2 ? pages : null;
    }
}
