namespace Packer;

/// <summary>
/// Holds what goes into the output until all is there and can take its place together: finished bundles, named by their hashes, and
/// other files. After an error the bundles stay, so that the next run needn't make them again.
/// </summary>
internal sealed class StagingFolder(string path)
{
    private int lastFile;

    public string PathOf(PackedBundle bundle) => Path.Join(path, bundle.Hash.ToString());

    public bool Has(PackedBundle bundle) => new FileInfo(PathOf(bundle)) is { Exists: true } file && file.Length == bundle.Size;

    /// <summary>A path for another file.</summary>
    public string NewPath()
    {
        Directory.CreateDirectory(path);
        return Path.Join(path, $"file-{Interlocked.Increment(ref lastFile)}");
    }

    /// <summary>An empty file that is deleted when it is closed.</summary>
    public FileStream CreateTemporary() => Create(FileOptions.DeleteOnClose);

    /// <exception cref="InvalidDataException">The bundle is too large to be opened.</exception>
    public PackedBundle Add(string name, BundleWriter writer, IReadOnlyList<string> uses)
    {
        using var file = Create(FileOptions.None);
        try
        {
            writer.Write(file);
            file.Position = 0;
            var bundle = new PackedBundle(name, Hash128.Of(file), file.Length, uses);
            File.Move(file.Name, PathOf(bundle), overwrite: true);
            return bundle;
        }
        catch
        {
            File.Delete(file.Name);
            throw;
        }
    }

    /// <summary>Deletes everything but these bundles.</summary>
    public void Clear(IEnumerable<PackedBundle>? except = null)
    {
        if (!Directory.Exists(path))
            return;
        var kept = (except ?? []).Select(PathOf).ToHashSet();
        foreach (var file in Directory.GetFiles(path).Where(file => !kept.Contains(file)))
            File.Delete(file);
        if (kept.Count == 0)
            Directory.Delete(path);
    }

    private FileStream Create(FileOptions options) =>
        new(NewPath(), FileMode.Create, FileAccess.ReadWrite, FileShare.Read | FileShare.Delete, bufferSize: 1 << 16, options);
}
