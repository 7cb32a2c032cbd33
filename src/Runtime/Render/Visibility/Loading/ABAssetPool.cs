namespace SrpEngine.Modules;

/// <summary>The reference-counted cache of one bundle's assets. Requests wait for the bundle and are then served a few a frame.</summary>
public sealed partial class ABAssetPool(string bundleName, AssetABDelegateLoader loader)
{
    /// <summary>Destroying a mesh costs time, and all that a scene has released runs out at once.</summary>
    private const int MaxUnloadsPerFrame = 32;

    private static readonly Dictionary<int, ABAssetPool> object2PoolMap = [];

    private readonly Dictionary<(string Asset, string SubAsset), EngineObject> assetsCache = [];
    private readonly Dictionary<EngineObject, CachedAsset> cachedAssets = [];

    /// <summary>The real time at which each unreferenced object was released.</summary>
    private readonly Dictionary<EngineObject, float> waitUnloadList = [];

    private Bundle? bundle;
    private bool isBundleAnswered;
    private bool hasUnloaded;

    public string BundleName => bundleName;

    public static ABAssetPool? GetAssetPool(EngineObject? obj)
    {
        if (ReferenceEquals(obj, null))
        {
            Log.Error("[ABAssetPool] GetAssetPool Error! obj is null");
            return null;
        }
        if (!object2PoolMap.TryGetValue(obj.InstanceId, out var pool))
            Log.Error("[AssetPool] GetAssetPool Fail! " + obj.Name);
        return pool;
    }

    /// <summary>Forgets the objects of all pools, at a restart.</summary>
    public static void ClearMaps() => object2PoolMap.Clear();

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
        return isSpent && cachedAssets.Count == 0 && waitLoadList.Count == 0 && asyncLoads.Count == 0;
    }

    public void Release(EngineObject obj)
    {
        if (!cachedAssets.TryGetValue(obj, out var cached))
        {
            Log.Error("[AssetPool] 此资源不是通过Pool创建" + obj.Name);
            return;
        }
        // A count below 0 would make the object look unused to its next holder.
        cached.RefCount = Math.Max(cached.RefCount - 1, 0);
        if (cached.RefCount == 0)
            AddWaitUnloadList(obj);
    }

    public void AddWaitUnloadList(EngineObject obj)
    {
        if (!waitUnloadList.TryAdd(obj, Time.RealNow))
            Log.Error($"[AssetPool]Bug! 释放一个正在释放的资源 {obj.Name}");
    }

    /// <summary>Drops all requests and gives the bundle back to the scripts.</summary>
    public void Dispose()
    {
        waitLoadList.Clear();
        asyncLoads.Clear();
        foreach (var obj in cachedAssets.Keys)
            object2PoolMap.Remove(obj.InstanceId);
        if (ReferenceEquals(bundle, null))
            return;
        bundle = null;
        loader.ReleaseBundle(bundleName);
    }

    private EngineObject? TryGetCache(in AssetItem request) => assetsCache.GetValueOrDefault((request.assetName, request.subAssetName)).OrNull();

    /// <summary>Caches an object and counts one more reference; loads that overlapped end up with the same entry.</summary>
    private void AddCache(EngineObject obj, in AssetItem request)
    {
        object2PoolMap[obj.InstanceId] = this;
        if (!cachedAssets.TryGetValue(obj, out var cached))
            cachedAssets[obj] = cached = new CachedAsset();
        cached.RefCount++;
        var names = (request.assetName, request.subAssetName);
        if (!ReferenceEquals(assetsCache.GetValueOrDefault(names), obj))
        {
            assetsCache[names] = obj;
            cached.Names.Add(names);
        }
        waitUnloadList.Remove(obj);
    }

    private void UpdateUnloadList(float curTime, float cacheTime)
    {
        var left = MaxUnloadsPerFrame;
        foreach (var (obj, releaseTime) in waitUnloadList)
        {
            if (releaseTime + cacheTime >= curTime)
                continue;
            UnloadAsset(obj);
            if (--left == 0)
                return;
        }
    }

    private void UnloadAsset(EngineObject obj)
    {
        waitUnloadList.Remove(obj);
        object2PoolMap.Remove(obj.InstanceId);
        if (cachedAssets.Remove(obj, out var unused))
        {
            foreach (var names in unused.Names)
            {
                if (ReferenceEquals(assetsCache.GetValueOrDefault(names), obj))
                    assetsCache.Remove(names);
            }
        }
        Bundle.Unload(obj);
        hasUnloaded = true;
    }

    private sealed class CachedAsset
    {
        /// <summary>The names that requests have used for it.</summary>
        public readonly List<(string Asset, string SubAsset)> Names = [];
        public int RefCount;
    }
}
