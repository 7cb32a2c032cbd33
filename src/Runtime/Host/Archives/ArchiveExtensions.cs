using ICSharpCode.SharpZipLib.Checksum;
using ICSharpCode.SharpZipLib.Zip;

namespace Brennik;

internal static class ArchiveExtensions
{
    private const int BlockSize = 64 * 1024; // bytes

    /// <summary>Writes an entry into a file, which keeps what it had if the entry is damaged.</summary>
    /// <exception cref="InvalidDataException">The bytes aren't those that were packed.</exception>
    public static void Extract(this ZipFile archive, ZipEntry entry, string path)
    {
        using var source = archive.GetInputStream(entry);
        using var target = StagingFolder.CreateFile(path);
        var block = new byte[BlockSize];
        var sum = new Crc32();
        while (source.Read(block) is > 0 and var count)
        {
            sum.Update(new ArraySegment<byte>(block, 0, count));
            target.Write(block.AsSpan(0, count));
        }
        // The ZIP library doesn't verify the CRC itself.
        if (entry.HasCrc && entry.AESKeySize == 0 && entry.Crc != sum.Value)
            throw new InvalidDataException($"The archive's entry '{entry.Name}' is damaged.");
        target.Commit();
    }
}
