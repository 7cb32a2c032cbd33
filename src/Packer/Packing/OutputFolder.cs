using System.Text;

namespace Packer;

/// <summary>An output folder that ends up holding exactly this run's files. It is unchanged until <see cref="Finish"/>.</summary>
internal sealed class OutputFolder(string path)
{
    private readonly SortedSet<string> names = new(StringComparer.Ordinal);
    private readonly List<(string Name, Action<string> Write)> changed = [];

    /// <summary>The paths of all files of this run, with "/" as separator.</summary>
    public IReadOnlyCollection<string> Names => names;

    public string PathOf(string name) => SafePath.Join(path, name);

    public void Put(string name, byte[] content) => Put(name, target => File.WriteAllBytes(target, content));

    public void Put(string name, string text) => Put(name, Encoding.UTF8.GetBytes(text));

    /// <param name="name">The file's path, with "/" as separator.</param>
    /// <param name="write">Writes the file to a path; runs in <see cref="Finish"/>.</param>
    public void Put(string name, Action<string> write)
    {
        names.Add(name);
        changed.Add((name, write));
    }

    /// <summary>Whether an earlier run has left a file of this name and size.</summary>
    public bool Has(string name, long size) => new FileInfo(PathOf(name)) is { Exists: true } file && file.Length == size;

    /// <summary>Keeps a file of an earlier run.</summary>
    public void Keep(string name) => names.Add(name);

    /// <summary>
    /// Writes the new files, in the order in which they were put, and deletes the old ones. A file that tells of others is put after
    /// them, so that whoever reads it finds them, even if the run is interrupted.
    /// </summary>
    public void Finish()
    {
        // Beside the folder, because whoever lists that shall see whole files only.
        var temporary = path + ".new";
        foreach (var (name, write) in changed)
        {
            var target = PathOf(name);
            MakeRoom(target);
            write(temporary);
            // A running game may read the old file: it is replaced, never written over.
            File.Move(temporary, target, overwrite: true);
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
