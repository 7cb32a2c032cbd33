namespace Packer;

/// <summary>A folder that in the end holds exactly what was put there in this run. Until then it stays as it was.</summary>
public sealed class OutputFolder(string path)
{
    private readonly SortedSet<string> names = new(StringComparer.Ordinal);
    private readonly List<string> changed = [];

    /// <summary>Where new files lie until all are there.</summary>
    private readonly string aside = path + ".new";

    /// <summary>All that was put here, with "/" between folders.</summary>
    public IReadOnlyCollection<string> Names => names;

    public void Put(string name, ReadOnlySpan<byte> content)
    {
        var file = SafePath.Join(aside, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
        names.Add(name);
        changed.Add(name);
    }

    public void Put(string name, string text) => Put(name, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Keeps a file of an earlier run; false if there is none.</summary>
    public bool Keep(string name, long size)
    {
        var file = new FileInfo(SafePath.Join(path, name));
        if (!file.Exists || file.Length != size)
            return false;
        names.Add(name);
        return true;
    }

    /// <summary>Gives the new files their places and removes what earlier runs have left.</summary>
    public void Finish()
    {
        foreach (var name in changed)
        {
            var target = SafePath.Join(path, name);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // A running game may read the old file: it is replaced, never written over.
            File.Move(SafePath.Join(aside, name), target, overwrite: true);
        }
        Directory.Delete(aside, recursive: true);
        foreach (var file in Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories))
        {
            if (!names.Contains(Path.GetRelativePath(path, file).Replace('\\', '/')))
                File.Delete(file);
        }
    }
}
