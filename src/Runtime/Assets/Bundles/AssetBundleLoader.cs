namespace Brennik;

/// <summary>Opens bundles from files on disk, and downloads those that aren't there.</summary>
internal sealed class AssetBundleLoader(AssetBundleCache cache, AssetBundleDownloader downloader)
{
    private readonly List<AssetBundleLoadTask> tasks = [];

    /// <summary>The URL of the folder that holds the bundles.</summary>
    public string DownloadingURL { get; set; } = "";

    /// <summary>Sent along with the request for the manifest.</summary>
    public string AssetVersion { get; set; } = "";

    /// <summary>Accepts any version of a bundle that is on disk and never downloads one.</summary>
    public bool IgnoreHashCheck { get; set; }

    /// <returns>Null if hashes are ignored and there is no version of the bundle on disk.</returns>
    public AssetBundleLoadTask? Load(string bundleName, Hash128 hash, bool sync)
    {
        var local = LoadLocal(bundleName, hash, sync);
        // The lookup comes second, since a synchronous open deletes a corrupt cached file.
        return local is not null || IgnoreHashCheck || IsLocalCached(bundleName, hash) ? local : Download(bundleName, hash, updateOnly: false);
    }

    /// <returns>Null if there is no such file, or a synchronous open finds it corrupt.</returns>
    public AssetBundleLoadTask? LoadLocal(string bundleName, Hash128 hash, bool sync)
    {
        if (sync)
            return cache.LoadFromCacheSync(bundleName, hash, IgnoreHashCheck && hash.IsValid) is { } bundle ? new AssetBundleLoadTask(bundleName, hash, bundle) : null;
        var path = cache.Find(bundleName, hash, IgnoreHashCheck && hash.IsValid);
        return path.Length == 0 ? null : Add(new AssetBundleLoadTask(cache, path, bundleName, hash));
    }

    /// <summary>Opens another version of a bundle than the one that can't be downloaded.</summary>
    /// <returns>Null if there is none on disk.</returns>
    public AssetBundleLoadTask? LoadOtherVersion(string bundleName, Hash128 hash)
    {
        var path = hash.IsValid ? cache.GetLocalPathIgnoreHash(bundleName, hash) : "";
        return path.Length == 0 ? null : Add(new AssetBundleLoadTask(cache, path, bundleName, hash));
    }

    /// <summary>Opens a file that is on disk. While the server is out of reach, any version will do.</summary>
    public Bundle? LoadLocalSync(string bundleName, Hash128 hash) =>
        cache.LoadFromCacheSync(bundleName, hash, (IgnoreHashCheck || downloader.HasLastFailed) && hash.IsValid);

    public BundleManifest? LoadPackagedManifest(string bundleName) => cache.LoadPackagedManifest(bundleName);

    /// <summary>Downloads the manifest's bundle.</summary>
    public AssetBundleLoadTask LoadRemote(string bundleName) => Download(bundleName, default, updateOnly: false);

    /// <summary>Downloads the file of a bundle without opening it.</summary>
    public WaitUpdateAssetBundle UpdateBundle(string bundleName, Hash128 hash)
    {
        if (!hash.IsValid)
            return new WaitUpdateAssetBundle("Bundle hash is invalid.");
        return new WaitUpdateAssetBundle(IsLocalCached(bundleName, hash) ? null : Download(bundleName, hash, updateOnly: true));
    }

    public bool IsLocalCached(string bundleName, Hash128 hash) => hash.IsValid && cache.IsVersionCached(bundleName, hash);

    /// <summary>Runs once per frame.</summary>
    public void Update()
    {
        // Download listeners may start more tasks, so the list can grow during the loop.
        for (var i = 0; i < tasks.Count; i++)
            tasks[i].Update();
        tasks.RemoveAll(static task => task.IsOver);
        downloader.ClearWriteCountLimit();
    }

    /// <summary>Lets running downloads only fill the cache from now on.</summary>
    public void Dispose()
    {
        foreach (var task in tasks)
            task.UpdateOnly |= task.Updating;
    }

    /// <summary>Aborts all loads and downloads.</summary>
    public void Abort()
    {
        foreach (var task in tasks)
            task.Abort();
        tasks.Clear();
    }

    /// <summary>Starts a download, or joins the one that is already running for this file.</summary>
    private AssetBundleLoadTask Download(string bundleName, Hash128 hash, bool updateOnly)
    {
        var running = tasks.Find(task => task.AssetBundleName == bundleName && task.Hash == hash && !task.IsOver);
        if (running is not null)
        {
            running.UpdateOnly &= updateOnly;
            return running;
        }
        var url = GetRemotePath(bundleName, hash.IsValid ? hash.ToString() : AssetVersion);
        var download = Add(new AssetBundleLoadTask(cache, downloader, url, bundleName, hash) { UpdateOnly = updateOnly });
        downloader.Start(download);
        return download;
    }

    private string GetRemotePath(string bundleName, string variant) =>
        DownloadingURL.Length == 0 ? "" : $"{DownloadingURL.TrimEnd('/')}/{bundleName}?v={variant}";

    private AssetBundleLoadTask Add(AssetBundleLoadTask task)
    {
        tasks.Add(task);
        return task;
    }
}
