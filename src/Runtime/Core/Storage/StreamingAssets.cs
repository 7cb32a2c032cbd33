using System.Text;

namespace Brennik;

/// <summary>Reads the files that ship with the game. These never change, so each folder is listed only once.</summary>
[ScriptType]
[OutlivesRestart]
public static class StreamingAssets
{
    private static readonly Dictionary<string, HashSet<string>> FolderLookup = new(StringComparer.Ordinal);

    /// <summary>The whole file as 7-bit ASCII; any other byte becomes "?". A missing file is an error.</summary>
    [ScriptMember]
    public static string ReadAllText(string filePath) => Encoding.ASCII.GetString(File.ReadAllBytes(Locate(filePath)));

    /// <summary>Whether there is a file or folder of this very name.</summary>
    [ScriptMember]
    public static bool Existed(string filePath)
    {
        var slash = filePath.LastIndexOf('/');
        return GetFilesInDir(slash < 0 ? "" : filePath[..slash]).Contains(filePath[(slash + 1)..]);
    }

    /// <summary>The names of all files and folders in a folder; empty for a missing folder.</summary>
    public static IReadOnlySet<string> GetFilesInDir(string dir)
    {
        var path = Locate(dir);
        if (!FolderLookup.TryGetValue(path, out var names))
        {
            var folder = new DirectoryInfo(path);
            names = folder.Exists ? [.. folder.EnumerateFileSystemInfos().Select(entry => entry.Name)] : [];
            FolderLookup.Add(path, names);
        }
        return names;
    }

    private static string Locate(string path) =>
        path.Length == 0 ? Application.StreamingAssetsFolder : SafePath.Join(Application.StreamingAssetsFolder, path);
}
