namespace Engine;

// Opening files and the set of open bundles.
public sealed partial class Bundle
{
    private static readonly List<Bundle> OpenBundles = [];

    /// <summary>All open bundles in the order in which they were opened.</summary>
    public static IReadOnlyList<Bundle> All => OpenBundles;

    /// <summary>Opens a file. One that is missing, cut short or no bundle gives none and a warning.</summary>
    public static Bundle? Open(string path)
    {
        var (archive, contents, error) = Inspect(path);
        if (archive is not null)
            return new Bundle(archive, contents!);
        Log.Warning(error!);
        return null;
    }

    /// <summary>Like <see cref="Open(string)"/>, but a worker reads the file.</summary>
    public static BundleOpening OpenAsync(string path)
    {
        var opening = new BundleOpening();
        Task.Run(() =>
        {
            var (archive, contents, error) = Inspect(path);
            MainThread.Post(() =>
            {
                if (error is not null)
                    Log.Warning(error);
                opening.Finish(archive is null ? null : new Bundle(archive, contents!), error);
            });
        });
        return opening;
    }

    public static void CloseAll(bool destroyObjects)
    {
        while (OpenBundles.Count > 0)
            OpenBundles[^1].Close(destroyObjects);
    }

    /// <summary>
    /// Ends one asset while its bundle stays open, unless another loaded asset refers to it. The next load makes it anew.
    /// </summary>
    public static void Unload(EngineObject asset)
    {
        var all = OpenBundles.SelectMany(static bundle => bundle.Objects);
        if (all.FirstOrDefault(stored => stored.Holds(asset)) is { } own && !all.Any(stored => stored.RefersTo(own)))
            own.Release(destroy: true);
    }

    /// <summary>Unloads every asset that came from a bundle and that nobody uses any more. Takes a full garbage collection.</summary>
    public static void SweepUnused()
    {
        foreach (var bundle in OpenBundles)
        {
            foreach (var stored in bundle.Objects)
                stored.Weaken();
        }
        GC.Collect();
        GC.WaitForPendingFinalizers();
        foreach (var bundle in OpenBundles)
        {
            foreach (var stored in bundle.Objects)
                stored.Recover();
        }
    }

    private static (Archive? Archive, BundleContents? Contents, string? Error) Inspect(string path)
    {
        Archive? archive = null;
        try
        {
            archive = Archive.Open(path);
            return (archive, BundleContents.Parse(archive.Read(BundleContents.EntryName)), null);
        }
        catch (Exception e)
        {
            archive?.Dispose();
            return (null, null, $"'{path}' can't be opened as a bundle: {e.Message}");
        }
    }
}
