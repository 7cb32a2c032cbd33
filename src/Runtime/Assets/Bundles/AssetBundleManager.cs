namespace Brennik;

/// <summary>
/// The registry of bundles: loads each with its dependencies, counts references, and unloads bundles that have been unreferenced for a while.
/// </summary>
internal sealed class AssetBundleManager(AssetBundleLoader loader, OutdatedVersions versions)
{
    /// <summary>In unscaled seconds, so that the sweep also runs while the game is paused.</summary>
    private const float SweepInterval = 0.2f;

    private const int MaxUnloadsPerSweep = 2;

    /// <summary>Each time the queue grows by this many bundles, one more may load concurrently.</summary>
    private const int QueuedPerExtraLoad = 10;

    private static readonly Logger Logger = LogSystem.GetLogger("AssetBundleManager");

    private readonly Dictionary<string, AssetBundleItem> assetBundles = new(StringComparer.Ordinal);
    private readonly Queue<AssetBundleItem> waitLoadQueue = new();
    private readonly List<AssetBundleItem> loadingAssetBundles = [];
    private readonly HashSet<string> reportedAsAbsent = [];
    private float lastCheckSweepTime;

    public BundleManifest? Manifest => versions.Manifest;

    /// <summary>Takes a reference on a bundle and loads it and its dependencies, retrying those that have failed.</summary>
    /// <param name="assetBundleName">The name in the manifest.</param>
    /// <param name="sync">Opens local files synchronously; downloads stay asynchronous.</param>
    /// <param name="needsAll">For a map, which is of no use without its parts.</param>
    /// <returns>Null, with an error in the log, if it can't be loaded.</returns>
    public AssetBundleItem? LoadAssetBundle(string assetBundleName, bool sync, bool needsAll = false)
    {
        if (GetItem(assetBundleName) is not { } item)
            return null;
        if (Manifest != null)
        {
            foreach (var part in item.GetUnloadedParts(needsAll))
                Load(part, sync);
        }
        if (sync && item.IsUnloaded)
            return null;
        item.Retain();
        return item;
    }

    /// <summary>Takes a reference on a bundle and opens it synchronously with its dependencies, if the files are on disk.</summary>
    /// <returns>Null, and no reference, if it isn't there.</returns>
    public AssetBundleItem? LoadAssetBundleSync(string assetBundleName)
    {
        var item = RetainLocal(assetBundleName);
        if (item is not null && item.AssetBundle == null)
        {
            item.Release();
            WarnIfAbsent(assetBundleName);
            return null;
        }
        item?.FillGaps();
        return item;
    }

    /// <inheritdoc cref="AssetManager.UnloadAsseBundle"/>
    public bool UnloadAsseBundle(string assetBundleName)
    {
        if (!assetBundles.TryGetValue(assetBundleName, out var item))
            return false;
        if (item.FailedLoads > 0)
            item.FailedLoads--;
        else if (!item.HasEnded || loadingAssetBundles.Contains(item))
            return true;
        item.Release();
        return true;
    }

    /// <summary>Unloads all bundles without references now, including dependencies that become unreferenced as a result.</summary>
    public void UnloadAllUnusedAssetBundle()
    {
        while (Sweep(now: true, int.MaxValue) > 0)
        {
        }
    }

    /// <summary>Closes and removes all bundles, regardless of their reference counts.</summary>
    public void UnloadAll(bool unloadAllLoadedObjects)
    {
        foreach (var item in assetBundles.Values)
            item.Destroy(unloadAllLoadedObjects);
        assetBundles.Clear();
        waitLoadQueue.Clear();
        loadingAssetBundles.Clear();
    }

    public bool HasLoadingBundles() => loadingAssetBundles.Exists(static item => !item.CheckLoading());

    /// <summary>Lists the bundle and its dependencies, leaving out those that are already on disk.</summary>
    public List<string> GetBundlesWithoutCached(string assetBundleName)
    {
        if (Manifest == null)
            throw new InvalidOperationException($"The manifest is null, it doesn't tell what {assetBundleName} needs");
        var needed = Manifest.GetAllDependencies(assetBundleName).Prepend(assetBundleName).Distinct();
        return [.. needed.Where(name => !loader.IsLocalCached(name, Manifest.GetHash(name)))];
    }

    /// <summary>Runs once per frame, after the loader's.</summary>
    public void Update()
    {
        for (var i = loadingAssetBundles.Count - 1; i >= 0; i--)
        {
            var item = loadingAssetBundles[i];
            if (!item.CheckLoading())
                continue;
            loadingAssetBundles.RemoveAt(i);
            if (item is { IsUnloaded: true, Task: { } last } && Manifest != null && loader.HasOther(last, versions.HashOf(item.BundleName)))
                Load(item, sync: false);
        }
        if (Time.RealNow - lastCheckSweepTime >= SweepInterval)
        {
            lastCheckSweepTime = Time.RealNow;
            Sweep(now: false, MaxUnloadsPerSweep);
        }
        QueueLoad();
    }

