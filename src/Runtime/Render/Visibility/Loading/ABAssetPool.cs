namespace SrpEngine.Modules;

/// <summary>
/// Loads the assets of one bundle and counts who uses them; an unused one stays for the cache time. Requests wait for the bundle and are
/// then served a few a frame.
/// </summary>
public sealed class ABAssetPool(string bundleName, AssetABDelegateLoader loader)
{
    /// <summary>Destroying a mesh costs time, and all that a scene has released runs out at once.</summary>
    private const int MaxUnloadsPerFrame = 32;

    private readonly Dictionary<EngineObject, int> refCounts = [];

    /// <summary>The real time at which each unreferenced object was released.</summary>
    private readonly Dictionary<EngineObject, float> waitUnloadList = [];

    private Bundle? bundle;
    private bool isBundleAnswered;
    private bool hasUnloaded;

    private readonly List<AssetItem> waitLoadList = [];
    private readonly Queue<(AssetItem Request, AssetLoad Load)> asyncLoads = [];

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

    /// <returns>Whether the pool had given the object to somebody.</returns>
    public bool Release(EngineObject obj)
    {
        if (refCounts.GetValueOrDefault(obj) == 0)
            return false;
        if (--refCounts[obj] == 0)
            waitUnloadList.Add(obj, Time.RealNow);
        return true;
    }

    /// <summary>Whether everybody has released the object, which stays for the cache time.</summary>
    public bool IsUnloading(EngineObject obj) => waitUnloadList.ContainsKey(obj);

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

    public void LoadAsset(string assetName, string subAssetName, Type type, int session, bool async) =>
        waitLoadList.Add(new AssetItem(assetName, subAssetName, type, session, async));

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

    private void UpdateLoadList(int maxLoadCount, int maxThreadCount)
    {
        var started = 0;
        for (var index = 0; index < waitLoadList.Count && started < maxLoadCount && isBundleAnswered;)
        {
            var request = waitLoadList[index];
            if (request.async && asyncLoads.Count >= maxThreadCount)
            {
                index++;
                continue;
            }
            waitLoadList.RemoveAt(index);
            started++;
            Start(request);
        }
    }

    private void Start(in AssetItem request)
    {
        var load = bundle.OrNull()?.LoadPartAsync(request.assetName, request.subAssetName, request.type);
        if (load is { IsReady: false } && request.async)
            asyncLoads.Enqueue((request, load));
        else
            Answer(request, load?.Asset);
    }

    /// <summary>An asynchronous load gets one frame; reading its assets completes it.</summary>
    private void WaitAsyncLoadAssets()
    {
        while (asyncLoads.TryDequeue(out var running))
            Answer(running.Request, running.Load.Asset);
    }

    private void Answer(in AssetItem request, EngineObject? obj)
    {
        if (obj == null)
        {
            OnObjectLoadFaild(request);
            return;
        }
        // The pool ends one load of each object, however often it was requested.
        if (refCounts.TryGetValue(obj, out var count))
            Bundle.Unload(obj);
        refCounts[obj] = count + 1;
        waitUnloadList.Remove(obj);
        loader.OnObjectLoaded(request.session, obj);
    }

    private void OnObjectLoadFaild(in AssetItem request)
    {
        Log.Error($"[ABAssetPool] OnObjectLoadFaild: bundleName={bundleName}, assetName={request.assetName}, subAssetName={request.subAssetName}");
        loader.OnObjectLoaded(request.session, null);
    }

    private readonly record struct AssetItem(string assetName, string subAssetName, Type type, int session, bool async);
}
