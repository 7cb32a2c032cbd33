namespace SrpEngine.Modules;

/// <summary>
/// Loads the assets of one bundle and counts who uses them; an unused one stays for the cache time. Requests wait for the bundle and are
/// then served a few a frame.
/// </summary>
public sealed partial class ABAssetPool(string bundleName, AssetABDelegateLoader loader)
{
    /// <summary>Destroying a mesh costs time, and all that a scene has released runs out at once.</summary>
    private const int MaxUnloadsPerFrame = 32;

    private readonly Dictionary<EngineObject, int> refCounts = [];

    /// <summary>The real time at which each unreferenced object was released.</summary>
    private readonly Dictionary<EngineObject, float> waitUnloadList = [];

    private Bundle? bundle;
    private bool isBundleAnswered;
    private bool hasUnloaded;

    public string BundleName => bundleName;

    /// <param name="bundle">Null fails the waiting requests and ends the pool, so that the next request asks for the bundle again.</param>
    public void SetAssetBundle(Bundle? bundle)
    {
        if (this.bundle != null)
        {
            Log.Error("[AssetPool] 不允许重复调用SetAssetBundle");
            return;
        }
        this.bundle = bundle;
        isBundleAnswered = true;
    }

    /// <summary>Fails the waiting requests, unless the bundle has arrived.</summary>
    internal void StopWaitingForBundle() => isBundleAnswered = true;

    /// <summary>Does one frame's loading and unloading.</summary>
    /// <returns>Whether the last cached asset is gone and no request is open, so that the bundle can be given back.</returns>
    public bool Update(float curTime)
    {
        var setting = loader.loadSetting;
        WaitAsyncLoadAssets();
        UpdateLoadList(setting.loadAssetPerFrame, setting.asyncLoadThreadCount);
        UpdateUnloadList(curTime, setting.cacheTime);
        var isSpent = hasUnloaded || (isBundleAnswered && bundle == null);
        return isSpent && refCounts.Count == 0 && waitLoadList.Count == 0 && asyncLoads.Count == 0;
    }

    /// <returns>Whether the object is one of this pool's.</returns>
    public bool Release(EngineObject obj)
    {
        if (!refCounts.TryGetValue(obj, out var count))
            return false;
        if (count > 0)
            refCounts[obj] = count - 1;
        if (count <= 1 && !waitUnloadList.TryAdd(obj, Time.RealNow))
            Log.Error($"[AssetPool]Bug! 释放一个正在释放的资源 {obj.Name}");
        return true;
    }

    /// <summary>Drops all requests and gives the bundle back to the scripts.</summary>
    public void Dispose()
    {
        waitLoadList.Clear();
        asyncLoads.Clear();
        if (ReferenceEquals(bundle, null))
            return;
        bundle = null;
        loader.ReleaseBundle(bundleName);
    }

    private void UpdateUnloadList(float curTime, float cacheTime)
    {
        var left = MaxUnloadsPerFrame;
        foreach (var (obj, releaseTime) in waitUnloadList)
        {
            if (releaseTime + cacheTime >= curTime)
                continue;
            waitUnloadList.Remove(obj);
            refCounts.Remove(obj);
            Bundle.Unload(obj);
            hasUnloaded = true;
            if (--left == 0)
                return;
        }
    }
}
