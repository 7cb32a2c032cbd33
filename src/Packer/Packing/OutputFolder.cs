using System.Text;

namespace Packer;

/// <summary>An output folder that ends up holding exactly this run's files. It is unchanged until <see cref="Finish"/>.</summary>
internal sealed class OutputFolder(string path, StagingFolder staging)
{
    private readonly SortedSet<string> names = new(StringComparer.Ordinal);
    private readonly List<(string Name, string Source)> changed = [];

    /// <summary>The paths of all files of this run, with "/" as separator.</summary>
    public IReadOnlyCollection<string> Names => names;

    public string PathOf(string name) => SafePath.Join(path, name);

    /// <param name="name">The file's path, with "/" as separator.</param>
    /// <param name="content">What it holds.</param>
    public void Put(string name, byte[] content)
    {
        var file = staging.NewPath();
        File.WriteAllBytes(file, content);
        Move(name, file);
    }

    public void Put(string name, string text) => Put(name, Encoding.UTF8.GetBytes(text));

    public void Copy(string name, string source)
    {
        var copy = staging.NewPath();
        File.Copy(source, copy, overwrite: true);
        Move(name, copy);
    }

    /// <summary>Moves a file here when all are ready.</summary>
    public void Move(string name, string source)
    {
        names.Add(name);
        changed.Add((name, source));
    }

    /// <summary>Whether an earlier run has left a file of this name and size.</summary>
    public bool Has(string name, long size) => new FileInfo(PathOf(name)) is { Exists: true } file && file.Length == size;

    /// <summary>Keeps a file of an earlier run.</summary>
    public void Keep(string name) => names.Add(name);

    /// <summary>
    /// Moves the new files into their places, in the order in which they were put, and deletes the old ones. A file that tells of
    /// others is put after them, so that whoever reads it finds them, even if the run is interrupted.
    /// </summary>
    public void Finish()
    {
        foreach (var (name, source) in changed)
        {
            var target = PathOf(name);
            MakeRoom(target);
            // A running game may read the old file: it is replaced, never written over.
            File.Move(source, target, overwrite: true);
        }
        foreach (var file in Directory.GetFiles(Directory.CreateDirectory(path).FullName, "*", SearchOption.AllDirectories))
        {
            if (!names.Contains(Path.GetRelativePath(path, file).Replace('\\', '/')))
                File.Delete(file);
        }
    }

    /// <summary>Makes the folder of a file. What an earlier run has left may have the name of a folder that is needed now, or the other way round.</summary>
    private void MakeRoom(string target)
    {
        if (Directory.Exists(target))
            Directory.Delete(target, recursive: true);
        var folder = Path.GetDirectoryName(target)!;
        for (var parent = folder; parent.Length > path.Length; parent = Path.GetDirectoryName(parent)!)
        {
            if (File.Exists(parent))
                File.Delete(parent);
        }
        Directory.CreateDirectory(folder);
    }
}
