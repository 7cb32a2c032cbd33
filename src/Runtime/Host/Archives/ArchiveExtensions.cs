using ICSharpCode.SharpZipLib.Checksum;
using ICSharpCode.SharpZipLib.Zip;

namespace Brennik;

internal static class ArchiveExtensions
{
    private const int BlockSize = 64 * 1024; // bytes

    /// <summary>Writes entries into files. One that is damaged ends it, and its file keeps what it had.</summary>
    /// <param name="archive">The archive.</param>
    /// <param name="files">The entries and their files.</param>
    /// <param name="folder">An existing folder on the disk that gets the files.</param>
    /// <exception cref="InvalidDataException">The bytes aren't those that were packed.</exception>
    /// <exception cref="IOException">The disk has no room for all of them; nothing was written then.</exception>
    public static void Extract(this ZipFile archive, IReadOnlyCollection<(ZipEntry Entry, string Path)> files, string folder)
    {
        // A few kilobytes can unpack to more than any disk holds, and their sum to more than an integer does.
        double growth = 0, needed = 0;
        foreach (var (entry, path) in files)
        {
            // An old file goes only when the new one is whole.
            needed = Math.Max(needed, growth + entry.Size);
            growth += entry.Size - (File.Exists(path) ? new FileInfo(path).Length : 0);
        }
        var free = new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace;
        if (needed > free)
            throw new IOException($"The archive needs {needed:0} bytes to unpack, but the disk has room for {free}.");
        foreach (var (entry, path) in files)
            archive.Extract(entry, path);
    }

    private static void Extract(this ZipFile archive, ZipEntry entry, string path)
    {
        using var source = archive.GetInputStream(entry);
        using var target = StagingFolder.CreateFile(path);
        var block = new byte[BlockSize];
        var sum = new Crc32();
        var left = entry.Size;
        while (source.Read(block) is > 0 and var count)
        {
            if ((left -= count) < 0)
                throw new InvalidDataException($"The archive's entry '{entry.Name}' is larger than it says.");
            sum.Update(new ArraySegment<byte>(block, 0, count));
            target.Write(block.AsSpan(0, count));
        }
        // The ZIP library doesn't verify the CRC itself.
        if (entry.HasCrc && entry.AESKeySize == 0 && entry.Crc != sum.Value)
            throw new InvalidDataException($"The archive's entry '{entry.Name}' is damaged.");
        target.Commit();
    }
}
