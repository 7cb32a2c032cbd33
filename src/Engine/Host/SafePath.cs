using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Checks paths and names that come from outside: from bundles, lists, archives, servers and other players.</summary>
public static class SafePath
{
    /// <summary>Whether a file has content to read. Devices and pipes, which might never end, have none.</summary>
    /// <exception cref="IOException">There is no such file.</exception>
    public static bool HasContent(string path)
    {
        var file = new FileInfo(path);
        if (file.LinkTarget is not null)
            file = new FileInfo(file.ResolveLinkTarget(returnFinalTarget: true)!.FullName);
        return file.Length > 0;
    }

    /// <summary>The absolute path of the name below the folder; a name that leads anywhere else is an error.</summary>
    public static string Join(string folder, string name) =>
        TryJoin(folder, name, out var path) ? path : throw new IOException($"The name '{name}' does not resolve to a path inside '{folder}'.");

    public static bool TryJoin(string folder, string name, [NotNullWhen(true)] out string? path)
    {
        path = null;
        if (name.Length == 0 || name.Contains('\0') || Path.IsPathRooted(name))
            return false;
        var root = Path.GetFullPath(folder).TrimEnd('/') + '/';
        var joined = Path.GetFullPath(root + name);
        if (joined.Length <= root.Length || !joined.StartsWith(root, StringComparison.Ordinal))
            return false;
        path = joined;
        return true;
    }
}
