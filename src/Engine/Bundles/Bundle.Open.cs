namespace Engine;

// Opening files and the set of open bundles.
public sealed partial class Bundle
{
    private static readonly List<Bundle> OpenBundles = [];

    /// <summary>All open bundles in the order in which they were opened.</summary>
    public static IReadOnlyList<Bundle> All => OpenBundles;

    /// <summary>The bundles in which references are resolved: the open ones and the built-in one.</summary>
    internal static IEnumerable<Bundle> Searchable => ProgramAssets.Bundle is { } own ? OpenBundles.Append(own) : OpenBundles;

    /// <summary>Opens a file. Returns null and logs a warning if it is missing, truncated or not a bundle.</summary>
    [ScriptMember] public static Bundle? Open(string path) => Open(path, isListed: true);

    /// <param name="path">The file.</param>
    /// <param name="isListed">False keeps the bundle out of <see cref="All"/>.</param>
    internal static Bundle? Open(string path, bool isListed) => Enter(Read(path, NewId()), isListed);

    /// <summary>Like <see cref="Open(string)"/>, but a worker reads the file.</summary>
    [ScriptMember]
    public static BundleOpenRequest OpenAsync(string path)
    {
        var opening = new BundleOpenRequest();
        var id = NewId();
        var reading = Task.Run(() => Read(path, id));
        MainThread.PostAfter(reading, () => opening.Finish(Enter(reading.Result, isListed: true), reading.Result.Error));
        return opening;
    }

    /// <summary>Whether a file is a bundle all of whose entries match their checksums. Reads the whole file; thread-safe.</summary>
    public static bool IsIntact(string path)
    {
        try
        {
            using var archive = Archive.Open(path);
            foreach (var line in BundleContents.Read(archive).Lines.Where(static line => line.Kind is not null))
                archive.Read(line.Entry);
            return true;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    [ScriptMember]
    public static void CloseAll(bool destroyObjects)
    {
        while (OpenBundles.Count > 0)
            OpenBundles[^1].Close(destroyObjects);
    }

    /// <summary>
    /// Ends one load of an asset. After the last one it is destroyed while its bundle stays open, unless another loaded asset refers to
    /// it. The next load recreates it.
    /// </summary>
    public static void Unload(EngineObject asset)
    {
        if (StoredObject.Find(asset) is { } own && own.EndUse() && OpenBundles.Contains(own.Bundle) && !OpenBundles.Exists(bundle => bundle.RefersTo(own)))
            own.Release(destroy: true);
    }

    /// <summary>Unloads every asset that came from a bundle and is no longer referenced. Runs a full garbage collection.</summary>
    [ScriptMember]
    public static void SweepUnused()
    {
        foreach (var bundle in Searchable)
        {
            foreach (var stored in bundle.Objects)
                stored.Weaken();
        }
        GC.Collect();
        GC.WaitForPendingFinalizers();
        foreach (var bundle in Searchable)
        {
            foreach (var stored in bundle.Objects)
                stored.Recover();
        }
    }

    private static Bundle? Enter((Bundle? Bundle, string? Error) file, bool isListed)
    {
        if (file.Error is not null)
            Log.Warning(file.Error);
        else if (isListed)
            OpenBundles.Add(file.Bundle!);
        return file.Bundle;
    }

    private static (Bundle? Bundle, string? Error) Read(string path, int instanceId)
    {
        Archive? archive = null;
        try
        {
            archive = Archive.Open(PackagePath.Resolve(path));
            return (new Bundle(instanceId, archive, BundleContents.Read(archive)), null);
        }
        catch (Exception e)
        {
            archive?.Dispose();
            return (null, $"'{path}' can't be opened as a bundle: {e.Message}");
        }
    }
}
