namespace Brennik;

/// <summary>The reference-counted entry of one bundle, from its first request until it is unloaded.</summary>
internal sealed class AssetBundleItem(string bundleName)
{
    /// <summary>Seconds of game time that a bundle stays loaded without references.</summary>
    private const float ReleaseDelayTime = 1f;

    private AssetBundleLoadTask? task;
    private float lastFreeTime;
    private bool hasEnded;

    public string BundleName { get; } = bundleName;

    /// <summary>Counts the references held by callers and by dependent bundles.</summary>
    public int RefCount { get; private set; }

    public Bundle? AssetBundle { get; private set; }

    /// <summary>Why the bundle is unusable, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>The transitive dependencies; an element is null if the manifest doesn't list that bundle.</summary>
    public AssetBundleItem?[] Dependencies { get; set; } = [];

    public void Retain() => RefCount++;

    public void Release()
    {
        if (RefCount > 0 && --RefCount == 0)
            lastFreeTime = Time.Now;
    }

    public void SetTask(AssetBundleLoadTask loading) => task = loading;

    public void SetBundle(Bundle bundle)
    {
        AssetBundle = bundle;
        hasEnded = true;
    }

    public void Fail(string error)
    {
        Error = error;
        hasEnded = true;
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
        foreach (var dependency in Dependencies)
        {
            if (dependency is null)
                continue;
            if (dependency.Error is { } error)
            {
                Fail(error);
                return true;
            }
            if (!dependency.hasEnded)
                return false;
        }
        return true;
    }

    /// <summary>Nobody uses the bundle, or it couldn't be loaded: then the next one who asks gets a new try.</summary>
    /// <param name="now">Doesn't wait whether it will be used again.</param>
    public bool CanUnload(bool now) =>
        Error is not null || (RefCount == 0 && hasEnded && (now || Time.Now >= lastFreeTime + ReleaseDelayTime));

    /// <summary>Closes the bundle and releases its dependencies.</summary>
    public void Destroy(bool unloadAllLoadedObjects)
    {
        if (AssetBundle != null)
            AssetBundle.Close(unloadAllLoadedObjects);
        foreach (var dependency in Dependencies)
            dependency?.Release();
    }
}
