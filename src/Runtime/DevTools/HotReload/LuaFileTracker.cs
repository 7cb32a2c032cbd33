namespace Brennik;

/// <summary>Finds changed Lua source files by their last-write times.</summary>
internal sealed class LuaFileTracker
{
    private const string Extension = ".lua";

    private readonly Dictionary<string, long> fileModifyTimeDic = new(StringComparer.Ordinal);

    /// <summary>The path of a file relative to the source folder, with "/" separators and without its extension.</summary>
    public static string ModulePath(string folder, string file) => Path.GetRelativePath(folder, file).Replace('\\', '/')[..^Extension.Length];

    /// <summary>The form in which the scripts receive several modules: dotted names, each followed by "|".</summary>
    public static string JoinModules(IEnumerable<string> modulePaths) => string.Concat(modulePaths.Select(static path => path.Replace('/', '.') + "|"));

    /// <summary>Records a file's time; returns whether it is new or has changed.</summary>
    public bool Record(string path)
    {
        var time = File.GetLastWriteTimeUtc(path).ToFileTimeUtc();
        var isChanged = !fileModifyTimeDic.TryGetValue(path, out var recorded) || recorded != time;
        fileModifyTimeDic[path] = time;
        return isChanged;
    }

    /// <summary>Lets the next scan report a file again.</summary>
    public void Forget(string path) => fileModifyTimeDic.Remove(path);

    /// <summary>The full paths of the recorded files that have changed, which are recorded again. Deleted ones are forgotten.</summary>
    public List<string> TakeChanged()
    {
        foreach (var path in fileModifyTimeDic.Keys)
        {
            if (!File.Exists(path))
                fileModifyTimeDic.Remove(path);
        }
        return [.. fileModifyTimeDic.Keys.ToArray().Where(Record)];
    }

    /// <summary>The full paths of the new and changed files anywhere in a folder, which are recorded.</summary>
    public List<string> Scan(string folder) => Directory.Exists(folder)
        ? [.. Directory.EnumerateFiles(Path.GetFullPath(folder), $"*{Extension}", SearchOption.AllDirectories).Where(static file => !IsHidden(file)).Where(Record)]
        : [];

    // Editors lock and back up files under such names beside them.
    private static bool IsHidden(string file) => Path.GetFileName(file.AsSpan()).StartsWith('.');

    /// <summary>Like <see cref="Scan"/>, but returns module paths.</summary>
    public List<string> ScanModules(string folder) => Scan(folder).ConvertAll(file => ModulePath(folder, file));
}
