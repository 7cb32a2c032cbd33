namespace Brennik;

/// <summary>Opens bundles from files on disk, and downloads those that aren't there.</summary>
internal sealed class AssetBundleLoader(AssetBundleCache cache, AssetBundleDownloader downloader, OutdatedVersions outdatedVersions)
{
    private readonly List<AssetBundleLoadTask> tasks = [];

    public bool IsLoadingManifest => tasks.Exists(static task => !task.Hash.IsValid);

    private bool AcceptsAnyVersion => AssetManager.IgnoreHashCheck || outdatedVersions.AreAccepted;

    /// <returns>Null if hashes are ignored and there is no version of the bundle on disk.</returns>
    public AssetBundleLoadTask? Load(string bundleName, Hash128 hash, bool sync)
    {
        var local = LoadLocal(bundleName, hash, sync);
        // The lookup comes second, since a synchronous open deletes a corrupt cached file.
        return local is not null || AssetManager.IgnoreHashCheck || Find(bundleName, hash).Length > 0 ? local : Download(bundleName, hash);
    }

    /// <returns>Null if there is no such file, or a synchronous open finds it corrupt.</returns>
    public AssetBundleLoadTask? LoadLocal(string bundleName, Hash128 hash, bool sync)
    {
        if (sync)
            return LoadLocalSync(bundleName, hash) is { } bundle ? new StoredBundle(cache, bundle, bundleName, hash) : null;
        var path = Find(bundleName, hash);
        if (path.Length == 0)
            return null;
        outdatedVersions.WarnIfOutdated(bundleName, hash, path);
        return Add(new StoredBundle(cache, path, bundleName, hash));
    }

    public Bundle? LoadLocalSync(string bundleName, Hash128 hash)
    {
        var bundle = cache.LoadFromCacheSync(bundleName, hash, AcceptsAnyVersion && hash.IsValid);
        if (bundle != null)
            outdatedVersions.WarnIfOutdated(bundleName, hash, bundle.Path);
        return bundle;
    }

    /// <summary>
    /// Whether the next load takes another file: a downloaded one is there now, a corrupt one was deleted, or an outdated one will do.
    /// One that couldn't be opened although it is intact would only be downloaded again as it was.
    /// </summary>
    public bool HasOther(AssetBundleLoadTask last, Hash128 hash) =>
        !cache.IsVerified(last.Location) &&
        last.Location != (Find(last.AssetBundleName, hash) is { Length: > 0 } path ? path : GetRemotePath(last.AssetBundleName, hash.ToString()));

    /// <summary>Downloads the manifest's bundle.</summary>
    public DownloadedBundle LoadRemote(string bundleName) => Download(bundleName, default);

    /// <summary>Downloads the file of a bundle without opening it.</summary>
    public WaitUpdateAssetBundle UpdateBundle(string bundleName, Hash128 hash)
    {
        if (!hash.IsValid)
            return new WaitUpdateAssetBundle("Bundle hash is invalid.");
        return new WaitUpdateAssetBundle(IsLocalCached(bundleName, hash) ? null : Download(bundleName, hash));
    }

    public bool IsLocalCached(string bundleName, Hash128 hash) => hash.IsValid && cache.IsVersionCached(bundleName, hash);

    /// <summary>Runs once per frame.</summary>
    public void Update()
    {
        // Download listeners may start more tasks or end the game, so the list can change during the loop.
        for (var i = 0; i < tasks.Count; i++)
        {
            var task = tasks[i];
            task.Update();
            if (task is DownloadedBundle { Error: not null } failed)
                outdatedVersions.NoteFailure(failed);
        }
        tasks.RemoveAll(static task => task.IsOver);
        downloader.ClearWriteCountLimit();
    }

    /// <summary>Aborts all loads and downloads.</summary>
    public void Abort()
    {
        downloader.Clear();
        foreach (var task in tasks)
            task.Abort();
        tasks.Clear();
    }

    /// <summary>Starts a download, or joins the one that is already running for this file.</summary>
    private DownloadedBundle Download(string bundleName, Hash128 hash)
    {
        var running = tasks.OfType<DownloadedBundle>().FirstOrDefault(task => task.AssetBundleName == bundleName && task.Hash == hash && !task.IsOver);
        if (running is not null)
            return running;
        var url = GetRemotePath(bundleName, hash.IsValid ? hash.ToString() : AssetManager.AssetVersion);
        var versionUrl = hash.IsValid ? GetRemotePath($"{bundleName}-{hash}", hash.ToString()) : url;
        return Add(new DownloadedBundle(cache, downloader, url, versionUrl, bundleName, hash, outdatedVersions.PatienceFor(bundleName, hash)));
    }

    private string Find(string bundleName, Hash128 hash) => cache.Find(bundleName, hash, AcceptsAnyVersion && hash.IsValid);

    private string GetRemotePath(string bundleName, string variant) =>
        AssetManager.DownloadingURL.Length == 0 ? "" : $"{AssetManager.DownloadingURL.TrimEnd('/')}/{bundleName}?v={variant}";

    private T Add<T>(T task) where T : AssetBundleLoadTask
    {
        tasks.Add(task);
        task.Update();
        return task;
    }
}
