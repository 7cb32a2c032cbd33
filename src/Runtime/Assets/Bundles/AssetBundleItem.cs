namespace Brennik;

/// <summary>The reference-counted entry of one bundle, from its first request until it is unloaded.</summary>
internal sealed class AssetBundleItem(string bundleName)
{
    /// <summary>Seconds of game time that a bundle stays loaded without references.</summary>
    private const float ReleaseDelayTime = 1f;

    private AssetBundleLoadTask? task;
    private float lastFreeTime;
    private bool hasEnded;
    private AssetBundleItem[]? cycle;
    private string? ownError;

    public string BundleName { get; } = bundleName;

    /// <summary>Counts the references held by callers and by dependent bundles.</summary>
    public int RefCount { get; private set; }

    public Bundle? AssetBundle { get; private set; }

    /// <summary>
    /// Why the bundle is unusable: its own error or that of a dependency. Null once a retry has begun. Another version than the
    /// manifest's may not need what is missing.
    /// </summary>
    public string? Error =>
        ownError ?? (IsSubstitute ? null : Array.Find(Dependencies, static dependency => dependency?.ownError is not null)?.ownError);

    /// <summary>The transitive dependencies; an element is null if the manifest doesn't list that bundle.</summary>
    public AssetBundleItem?[] Dependencies { get; set; } = [];

    /// <summary>This bundle and those that it needs and that need it: one can't do without the others, so they are unloaded together.</summary>
    public AssetBundleItem[] Cycle =>
        cycle ??= [this, .. Dependencies.OfType<AssetBundleItem>().Where(dependency => Array.IndexOf(dependency.Dependencies, this) >= 0)];

    /// <summary>This bundle's own load has failed, or the bundle was closed behind the registry's back.</summary>
    private bool HasFailed => hasEnded && AssetBundle == null;

    public bool IsDownloading => task is { Updating: true };

    /// <summary>No version of the bundle is on disk yet.</summary>
    private bool IsNew => task is { IsDownload: true, IsDispensable: false };

    /// <summary>What has to be loaded again: the bundle and the dependencies that it can't do without, as far as their loads have failed.</summary>
    public IEnumerable<AssetBundleItem> FailedParts =>
        (IsSubstitute ? [] : Dependencies).Prepend(this).OfType<AssetBundleItem>().Where(static part => part.HasFailed);

    /// <summary>The bundle makes do with what is on disk, since the manifest's version of it or of one that it needs can't be had.</summary>
    public bool IsSubstitute { get; private set; }

    /// <summary>The download that has failed or is about to; null if there is none.</summary>
    public AssetBundleLoadTask? FailingDownload => task is { IsDownload: true } and ({ Error: not null } or { IsStuck: true }) ? task : null;

    /// <summary>The load has deleted a corrupt cached file and has to start over with another copy.</summary>
    public bool NeedsRestart => task is { HasDroppedCorruptFile: true };

    /// <summary>Bundles may have come to need this one since its dependents were last looked through.</summary>
    public bool HasNewDependents { get; set; }

    public void Retain()
    {
        RefCount++;
        HasNewDependents = true;
    }

    public void Release()
    {
        if (RefCount == 0)
            return;
        RefCount--;
        lastFreeTime = Time.Now;
    }

    public void SetTask(AssetBundleLoadTask loading) => task = loading;

    /// <param name="further">What the old version needs besides.</param>
    public void MakeDo(IEnumerable<AssetBundleItem?> further)
    {
        IsSubstitute = true;
        Dependencies = [.. Dependencies, .. further];
        cycle = null;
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
        task = null;
        ownError = null;
        AssetBundle = null;
        hasEnded = IsSubstitute = false;
        foreach (var dependency in Dependencies)
            dependency?.HasNewDependents = true;
    }

    /// <summary>Polls the load task and adopts its result.</summary>
    /// <returns>False while it is still running.</returns>
    public bool CheckLoading()
    {
        if (hasEnded)
            return true;
        if (task?.Error is { } error)
            Fail(error);
        else if (task?.AssetBundle is { } bundle)
            SetBundle(bundle);
        else if (task is { IsStoredOnly: true })
            Fail($"The bundle {BundleName} was downloaded but not opened: the asset system was shut down.");
        return hasEnded;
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
        // An old version needs nothing that has never been there.
        return Array.TrueForAll(Dependencies, dependency => dependency is null || dependency.hasEnded || (IsSubstitute && dependency.IsNew));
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