    /// <summary>Takes a reference on a bundle and opens its file, also if it is just being loaded in the background.</summary>
    private AssetBundleItem? RetainLocal(string assetBundleName)
    {
        if (GetItem(assetBundleName) is not { } item)
            return null;
        if (Manifest != null)
        {
            foreach (var missing in item.MissingParts)
                OpenLocal(missing);
        }
        // Whoever has it at once may also release it at once.
        if (item.AssetBundle != null)
            loadingAssetBundles.Remove(item);
        item.Retain();
        return item;
    }

    private void WarnIfAbsent(string bundle)
    {
        if (Manifest != null && !loader.IsLocalCached(bundle, versions.HashOf(bundle)) && reportedAsAbsent.Add(bundle))
            Logger.LogWarning("The manifest's version of the bundle {0} isn't on disk, so local loads find nothing in it. LoadObject downloads it.", bundle);
    }

    /// <returns>How many bundles were unloaded.</returns>
    private int Sweep(bool now, int maxCount)
    {
        var unloading = ListPool<AssetBundleItem>.Get();
        foreach (var item in assetBundles.Values)
        {
            if (unloading.Count < maxCount && item.CanUnload(now) && !unloading.Contains(item))
                unloading.AddRange(item.Cycle);
        }
        var count = unloading.Count;
        foreach (var item in unloading)
        {
            assetBundles.Remove(item.BundleName);
            item.Destroy(unloadAllLoadedObjects: true);
        }
        ListPool<AssetBundleItem>.Release(unloading);
        return count;
    }

    private void QueueLoad()
    {
        if (Manifest == null || waitLoadQueue.Count == 0)
            return;
        // Downloads have their own limit. Counted here, a slow server would hold up the bundles that are on disk.
        var free = AssetManager.MaxLoadingCount + waitLoadQueue.Count / QueuedPerExtraLoad - loadingAssetBundles.Count(static item => !item.IsDownloading);
        for (; free > 0 && waitLoadQueue.TryDequeue(out var item); free--)
        {
            // It may have been opened for a local load meanwhile, or be in the queue twice.
            if (item is { HasEnded: false, Task: null })
                Start(item, sync: false);
        }
    }

    /// <summary>The entry of a bundle, which may be a new one.</summary>
    /// <returns>Null, with an error in the log, for an unknown bundle.</returns>
    private AssetBundleItem? GetItem(string assetBundleName)
    {
        if (!assetBundles.TryGetValue(assetBundleName, out var item) && IsKnown(assetBundleName))
            assetBundles.Add(assetBundleName, item = new AssetBundleItem(assetBundleName, versions));
        return item;
    }

    private void Load(AssetBundleItem item, bool sync)
    {
        item.Reset();
        if (!sync)
            waitLoadQueue.Enqueue(item);
        else if (!Start(item, sync: true))
            return;
        item.LoadDependencies(name => LoadDependency(name, sync));
    }

    private void OpenLocal(AssetBundleItem item)
    {
        if (loader.LoadLocalSync(item.BundleName, versions.HashOf(item.BundleName)) is not { } bundle)
            return;
        item.Reset();
        item.SetBundle(bundle);
        item.LoadDependencies(RetainLocal);
        foreach (var absent in item.MissingParts)
            versions.NoteAbsence(absent.BundleName);
    }

    /// <returns>False, with an error in the log, if the bundle can't be loaded.</returns>
    private bool Start(AssetBundleItem item, bool sync)
    {
        var hash = versions.HashOf(item.BundleName);
        if (hash.IsValid && loader.Load(item.BundleName, hash, sync) is { Error: null } task)
        {
            item.Task = task;
            // Also one that is open at once: it counts as loading until the next update, so that a release right after the request has no effect either.
            item.CheckLoading();
            loadingAssetBundles.Add(item);
            return true;
        }
        Logger.LogError("Load bundle {0} with hash {1} is failed.", item.BundleName, hash);
        item.Fail($"Load bundle {item.BundleName} with hash {hash} is failed.");
        return false;
    }

    private AssetBundleItem? LoadDependency(string name, bool sync)
    {
        var dependency = LoadAssetBundle(name, sync);
        if (dependency is null)
            Logger.LogError("Missing dependency bundle {0}.", name);
        return dependency;
    }

    private bool IsKnown(string assetBundleName)
    {
        if (Manifest == null)
            Logger.LogError("The manifest is null, can not load {0}", assetBundleName);
        else if (!versions.HashOf(assetBundleName).IsValid)
            Logger.LogError("The bundle {0} is not record in the manifest.", assetBundleName);
        else
            return true;
        return false;
    }
}
