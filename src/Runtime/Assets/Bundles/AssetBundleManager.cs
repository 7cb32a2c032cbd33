namespace Brennik;

/// <summary>
/// The registry of bundles: loads each with its dependencies, counts references, and unloads bundles that have been unreferenced for a while.
/// </summary>
internal sealed class AssetBundleManager(AssetBundleLoader loader)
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
    private float lastCheckSweepTime;
    private string manifestName = "";

    public BundleManifest? Manifest { get; set; }

    /// <summary>
    /// The manifest that came with the program. While an update is incomplete, it tells what old versions need, and lists what the new
    /// manifest has dropped.
    /// </summary>
    private BundleManifest? PackagedManifest
    {
        get
        {
            if (field == null)
                field = loader.LoadPackagedManifest(manifestName);
            return field;
        }
    }

    /// <summary>Kept for the scripts; nothing depends on it.</summary>
    public string[] ActiveVariants { get; set; } = [];

    /// <summary>How many bundles load concurrently while the queue is short.</summary>
    public int MaxLoadingCount { private get; set; } = 5;

    /// <summary>Takes a reference on a bundle and loads it and its dependencies, retrying those that have failed.</summary>
    /// <param name="assetBundleName">The name in the manifest.</param>
    /// <param name="sync">Opens local files synchronously; downloads stay asynchronous.</param>
    /// <returns>Null, with an error in the log, if it can't be loaded.</returns>
    public AssetBundleItem? LoadAssetBundle(string assetBundleName, bool sync)
    {
        if (!assetBundles.TryGetValue(assetBundleName, out var item))
        {
            if (FindHash(assetBundleName) is not { } hash)
                return null;
            item = new AssetBundleItem(assetBundleName);
            if (!sync)
                waitLoadQueue.Enqueue(item);
            else if (!Start(item, hash, sync: true))
                return null;
            assetBundles.Add(assetBundleName, item);
            item.Dependencies = Array.ConvertAll(ManifestOf(assetBundleName).GetAllDependencies(assetBundleName), name => LoadDependency(name, sync));
        }
        else if (Manifest != null)
        {
            foreach (var failed in item.FailedParts)
                Retry(failed, sync);
        }
        item.Retain();
        return item;
    }

    /// <summary>Takes a reference on a bundle and opens it synchronously with its dependencies, if the files are on disk.</summary>
    /// <returns>Null, and no reference, if it isn't there or still being loaded.</returns>
    public AssetBundleItem? LoadAssetBundleSync(string assetBundleName)
    {
        var item = RetainLocal(assetBundleName);
        if (item is null || item.AssetBundle != null)
            return item;
        item.Release();
        return null;
    }

    /// <summary>Loads the manifest's bundle, which has no hash, from disk or from the server.</summary>
    /// <returns>Null if there is no such local file.</returns>
    public AssetBundleItem? LoadManifestBundle(string assetBundleName, bool remote)
    {
        manifestName = assetBundleName;
        var task = remote ? loader.LoadRemote(assetBundleName) : loader.LoadLocal(assetBundleName, default, sync: true);
        if (task is null)
            return null;
        var item = new AssetBundleItem(assetBundleName);
        Watch(item, task);
        return item;
    }

    /// <summary>Releases one reference; the bundle is unloaded a little later if it was the last.</summary>
    /// <returns>Whether the bundle is known.</returns>
    public bool UnloadAsseBundle(string assetBundleName)
    {
        if (!assetBundles.TryGetValue(assetBundleName, out var item))
            return false;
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

    public bool HasLoadingBundles() => loadingAssetBundles.Exists(static item => !item.CheckLoading() && !item.NeedsRestart);

    /// <summary>Lists the bundle and its dependencies, leaving out those that are already on disk.</summary>
    public List<string> GetBundlesWithoutCached(string assetBundleName)
    {
        if (Manifest == null)
            throw new InvalidOperationException($"The manifest is null, it doesn't tell what {assetBundleName} needs");
        var missing = new List<string>();
        foreach (var name in ManifestOf(assetBundleName).GetAllDependencies(assetBundleName).Prepend(assetBundleName))
        {
            if (!missing.Contains(name) && !loader.IsLocalCached(name, ManifestOf(name).GetHash(name)))
                missing.Add(name);
        }
        return missing;
    }

    /// <summary>Runs once per frame, after the loader's.</summary>
    public void Update()
    {
        foreach (var item in loadingAssetBundles)
            ReplaceFailedDownload(item);
        loadingAssetBundles.RemoveAll(static item => item.CheckLoading());
        for (var i = loadingAssetBundles.Count - 1; i >= 0; i--)
        {
            if (loadingAssetBundles[i] is not { NeedsRestart: true } item)
                continue;
            loadingAssetBundles.RemoveAt(i);
            Retry(item, sync: false);
        }
        if (Time.RealNow - lastCheckSweepTime >= SweepInterval)
        {
            lastCheckSweepTime = Time.RealNow;
            Sweep(now: false, MaxUnloadsPerSweep);
        }
        QueueLoad();
    }

    /// <summary>
    /// Makes do with the version on disk of a bundle that can't be downloaded: a game whose update has only begun must start, also
    /// without a network.
    /// </summary>
    private void ReplaceFailedDownload(AssetBundleItem item)
    {
        if (item.FailingDownload is not { } failed)
            return;
        if (failed.Error is not null && loader.LoadOtherVersion(failed.AssetBundleName, failed.Hash) is { } substitute)
        {
            Logger.LogWarning("The bundle {0} stays at its version on disk: {1}", item.BundleName, failed.Error);
            item.SetTask(substitute);
            MakeDo(item);
            return;
        }
        if (failed.Error is null && !item.HasNewDependents)
            return;
        item.HasNewDependents = false;
        // What it holds may have been in another bundle before. Those that haven't changed since then needn't wait until it has failed.
        foreach (var dependent in assetBundles.Values.Where(other => !other.IsSubstitute && Array.IndexOf(other.Dependencies, item) >= 0).ToArray())
        {
            var name = dependent.BundleName;
            if (PackagedManifest is { } old && old.GetHash(name) is { IsValid: true } hash && !old.GetAllDependencies(name).Contains(item.BundleName) &&
                (failed.Error is not null || hash == Manifest!.GetHash(name)))
            {
                MakeDo(dependent);
            }
        }
    }

    private void MakeDo(AssetBundleItem item)
    {
        var known = item.Dependencies.OfType<AssetBundleItem>().Select(static dependency => dependency.BundleName);
        var further = PackagedManifest.OrNull()?.GetAllDependencies(item.BundleName).Except(known) ?? [];
        item.MakeDo(further.Select(name => LoadDependency(name, sync: false)).ToArray());
    }

    /// <summary>The manifest that lists a bundle: the packaged one if the present one doesn't and the file is still there.</summary>
    private BundleManifest ManifestOf(string bundle) =>
        !Manifest!.GetHash(bundle).IsValid && PackagedManifest is { } old && loader.IsLocalCached(bundle, old.GetHash(bundle)) ? old : Manifest;

    /// <summary>Takes a reference on a bundle that is known, also if it is still being loaded, else opens its file.</summary>
    private AssetBundleItem? RetainLocal(string assetBundleName)
    {
        if (!assetBundles.TryGetValue(assetBundleName, out var item))
        {
            if (FindHash(assetBundleName) is not { } hash || loader.LoadLocalSync(assetBundleName, hash) is not { } bundle)
                return null;
            item = new AssetBundleItem(assetBundleName);
            item.SetBundle(bundle);
            assetBundles.Add(assetBundleName, item);
            item.Dependencies = Array.ConvertAll(ManifestOf(assetBundleName).GetAllDependencies(assetBundleName), RetainLocal);
        }
        else if (Manifest != null)
        {
            foreach (var failed in item.FailedParts)
                RetryLocal(failed);
        }
        item.Retain();
        return item;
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
        var free = MaxLoadingCount + waitLoadQueue.Count / QueuedPerExtraLoad - loadingAssetBundles.Count(static item => !item.IsDownloading);
        for (; free > 0 && waitLoadQueue.TryDequeue(out var item); free--)
            StartOrFail(item, sync: false);
    }

    private void Retry(AssetBundleItem item, bool sync)
    {
        item.Reset();
        if (sync)
            StartOrFail(item, sync: true);
        else
            waitLoadQueue.Enqueue(item);
    }

    private void RetryLocal(AssetBundleItem item)
    {
        if (loader.LoadLocalSync(item.BundleName, ManifestOf(item.BundleName).GetHash(item.BundleName)) is not { } bundle)
            return;
        item.Reset();
        item.SetBundle(bundle);
    }

    private void StartOrFail(AssetBundleItem item, bool sync)
    {
        var hash = ManifestOf(item.BundleName).GetHash(item.BundleName);
        if (!Start(item, hash, sync))
            item.Fail($"Load bundle {item.BundleName} with hash {hash} is failed.");
    }

    private bool Start(AssetBundleItem item, Hash128 hash, bool sync)
    {
        var task = hash.IsValid ? loader.Load(item.BundleName, hash, sync) : null;
        if (task is null || task.Error is not null)
        {
            Logger.LogError("Load bundle {0} with hash {1} is failed.", item.BundleName, hash);
            return false;
        }
        Watch(item, task);
        return true;
    }

    private void Watch(AssetBundleItem item, AssetBundleLoadTask task)
    {
        item.SetTask(task);
        if (!item.CheckLoading())
            loadingAssetBundles.Add(item);
    }

    private AssetBundleItem? LoadDependency(string name, bool sync)
    {
        var dependency = LoadAssetBundle(name, sync);
        if (dependency is null)
            Logger.LogError("Missing dependency bundle {0}.", name);
        return dependency;
    }

    private Hash128? FindHash(string assetBundleName)
    {
        if (Manifest == null)
        {
            Logger.LogError("The manifest is null, can not load {0}", assetBundleName);
            return null;
        }
        var hash = ManifestOf(assetBundleName).GetHash(assetBundleName);
        if (hash.IsValid)
            return hash;
        Logger.LogError("The bundle {0} is not record in the manifest.", assetBundleName);
        return null;
    }
}
