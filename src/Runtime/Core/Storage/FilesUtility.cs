namespace SrpEngine;

/// <summary>File operations that take a missing file or folder as an empty one. Paths have forward slashes.</summary>
public static class FilesUtility
{
    /// <summary>The file's path below a folder.</summary>
    public static string RelativePath(string directory, string file) =>
        Forward(Path.GetFullPath(file))[(Forward(Path.GetFullPath(directory)).TrimEnd('/').Length + 1)..];

    /// <summary>The relative path from one file to another, in URI form.</summary>
    public static string FileRelativePath(string file1, string file2) => new Uri(file1).MakeRelativeUri(new Uri(file2)).ToString();

    /// <returns>False, after a log line, if the file is still there.</returns>
    public static bool DeleteFile(string path) => Try(() =>
    {
        if (File.Exists(path))
            File.Delete(path);
    });

    /// <summary>Deletes all that a folder holds, and the folder itself if asked to.</summary>
    /// <returns>False, after a log line, if something is still there.</returns>
    public static bool DeleteDirectory(string path, bool includeRootDir) => !Directory.Exists(path) || Try(() =>
    {
        Directory.Delete(path, recursive: true);
        if (!includeRootDir)
            Directory.CreateDirectory(path);
    });

    public static void CopyFile(string source, string dest, bool overwritten = false)
    {
        InsureDirectory(dest);
        File.Copy(source, dest, overwritten);
    }

    /// <summary>Copies a folder with all below it.</summary>
    /// <returns>False, after a log line, if the copy isn't complete.</returns>
    public static bool CopyDirectory(string source, string dest, bool overwritten = false) => Try(() => CopyTree(source, dest, overwritten));

    /// <summary>Creates the parent directory of a file.</summary>
    public static void InsureDirectory(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } parent)
            Directory.CreateDirectory(parent);
    }

    public static void CreateDirectory(string path) => Directory.CreateDirectory(path);

    public static bool IsFileExists(string path) => File.Exists(path);

    public static bool IsDirectoryExists(string path) => Directory.Exists(path);

    public static string? GetDirectoryName(string path) => Path.GetDirectoryName(path);

    public static string GetFileName(string path) => Path.GetFileName(path);

    public static string[] ReadLines(string path) => ReadAllLines(path);

    public static string[] ReadAllLines(string path) => File.Exists(path) ? File.ReadAllLines(path) : [];

    public static string ReadAllText(string path) => File.Exists(path) ? File.ReadAllText(path) : "";

    public static void WriteAllText(string path, string contents)
    {
        InsureDirectory(path);
        File.WriteAllText(path, contents);
    }

    public static void WriteAllLines(string path, string[] lines)
    {
        InsureDirectory(path);
        File.WriteAllLines(path, lines);
    }

    public static string[] GetFiles(string path, string searchPattern, SearchOption option) =>
        Directory.Exists(path) ? Directory.GetFiles(path, searchPattern, option) : [];

    /// <param name="path">The file; a missing one has the size 0.</param>
    /// <param name="unit">"kb" for whole kilobytes, "mb" for megabytes, anything else for bytes.</param>
    public static float GetFileSize(string path, string unit)
    {
        var file = new FileInfo(path);
        if (!file.Exists)
            return 0f;
        return unit switch
        {
            "kb" => file.Length / 1024,
            "mb" => file.Length / 1024f / 1024f,
            _ => file.Length,
        };
    }

    /// <summary>Whether the file starts with a UTF-8 byte-order mark; the file stays as it is.</summary>
    public static bool TryDelBom(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> head = stackalloc byte[3];
        return file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length && head.SequenceEqual("\uFEFF"u8);
    }

    /// <summary>The part of a path before its slash number <paramref name="depth"/> from the left, or before the last one.</summary>
    public static string GetL2RDirPath(string path, int depth)
    {
        var end = -1;
        for (; depth > 0 && path.IndexOf('/', end + 1) is var next and >= 0; depth--)
            end = next;
        return end < 0 ? path : path[..end];
    }

    /// <summary>The part of a path before its slash number <paramref name="depth"/> from the right, or before the first one.</summary>
    public static string GetR2LDirPath(string path, int depth)
    {
        for (; depth > 0 && path.LastIndexOf('/') is var end and >= 0; depth--)
            path = path[..end];
        return path;
    }

    /// <summary>The last name in <see cref="GetR2LDirPath"/>.</summary>
    public static string GetR2LDirName(string path, int depth) => depth > 0 ? Path.GetFileName(GetR2LDirPath(path, depth)) : path;

    private static bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
            return false;
        }
    }

    private static string Forward(string path) => path.Replace('\\', '/');

    private static void CopyTree(string source, string dest, bool overwritten)
    {
        // Listed before anything is made, so that a copy into a folder of its own doesn't copy itself.
        var files = Directory.GetFiles(source);
        var directories = Directory.GetDirectories(source);
        Directory.CreateDirectory(dest);
        foreach (var file in files)
            File.Copy(file, Path.Combine(dest, Path.GetFileName(file)), overwritten);
        foreach (var directory in directories)
            CopyTree(directory, Path.Combine(dest, Path.GetFileName(directory)), overwritten);
    }
}
