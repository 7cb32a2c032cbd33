namespace Brennik;

/// <summary>The reference-counted entry of one bundle, from its first request until it is unloaded.</summary>
internal sealed class AssetBundleItem(string bundleName, OutdatedVersions versions)
{
    /// <summary>Seconds of game time that a bundle stays loaded without references.</summary>
    private const float ReleaseDelayTime = 1f;

    /// <summary>
    /// Seconds after which a bundle that others can do without is tried again. Each has its own time, beside that of <see cref="OutdatedVersions"/>: a
    /// server that lacks one bundle would otherwise keep the others away, too.
    /// </summary>
    private const float RetryTime = 60f;

    private float lastFreeTime;
    private float failedAt;
    private AssetBundleItem[]? cycle;
    private string? ownError;

    /// <summary>Assets may have been loaded while a dependency was missing, and lack what comes from there.</summary>
    private bool hasGaps;

    /// <summary>The manifest that has named the dependencies.</summary>
    private BundleManifest? manifest;

    public string BundleName { get; } = bundleName;

    /// <summary>Counts the references held by callers and by dependent bundles.</summary>
    public int RefCount { get; private set; }

    public Bundle? AssetBundle { get; private set; }

    /// <summary>The transitive dependencies; an element is null if the manifest doesn't list that bundle.</summary>
    public AssetBundleItem?[] Dependencies { get; private set; } = [];

    /// <summary>This bundle and those that it needs and that need it: one can't do without the others, so they are unloaded together.</summary>
    public AssetBundleItem[] Cycle =>
        cycle ??= [this, .. Dependencies.OfType<AssetBundleItem>().Where(dependency => Array.IndexOf(dependency.Dependencies, this) >= 0)];

    /// <summary>No load of this bundle itself is under way.</summary>
    public bool HasEnded { get; private set; } = true;

    /// <summary>This bundle has to be loaded: for the first time, after a failure, or because it was closed behind the registry's back.</summary>
    public bool IsUnloaded => HasEnded && AssetBundle == null;

    /// <summary>How many loads from the bundle have failed, whose users may release it although it is still loading, or again.</summary>
    public int FailedLoads { get; set; }

    /// <summary>The last load; null for a bundle that was opened at once.</summary>
    public AssetBundleLoadTask? Task { get; set; }

    public bool IsDownloading => Task is DownloadedBundle { IsOver: false };

    /// <summary>The bundle and its dependencies, as far as they aren't open.</summary>
    public IEnumerable<AssetBundleItem> MissingParts => Parts.Where(static part => part.AssetBundle == null);

    private IEnumerable<AssetBundleItem> Parts => Dependencies.Append(this).OfType<AssetBundleItem>();

    /// <summary>What has to be loaded before the bundle can be used. What it can do without is tried once a minute, so that a lost network doesn't hold up each load.</summary>
    public IEnumerable<AssetBundleItem> GetUnloadedParts(bool needsAll) =>
        Parts.Where(part => part.IsUnloaded && (part.Task is null || !CanDoWithout(part, needsAll) || Time.RealNow > part.failedAt + RetryTime));

    /// <summary>Why the bundle is unusable: its own error or that of a dependency. Null once a retry has begun.</summary>
    /// <param name="needsAll">A map is of no use without its parts.</param>
    public string? GetError(bool needsAll = false) =>
        ownError ?? Array.Find(Dependencies, dependency => dependency?.ownError is not null && !CanDoWithout(dependency, needsAll))?.ownError;

    /// <summary>Finds the dependencies, unless this manifest has named them before.</summary>
    /// <param name="load">Takes a reference on each.</param>
    public void LoadDependencies(Converter<string, AssetBundleItem?> load)
    {
        if (manifest == versions.Manifest)
            return;
        manifest = versions.Manifest;
        var last = Dependencies;
        Dependencies = Array.ConvertAll(versions.DependenciesOf(BundleName), load);
        foreach (var item in last.Concat(Dependencies).Append(this))
            item?.cycle = null;
        foreach (var item in last)
            item?.Release();
    }

    public void Retain() => RefCount++;

    public void Release()
    {
        if (RefCount == 0)
            return;
        RefCount--;
        lastFreeTime = Time.Now;
    }

    public void SetBundle(Bundle bundle)
    {
        AssetBundle = bundle;
        HasEnded = true;
    }

    public void Fail(string error)
    {
        (ownError, failedAt) = (error, Time.RealNow);
        HasEnded = true;
    }

    /// <summary>Forgets the last load. References stay, since callers and dependent bundles still hold this entry.</summary>
    public void Reset()
    {
        // A file that is being opened would be opened twice.
        (Task as StoredBundle)?.Abort();
        Task = null;
        ownError = null;
        AssetBundle = null;
        HasEnded = false;
    }

    /// <summary>Polls the load task and adopts its result.</summary>
    /// <returns>False while it is still running.</returns>
    public bool CheckLoading()
    {
        if (HasEnded || Task is not { IsOver: true })
            return HasEnded;
        if (Task is StoredBundle { AssetBundle: { } bundle })
            SetBundle(bundle);
        else
            Fail(Task.Error ?? $"The asset at: {Task.Location} with hash {Task.Hash} is not in the cache.");
        return true;
    }

    /// <summary>Whether the bundle and its dependencies are there, or one of them has failed, which fails this one too.</summary>
    public bool IsReady()
    {
        if (GetError() is not null)
            return true;
        if (!HasEnded)
            return false;
        if (AssetBundle == null)
        {
            Fail($"The bundle {BundleName} was closed while it was in use.");
            return true;
        }
        if (!Array.TrueForAll(Dependencies, static dependency => dependency is null || dependency.HasEnded))
            return false;
        FillGaps();
        return true;
    }

    /// <summary>Lets assets that were loaded without a dependency be loaded anew once that is there.</summary>
    public void FillGaps()
    {
        if (Parts.All(static part => part.AssetBundle != null && !part.hasGaps))
            return;
        foreach (var part in Parts)
        {
            var hadGaps = part.hasGaps;
            part.hasGaps = part.AssetBundle != null && part.MissingParts.Any();
            if (hadGaps && !part.hasGaps)
                part.AssetBundle.OrNull()?.Forget();
        }
    }

    /// <summary>It has before, in a game without a server, or the other one is new in an update that was only begun.</summary>
    private bool CanDoWithout(AssetBundleItem dependency, bool needsAll) =>
        dependency != this && ((hasGaps && !needsAll && !versions.AreFromServer) || versions.IsNew(dependency.BundleName));

    /// <summary>Whether nothing but its cycle refers to the bundle, and its load has ended.</summary>
    /// <param name="now">Skips the release delay.</param>
    public bool CanUnload(bool now)
    {
        foreach (var item in Cycle)
        {
            if (item.RefCount >= Cycle.Length || !item.HasEnded || (!now && Time.Now < item.lastFreeTime + ReleaseDelayTime))
                return false;
        }
        return true;
    }

    /// <summary>Closes the bundle and releases its dependencies.</summary>
    public void Destroy(bool unloadAllLoadedObjects)
    {
        AssetBundle.OrNull()?.Close(unloadAllLoadedObjects);
        foreach (var dependency in Dependencies)
            dependency?.Release();
    }
}
