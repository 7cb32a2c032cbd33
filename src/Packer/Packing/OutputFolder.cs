namespace Packer;

/// <summary>An output folder that ends up holding exactly this run's files. It is unchanged until <see cref="Finish"/>.</summary>
public sealed class OutputFolder(string path)
{
    private readonly SortedSet<string> names = new(StringComparer.Ordinal);
    private readonly List<string> changed = [];

    /// <summary>The staging folder for new files.</summary>
    private readonly string staging = path + ".new";

    /// <summary>The paths of all files of this run, with "/" as separator.</summary>
    public IReadOnlyCollection<string> Names => names;

    public void Put(string name, ReadOnlySpan<byte> content)
    {
        var file = SafePath.Join(staging, name);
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

    /// <summary>Moves the staged files into place and deletes stale ones.</summary>
    public void Finish()
    {
        // Leftovers go first, because one may have the name of a folder that is needed now.
        foreach (var file in Directory.GetFiles(Directory.CreateDirectory(path).FullName, "*", SearchOption.AllDirectories))
        {
            if (!names.Contains(Path.GetRelativePath(path, file).Replace('\\', '/')))
                File.Delete(file);
        }
        foreach (var name in changed)
        {
            var target = SafePath.Join(path, name);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // A running game may read the old file: it is replaced, never written over.
            File.Move(SafePath.Join(staging, name), target, overwrite: true);
        }
        Directory.Delete(staging, recursive: true);
    }
}
