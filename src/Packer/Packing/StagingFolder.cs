namespace Packer;

/// <summary>
/// Holds finished bundles, named by their hashes, until all are finished and take their places together. After an error they stay,
/// so that the next run needn't make them again.
/// </summary>
internal sealed class StagingFolder(string path)
{
    private const string TemporaryPrefix = "unfinished-";

    private int lastTemporary;

    public bool Exists => Directory.Exists(path);

    public string PathOf(PackedBundle bundle) => Path.Join(path, bundle.Hash.ToString());

    public bool Has(PackedBundle bundle) => new FileInfo(PathOf(bundle)) is { Exists: true } file && file.Length == bundle.Size;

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

    private FileStream Create(FileOptions options)
    {
        Directory.CreateDirectory(path);
        var file = Path.Join(path, $"{TemporaryPrefix}{Interlocked.Increment(ref lastTemporary)}");
        return new FileStream(file, FileMode.Create, FileAccess.ReadWrite, FileShare.Read | FileShare.Delete, bufferSize: 1 << 16, options);
    }
}
