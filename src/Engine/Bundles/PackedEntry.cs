using System.Buffers;
using System.IO.Compression;
using System.IO.Hashing;

namespace Engine;

/// <summary>One file of an archive, compressed and ready to be written. It can be made on any thread.</summary>
internal sealed class PackedEntry
{
    /// <param name="content">The content, which must not change afterwards.</param>
    /// <param name="isCompressed">True for content that is compressed already, such as JPEG.</param>
    public PackedEntry(byte[] content, bool isCompressed)
    {
        Size = content.Length;
        Checksum = Crc32.HashToUInt32(content);
        IsDeflated = !isCompressed && content.Length > 0;
        Data = IsDeflated ? Deflate(content) : content;
    }

    /// <summary>The bytes as the archive stores them.</summary>
    public ReadOnlyMemory<byte> Data { get; }

    /// <summary>The length of the content.</summary>
    public int Size { get; }

    /// <summary>The content's CRC-32.</summary>
    public uint Checksum { get; }

    public bool IsDeflated { get; }

    private static byte[] Deflate(byte[] content)
    {
        // What can't be compressed grows a little.
        var buffer = ArrayPool<byte>.Shared.Rent(content.Length + content.Length / 256 + 1024);
        try
        {
            var data = new MemoryStream(buffer);
            using (var deflater = new DeflateStream(data, CompressionLevel.Optimal, leaveOpen: true))
                deflater.Write(content);
            return buffer.AsSpan(0, (int)data.Position).ToArray();
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }
}
