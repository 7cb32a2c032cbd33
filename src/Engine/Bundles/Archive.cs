using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// Reads a ZIP file from many threads at once. ZipArchive is single-threaded and stream-based; here each entry is
/// one read and one inflation into an array of the right size.
/// </summary>
internal sealed class Archive : IDisposable
{
    private const uint EndSignature = 0x06054b50;
    private const uint DirectorySignature = 0x02014b50;
    private const uint EntrySignature = 0x04034b50;
    private const int EndSize = 22;
    private const int DirectoryHeaderSize = 46;
    private const int EntryHeaderSize = 30;
    private const int MaxCommentLength = 0xffff;

    private readonly SafeFileHandle file;
    private readonly Dictionary<string, ArchiveEntry> entries = [];
    private long length;

    private Archive(string path, SafeFileHandle file)
    {
        Path = path;
        this.file = file;
    }

    public string Path { get; }

    public int EntryCount => entries.Count;

    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">The file is truncated or not a ZIP archive.</exception>
    public static Archive Open(string path)
    {
        var archive = new Archive(path, File.OpenHandle(path, share: FileShare.ReadWrite | FileShare.Delete));
        try
        {
            archive.ReadDirectory();
            return archive;
        }
        catch
        {
            archive.Dispose();
            throw;
        }
    }

    /// <summary>The content of an entry. Its checksum is verified, so corruption is detected.</summary>
    /// <param name="name">The entry.</param>
    /// <param name="maxSize">A limit in bytes, besides the <see cref="UnpackLimit"/>.</param>
    public byte[] Read(string name, int maxSize = int.MaxValue)
    {
        if (!entries.TryGetValue(name, out var entry))
            throw new InvalidDataException($"it has no entry '{name}'");
        UnpackLimit.Check(entry.Size);
        if (entry.Size > maxSize)
            throw new InvalidDataException($"the entry '{name}' is too large");
        Span<byte> header = stackalloc byte[EntryHeaderSize];
        ReadAt(entry.HeaderOffset, header);
        if (BinaryPrimitives.ReadUInt32LittleEndian(header) != EntrySignature)
            throw new InvalidDataException($"the entry '{name}' is damaged");
        var start = entry.HeaderOffset + EntryHeaderSize
            + BinaryPrimitives.ReadUInt16LittleEndian(header[26..]) + BinaryPrimitives.ReadUInt16LittleEndian(header[28..]);
        if (start + entry.CompressedSize > length)
            throw new InvalidDataException("it is truncated");
        var content = GC.AllocateUninitializedArray<byte>(entry.Size);
        if (entry.IsDeflated)
            Inflate(start, entry.CompressedSize, content);
        else
            ReadAt(start, content);
        if (Crc32.HashToUInt32(content) != entry.Checksum)
            throw new InvalidDataException($"the entry '{name}' is damaged");
        return content;
    }

    /// <summary>The CRC-32 of an entry's content, without reading that.</summary>
    public uint ChecksumOf(string name) => entries[name].Checksum;

    public void Dispose() => file.Dispose();

    private void Inflate(long start, int compressedSize, byte[] content)
    {
        var compressed = ArrayPool<byte>.Shared.Rent(compressedSize);
        try
        {
            ReadAt(start, compressed.AsSpan(0, compressedSize));
            using var inflater = new DeflateStream(new MemoryStream(compressed, 0, compressedSize), CompressionMode.Decompress);
            inflater.ReadExactly(content);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(compressed);
        }
    }

    private void ReadDirectory()
    {
        length = RandomAccess.GetLength(file);
        var tail = new byte[Math.Min(length, EndSize + MaxCommentLength)];
        ReadAt(length - tail.Length, tail);
        var end = tail.Length - EndSize;
        while (end >= 0 && BinaryPrimitives.ReadUInt32LittleEndian(tail.AsSpan(end)) != EndSignature)
            end--;
        if (end < 0)
            throw new InvalidDataException("it is truncated or not a bundle");
        var count = BinaryPrimitives.ReadUInt16LittleEndian(tail.AsSpan(end + 10));
        var size = BinaryPrimitives.ReadUInt32LittleEndian(tail.AsSpan(end + 12));
        var offset = BinaryPrimitives.ReadUInt32LittleEndian(tail.AsSpan(end + 16));
        if (offset + (long)size > length)
            throw new InvalidDataException("its directory is damaged");
        UnpackLimit.Check(size);
        var directory = new byte[size];
        ReadAt(offset, directory);
        ReadOnlySpan<byte> rest = directory;
        for (var i = 0; i < count; i++)
            rest = rest[ReadEntry(rest)..];
    }

    private int ReadEntry(ReadOnlySpan<byte> header)
    {
        if (header.Length < DirectoryHeaderSize || BinaryPrimitives.ReadUInt32LittleEndian(header) != DirectorySignature)
            throw new InvalidDataException("its directory is damaged");
        var method = BinaryPrimitives.ReadUInt16LittleEndian(header[10..]);
        var nameLength = BinaryPrimitives.ReadUInt16LittleEndian(header[28..]);
        var headerLength = DirectoryHeaderSize + nameLength
            + BinaryPrimitives.ReadUInt16LittleEndian(header[30..]) + BinaryPrimitives.ReadUInt16LittleEndian(header[32..]);
        var compressedSize = BinaryPrimitives.ReadInt32LittleEndian(header[20..]);
        var size = BinaryPrimitives.ReadInt32LittleEndian(header[24..]);
        // Deflate can't expand data by more than this ratio, so a larger size is forged.
        const long maxDeflateRatio = 1032;
        if (header.Length < headerLength || compressedSize < 0 || size < 0 || method is not (0 or 8) || size > compressedSize * (method == 0 ? 1 : maxDeflateRatio))
            throw new InvalidDataException("its directory is damaged");
        var name = Encoding.UTF8.GetString(header.Slice(DirectoryHeaderSize, nameLength));
        entries[name] = new ArchiveEntry(
            BinaryPrimitives.ReadUInt32LittleEndian(header[42..]), compressedSize, size, BinaryPrimitives.ReadUInt32LittleEndian(header[16..]), method == 8);
        return headerLength;
    }

    private void ReadAt(long offset, Span<byte> target)
    {
        while (target.Length > 0)
        {
            var read = RandomAccess.Read(file, target, offset);
            if (read == 0)
                throw new InvalidDataException("it is truncated");
            offset += read;
            target = target[read..];
        }
    }
}
