using System.Text;

namespace Engine;

/// <summary>
/// Writes a ZIP file from entries that are compressed already, so that many threads can compress them; ZipArchive can't take such
/// entries. The counterpart of <see cref="Archive"/>.
/// </summary>
/// <param name="body">Holds the entries until all are known. If it is a file, an archive can be larger than the memory.</param>
internal sealed class ArchiveWriter(Stream body)
{
    /// <summary>The format counts entries in 16 bits.</summary>
    public const int MaxEntries = ushort.MaxValue;

    /// <summary>The format counts bytes in 32 bits.</summary>
    private const long MaxLength = uint.MaxValue;

    private const ushort Version = 20;
    private const ushort MadeOnUnix = 3 << 8;
    private const ushort Utf8Names = 0x800;
    private const ushort Deflated = 8;
    private const uint ReadableFile = 0x81a40000; // a regular file, rw-r--r--

    /// <summary>The first day that the format knows. A real date would make each build differ.</summary>
    private const uint FixedDate = 0x00210000;

    /// <summary>The headers of the directory, without their last fields: the offset, and the name, which comes after it.</summary>
    private readonly List<(byte[] Header, long Offset, byte[] Name)> directory = [];

    /// <exception cref="InvalidDataException">The archive would be too large for the format.</exception>
    public void Add(string name, PackedEntry entry)
    {
        directory.Add(Write(body, name, entry));
        CheckLength(body.Position);
    }

    /// <summary>Writes the whole file, with one more entry in front.</summary>
    /// <inheritdoc cref="Add"/>
    public void WriteTo(Stream target, string firstName, PackedEntry firstEntry)
    {
        var first = Write(target, firstName, firstEntry);
        var shift = target.Position;
        body.Position = 0;
        body.CopyTo(target);
        var start = target.Position;
        using var writer = new BinaryWriter(target, Encoding.UTF8, leaveOpen: true);
        Write(writer, first, 0);
        foreach (var entry in directory)
            Write(writer, entry, shift);
        var length = target.Position - start;
        writer.Write("PK\x5\x6"u8);
        writer.Write(0); // the numbers of disks
        writer.Write((ushort)(directory.Count + 1));
        writer.Write((ushort)(directory.Count + 1));
        writer.Write((uint)length);
        writer.Write((uint)start);
        writer.Write((ushort)0); // no comment
        CheckLength(target.Position);
    }

    private static void CheckLength(long length)
    {
        if (length > MaxLength)
            throw new InvalidDataException("it has more than 4 GB");
    }

    private static void Write(BinaryWriter writer, (byte[] Header, long Offset, byte[] Name) entry, long shift)
    {
        writer.Write("PK\x1\x2"u8);
        writer.Write((ushort)(Version | MadeOnUnix));
        writer.Write(entry.Header);
        writer.Write(new byte[6]); // no comment, the first disk, no attributes of its own
        writer.Write(ReadableFile);
        writer.Write((uint)(entry.Offset + shift));
        writer.Write(entry.Name);
    }

    /// <summary>Writes an entry with its header, and returns what the directory repeats of it.</summary>
    private static (byte[] Header, long Offset, byte[] Name) Write(Stream stream, string name, PackedEntry entry)
    {
        var offset = stream.Position;
        var bytes = Encoding.UTF8.GetBytes(name);
        var header = new MemoryStream();
        using var writer = new BinaryWriter(header);
        writer.Write(Version);
        writer.Write(Ascii.IsValid(name) ? (ushort)0 : Utf8Names);
        writer.Write(entry.IsDeflated ? Deflated : (ushort)0);
        writer.Write(FixedDate);
        writer.Write(entry.Checksum);
        writer.Write(entry.Data.Length);
        writer.Write(entry.Size);
        writer.Write((ushort)bytes.Length);
        writer.Write((ushort)0); // no extra field
        stream.Write("PK\x3\x4"u8);
        stream.Write(header.GetBuffer().AsSpan(0, (int)header.Length));
        stream.Write(bytes);
        stream.Write(entry.Data.Span);
        return (header.ToArray(), offset, bytes);
    }
}
