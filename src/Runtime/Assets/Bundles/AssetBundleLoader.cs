namespace Brennik;

/// <summary>Opens bundles from files on this device, and downloads those that aren't there.</summary>
internal sealed class AssetBundleLoader(AssetBundleCache cache, AssetBundleDownloader downloader)
{
    private readonly List<AssetBundleLoadTask> tasks = [];

    /// <summary>The address of the folder that holds the bundles.</summary>
    public string DownloadingURL { get; set; } = "";

    /// <summary>Sent along with the request for the manifest.</summary>
    public string AssetVersion { get; set; } = "";

    /// <summary>Takes any version of a bundle that is on this device and downloads none.</summary>
    public bool IgnoreHashCheck { get; set; }

    /// <returns>None if hashes are ignored and there is no version of the bundle on this device.</returns>
    public AssetBundleLoadTask? Load(string bundleName, Hash128 hash, bool sync)
    {
        if (IgnoreHashCheck || IsLocalCached(bundleName, hash))
            return LoadLocal(bundleName, hash, sync);
        return Download(bundleName, hash, updateOnly: false);
    }

    /// <returns>None if there is no such file, or it is no bundle and was to be opened at once.</returns>
    public AssetBundleLoadTask? LoadLocal(string bundleName, Hash128 hash, bool sync)
    {
        if (sync)
            return LoadLocalSync(bundleName, hash) is { } bundle ? new AssetBundleLoadTask(bundleName, hash, bundle) : null;
        var opening = cache.LoadFromCache(bundleName, hash, IgnoreHashCheck && hash.IsValid);
        return opening is null ? null : Add(new AssetBundleLoadTask(cache, opening, bundleName, hash));
    }

    public Bundle? LoadLocalSync(string bundleName, Hash128 hash) => cache.LoadFromCacheSync(bundleName, hash, IgnoreHashCheck && hash.IsValid);

    /// <summary>Downloads the manifest's bundle.</summary>
    public AssetBundleLoadTask LoadRemote(string bundleName) => Download(bundleName, default, updateOnly: false);

    /// <summary>Brings the file of a bundle to this device without opening it.</summary>
    public WaitUpdateAssetBundle UpdateBundle(string bundleName, Hash128 hash)
    {
        if (!hash.IsValid)
            return new WaitUpdateAssetBundle("Bundle hash is invalid.");
        return new WaitUpdateAssetBundle(IsLocalCached(bundleName, hash) ? null : Download(bundleName, hash, updateOnly: true));
    }

    public bool IsLocalCached(string bundleName, Hash128 hash) => hash.IsValid && cache.IsVersionCached(bundleName, hash);

    /// <summary>Does the work of one frame.</summary>
    public void Update()
    {
        // Those who hear of a download may ask for more.
        for (var i = 0; i < tasks.Count; i++)
            tasks[i].Update();
        tasks.RemoveAll(static task => task.IsOver);
        downloader.ResetWriteCount();
    }

    /// <summary>Lets running downloads only fill the cache from now on.</summary>
    public void Dispose()
    {
        foreach (var task in tasks)
            task.UpdateOnly |= task.Updating;
    }

    /// <summary>Ends all loads and downloads at once.</summary>
    public void Abort()
    {
        foreach (var task in tasks)
            task.Abort();
        tasks.Clear();
    }

    /// <summary>Downloads a file, or joins whoever is doing that.</summary>
    private AssetBundleLoadTask Download(string bundleName, Hash128 hash, bool updateOnly)
    {
        var running = tasks.Find(task => task.BundleName == bundleName && task.Hash == hash);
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
        DownloadingURL.Length == 0 ? "" : $"{DownloadingURL}/{bundleName}?v={variant}";

    private AssetBundleLoadTask Add(AssetBundleLoadTask task)
    {
        tasks.Add(task);
        return task;
    }
}
