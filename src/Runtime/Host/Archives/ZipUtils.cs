using ICSharpCode.SharpZipLib.Zip;
using Archive = ICSharpCode.SharpZipLib.Zip.ZipFile;

namespace Brennik;

/// <summary>Packs files and folders into archives for the scripts, and unpacks them.</summary>
[ScriptType(MessageName = "ZipUtils")]
public static class ZipUtils
{
    private static readonly StringCodec Utf8Names = StringCodec.FromCodePage(65001);

    /// <summary>Packs one file.</summary>
    /// <param name="fileToZip">The file.</param>
    /// <param name="zipedPath">The folder that gets the archive.</param>
    /// <param name="zipedFileName">The archive's name without extension; that of the file if empty.</param>
    /// <param name="action">Called after success.</param>
    /// <param name="compressionLevel">From 0 to 9.</param>
    /// <param name="blockSize">Bytes that are copied at a time.</param>
    /// <param name="isEncrypt">Protects the archive with the password of the settings.</param>
    [ScriptMember]
    public static void ZipFile(string fileToZip, string zipedPath, string zipedFileName = "", Action? action = null, int compressionLevel = 5, int blockSize = 2048, bool isEncrypt = false)
    {
        fileToZip = fileToZip.Replace('\\', '/');
        if (!File.Exists(fileToZip))
            throw new FileNotFoundException($"指定要压缩的文件: {fileToZip} 不存在!");
        var fileName = fileToZip[(fileToZip.LastIndexOf('/') + 1)..];
        using (var source = File.OpenRead(fileToZip)) // held first, so that an archive of the same name can't replace it
        using (var archive = Create(zipedPath.Replace('\\', '/'), zipedFileName.Length > 0 ? zipedFileName : Path.GetFileNameWithoutExtension(fileName), isEncrypt))
        {
            archive.SetLevel(Math.Clamp(compressionLevel, 0, 9));
            archive.PutNextEntry(new ZipEntry(fileName) { DateTime = DateTime.Now });
            source.CopyTo(archive, Math.Max(blockSize, 1));
        }
        action.Raise();
    }

    /// <summary>Packs a folder recursively; empty folders are left out.</summary>
    [ScriptMember]
    public static void ZipDirectory(string directoryToZip, string zipedPath, string zipedFileName = "", Action? action = null, bool isEncrypt = false)
    {
        if (!Directory.Exists(directoryToZip))
            throw new DirectoryNotFoundException($"指定的目录: {directoryToZip} 不存在!");
        var name = zipedFileName.Length > 0 ? zipedFileName : new DirectoryInfo(directoryToZip).Name;
        using (var archive = Create(zipedPath, name, isEncrypt))
            Add(directoryToZip, archive, "", Path.GetFullPath(PathOf(zipedPath, name)));
        action.Raise();
    }

    /// <summary>Adds what is in a folder to an open archive.</summary>
    public static void ZipSetp(string strDirectory, ZipOutputStream s, string parentPath) => Add(strDirectory, s, parentPath, own: "");

    /// <summary>
    /// Unpacks an archive into a folder. Entries that would land outside it are left out; an archive that doesn't fit on the disk is refused.
    /// </summary>
    [ScriptMember]
    public static void UnZip(string zipFile, string targetDirectory, Action? action = null, string password = "", bool overWrite = true)
    {
        targetDirectory = targetDirectory.Replace('\\', '/');
        if (!Directory.Exists(targetDirectory))
            throw new DirectoryNotFoundException($"指定的目录: {targetDirectory} 不存在!");
        try
        {
            using var archive = new Archive(zipFile.Replace('\\', '/'), Utf8Names);
            if (password.Length > 0)
                archive.Password = password;
            archive.Extract(FindFiles(archive, targetDirectory, overWrite), targetDirectory);
        }
        catch (IndexOutOfRangeException e)
        {
            // The ZIP library doesn't check all that it reads.
            throw new InvalidDataException($"The archive '{zipFile}' is damaged.", e);
        }
        action.Raise();
    }

    /// <param name="folder">What to add.</param>
    /// <param name="archive">Where to.</param>
    /// <param name="parentPath">Comes before the names.</param>
    /// <param name="own">The archive's file, which may lie in the folder.</param>
    private static void Add(string folder, ZipOutputStream archive, string parentPath, string own)
    {
        foreach (var entry in new DirectoryInfo(folder).EnumerateFileSystemInfos())
        {
            if (entry is DirectoryInfo inner)
            {
                Add(inner.FullName, archive, $"{parentPath}{inner.Name}/", own);
                continue;
            }
            if (entry.FullName == own)
                continue;
            archive.PutNextEntry(new ZipEntry(parentPath + entry.Name) { DateTime = DateTime.Now });
            using var source = File.OpenRead(entry.FullName);
            source.CopyTo(archive);
        }
    }

    /// <summary>The entries to unpack, with their files; makes the folders that have entries of their own.</summary>
    private static List<(ZipEntry Entry, string Path)> FindFiles(Archive archive, string folder, bool overWrite)
    {
        var files = new List<(ZipEntry Entry, string Path)>();
        foreach (ZipEntry entry in archive)
        {
            if (!SafePath.TryJoin(folder, entry.Name, out var path))
                Log.Warning($"The archive's entry '{entry.Name}' points out of the folder and is left out.");
            else if (entry.IsDirectory)
                Directory.CreateDirectory(path);
            else if (overWrite || !File.Exists(path))
                files.Add((entry, path));
        }
        return files;
    }

    private static ZipOutputStream Create(string folder, string name, bool isEncrypt)
    {
        var archive = new ZipOutputStream(File.Create(PathOf(folder, name)), Utf8Names);
        if (isEncrypt)
            archive.Password = HostSettings.Current.ArchivePassword;
        return archive;
    }

    private static string PathOf(string folder, string name) => $"{folder}/{name}.zip";
}
