namespace Brennik;

/// <summary>The reference-counted entry of one bundle, from its first request until it is unloaded.</summary>
internal sealed class AssetBundleItem(string bundleName, OutdatedVersions versions)
{
    /// <summary>Seconds of game time that a bundle stays loaded without references.</summary>
    private const float ReleaseDelayTime = 1f;

    private float lastFreeTime;
    private bool hasEnded;
    private AssetBundleItem[]? cycle;
    private string? ownError;

    /// <summary>The manifest that has named the dependencies.</summary>
    private BundleManifest? manifest;

    public string BundleName { get; } = bundleName;

    /// <summary>Counts the references held by callers and by dependent bundles.</summary>
    public int RefCount { get; private set; }

    public Bundle? AssetBundle { get; private set; }

    /// <summary>Why the bundle is unusable: its own error or that of a dependency. Null once a retry has begun.</summary>
    public string? Error => ownError ?? Array.Find(Dependencies, static dependency => dependency is { ownError: not null, IsOptional: false })?.ownError;

    /// <summary>The transitive dependencies; an element is null if the manifest doesn't list that bundle.</summary>
    public AssetBundleItem?[] Dependencies { get; private set; } = [];

    /// <summary>This bundle and those that it needs and that need it: one can't do without the others, so they are unloaded together.</summary>
    public AssetBundleItem[] Cycle =>
        cycle ??= [this, .. Dependencies.OfType<AssetBundleItem>().Where(dependency => Array.IndexOf(dependency.Dependencies, this) >= 0)];

    /// <summary>This bundle's own load has failed, or the bundle was closed behind the registry's back.</summary>
    public bool HasFailed => hasEnded && AssetBundle == null;

    /// <summary>The last load; null for a bundle that was opened at once.</summary>
    public AssetBundleLoadTask? Task { get; set; }

    public bool IsDownloading => Task is DownloadedBundle { IsOver: false };

    /// <summary>What has to be loaded again: the bundle and its dependencies, as far as their loads have failed.</summary>
    public IEnumerable<AssetBundleItem> FailedParts =>
        Dependencies.Where(static dependency => dependency is { HasFailed: true, IsOptional: false }).OfType<AssetBundleItem>().Concat(HasFailed ? [this] : []);

    /// <summary>The bundle and its dependencies, as far as they aren't open.</summary>
    public IEnumerable<AssetBundleItem> MissingParts => Dependencies.Append(this).OfType<AssetBundleItem>().Where(static part => part.AssetBundle == null);

    /// <summary>Other bundles can do without this one.</summary>
    private bool IsOptional => versions.IsNew(BundleName);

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
        hasEnded = true;
    }

    public void Fail(string error)
    {
        ownError = error;
        hasEnded = true;
    }

    /// <summary>Forgets the last load. References stay, since callers and dependent bundles still hold this entry.</summary>
    public void Reset()
    {
        // A file that is being opened would be opened twice.
        (Task as StoredBundle)?.Abort();
        Task = null;
        ownError = null;
        AssetBundle = null;
        hasEnded = false;
    }

    /// <summary>Polls the load task and adopts its result.</summary>
    /// <returns>False while it is still running.</returns>
    public bool CheckLoading()
    {
        if (hasEnded || Task is not { IsOver: true })
            return hasEnded;
        if (Task is StoredBundle { AssetBundle: { } bundle })
            SetBundle(bundle);
        else
            Fail(Task.Error ?? $"The asset at: {Task.Location} with hash {Task.Hash} is not in the cache.");
        return true;
    }

    /// <summary>Whether the bundle and its dependencies are there, or one of them has failed, which fails this one too.</summary>
    public bool IsReady()
    {
        if (Error is not null)
            return true;
        if (!hasEnded)
            return false;
        if (AssetBundle == null)
        {
            Fail($"The bundle {BundleName} was closed while it was in use.");
            return true;
        }
        return Array.TrueForAll(Dependencies, static dependency => dependency is null || dependency.hasEnded);
    }

    /// <summary>Whether nothing but its cycle refers to the bundle, and its load has ended.</summary>
    /// <param name="now">Skips the release delay.</param>
    public bool CanUnload(bool now)
    {
        foreach (var item in Cycle)
        {
            if (item.RefCount >= Cycle.Length || !item.hasEnded || (!now && Time.Now < item.lastFreeTime + ReleaseDelayTime))
                return false;
        }
        return true;
    }

    /// <summary>Closes the bundle and releases its dependencies.</summary>
    public void Destroy(bool unloadAllLoadedObjects)
    {
        if (AssetBundle != null)
            AssetBundle.Close(unloadAllLoadedObjects);
        foreach (var dependency in Dependencies)
            dependency?.Release();
    }
}
