namespace Packer;

/// <summary>A folder that in the end holds exactly what was put there in this run.</summary>
public sealed class OutputFolder(string path)
{
    private readonly SortedSet<string> names = new(StringComparer.Ordinal);

    /// <summary>All that was put here, with "/" between folders.</summary>
    public IReadOnlyCollection<string> Names => names;

    public void Put(string name, ReadOnlySpan<byte> content)
    {
        var target = PathOf(name);
        names.Add(name);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        // A running game may read the old file: it is replaced, never written over.
        var aside = target + ".new";
        File.WriteAllBytes(aside, content);
        File.Move(aside, target, overwrite: true);
    }

    public void Put(string name, string text) => Put(name, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Keeps a file of an earlier run; false if there is none.</summary>
    public bool Keep(string name, long size)
    {
        var file = new FileInfo(PathOf(name));
        if (!file.Exists || file.Length != size)
            return false;
        names.Add(name);
        return true;
    }

    /// <summary>Removes what earlier runs have left.</summary>
    public void Clean()
    {
        foreach (var file in Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories))
        {
            if (!names.Contains(Path.GetRelativePath(path, file).Replace('\\', '/')))
                File.Delete(file);
        }
    }

    private string PathOf(string name) => SafePath.Join(path, name);
}
