using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Joins a folder with a name that comes from outside: from bundles, lists, archives and servers. The result always lies
/// below the folder.
/// </summary>
public static class SafePath
{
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
