namespace Packer;

/// <summary>Makes bundles on all cores: files are imported and compressed side by side, and written one after the other.</summary>
internal sealed class BundleBuilder(GameFiles game)
{
    /// <summary>
    /// How many bytes of files, and how many files, may be in work or wait for their turn to be written. That bounds the memory,
    /// whatever the size of a bundle.
    /// </summary>
    private const long MaxPendingBytes = 64 * 1024 * 1024;
    private const int MaxPendingFiles = 256;

    private readonly Queue<(BundleFile Bundle, SourceFile File, long Size, Task<PackedObject[]> Import)> pending = new();
    private long pendingBytes;

    public void Build(IReadOnlyList<BundleFile> bundles)
    {
        // Bakers create engine objects, which only the main thread may do.
        var baking = new Dictionary<SourceFile, Task<PackedObject[]>>();
        foreach (var bundle in bundles)
        {
            foreach (var file in game.FilesOf(bundle.Name).Where(static file => Importers.For(file) is BakeImporter))
                baking[file] = new Task<PackedObject[]>(() => Import(file, bundle));
        }
        Parallel.ForEach(bundles, static bundle => bundle.Inputs.AddOwnFiles());
        var building = Task.Run(() =>
        {
            foreach (var bundle in bundles)
                Build(bundle, baking);
            while (pending.Count > 0)
                WriteNext();
        });
        foreach (var task in baking.Values)
            task.RunSynchronously();
        building.GetAwaiter().GetResult();
    }

    private static PackedObject[] Import(SourceFile file, BundleFile bundle)
    {
        try
        {
            return [.. Importers.For(file).Import(file, bundle.Inputs).Select(PackedObject.Of)];
        }
        catch (Exception e)
        {
            // The libraries that parse foreign formats throw exceptions of any type on malformed files.
            bundle.Fail(e is PackException ? e.Message : $"{file.FullPath}: {e.Message}");
            return [];
        }
    }

    private void Build(BundleFile bundle, Dictionary<SourceFile, Task<PackedObject[]>> baking)
    {
        foreach (var file in game.FilesOf(bundle.Name))
        {
            var size = new FileInfo(file.FullPath).Length;
            while (pending.Count > 0 && (pendingBytes + size > MaxPendingBytes || pending.Count >= MaxPendingFiles))
                WriteNext();
            pending.Enqueue((bundle, file, size, baking.GetValueOrDefault(file) ?? Task.Run(() => Import(file, bundle))));
            pendingBytes += size;
        }
    }

    private void WriteNext()
    {
        var (bundle, file, size, import) = pending.Dequeue();
        bundle.Add(file, import.GetAwaiter().GetResult());
        pendingBytes -= size;
        if (ReferenceEquals(file, game.FilesOf(bundle.Name)[^1]))
            bundle.Finish();
    }
}
