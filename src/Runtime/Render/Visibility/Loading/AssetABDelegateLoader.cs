using Brennik;

namespace SrpEngine.Modules;

/// <summary>A loader that asks the scripts for whole bundles and keeps an <see cref="ABAssetPool"/> for each.</summary>
[ScriptType]
public sealed class AssetABDelegateLoader : IAssetLoader
{
    /// <summary>The loaders that aren't disposed.</summary>
    private static readonly PerGame<List<AssetABDelegateLoader>> Active = new(static () => []);

    private readonly Dictionary<int, Action<EngineObject?>> waitingLoadMap = [];
    private readonly Dictionary<string, ABAssetPool> abAssetPools = [];
    private readonly List<ABAssetPool> updatedPools = [];
    private readonly CallbackChain<Action>.Link updateHandle;

    /// <summary>Asks for a bundle; the scripts answer through <see cref="OnBundleLoaded"/>.</summary>
    [ScriptMember] public LoadAssetBundleDelegate? loadAssetBundleDel;
    [ScriptMember] public ReleaseAssetBundleDelegate? releaseAssetBundleDel;

    /// <summary>Nothing loads until this is set; <see cref="LOD.LODs"/> sets it from the pipeline's LOD settings.</summary>
    [ScriptMember] public LoadSetting loadSetting;

    [ScriptMember]
    public AssetABDelegateLoader()
    {
        updateHandle = SRPScheduler.Instance.AddFrameListener(Update, Lifetime.Game);
        Active.Value.Add(this);
    }

    [ScriptType("SrpEngine.Modules.AssetABDelegateLoader.LoadAssetBundleDelegate")]
    public delegate void LoadAssetBundleDelegate(string bundleName, bool async);

    [ScriptType("SrpEngine.Modules.AssetABDelegateLoader.ReleaseAssetBundleDelegate")]
    public delegate void ReleaseAssetBundleDelegate(string bundleName);

    [ScriptMember]
    public int LoadObject(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
        LoadObjectWithAssetPool(bundleName, assetName, subAssetName, type, callback, async: false);

    [ScriptMember]
    public int LoadObjectAsync(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
        LoadObjectWithAssetPool(bundleName, assetName, subAssetName, type, callback, async: true);

    /// <summary>The scripts' answer. A bundle that is no longer wanted is handed back at once.</summary>
    [ScriptMember]
    public void OnBundleLoaded(string bundleName, Bundle? bundle)
    {
        if (abAssetPools.TryGetValue(bundleName, out var pool))
            pool.SetAssetBundle(bundle);
        else if (bundle != null)
            ReleaseBundle(bundleName);
    }

    /// <summary>A pool's answer. The object of a stopped session is released again.</summary>
    [ScriptMember]
    public void OnObjectLoaded(int session, EngineObject? obj)
    {
        if (waitingLoadMap.Remove(session, out var callback))
            callback.Raise(obj);
        else if (obj != null)
            ReleaseObject(obj);
    }

    /// <summary>Takes back an object, whichever loader has loaded it.</summary>
    [ScriptMember]
    public void ReleaseObject(EngineObject? obj)
    {
        if (ReferenceEquals(obj, null))
        {
            Log.Error("[ABAssetPool] GetAssetPool Error! obj is null");
            return;
        }
        // Scripts dispose the loader before the modules give their meshes back; those went with their pools.
        if (!updateHandle.IsActive)
            return;
        // Several may have loaded the same object, so its own loads come first.
        if (TakeBack(obj))
            return;
        foreach (var loader in Active.Value)
        {
            if (loader.TakeBack(obj))
                return;
        }
        Log.Error((IsUnloading(obj) ? "[AssetPool]Bug! 释放一个正在释放的资源 " : "[AssetPool] GetAssetPool Fail! ") + obj.Name);
    }

    [ScriptMember] public void StopLoad(int session) => waitingLoadMap.Remove(session);

    [ScriptMember] public void ReleaseBundle(string bundleName) => Events.CallEach(releaseAssetBundleDel, bundleName, static (release, name) => release(name));

    /// <summary>Does one frame's work in each pool, and removes those that have emptied.</summary>
    [ScriptMember]
    public void Update()
    {
        // Callbacks may request further bundles, or dispose the loader.
        updatedPools.Clear();
        updatedPools.AddRange(abAssetPools.Values);
        for (var i = 0; i < updatedPools.Count; i++)
        {
            var pool = updatedPools[i];
            if (pool.Update(Time.RealNow) && abAssetPools.Remove(pool.BundleName))
                pool.Dispose();
        }
    }

    [ScriptMember]
    public void Dispose()
    {
        SRPScheduler.Instance.RemoveFrameListener(updateHandle);
        Active.Value.Remove(this);
        waitingLoadMap.Clear();
        updatedPools.Clear();
        ABAssetPool[] pools = [.. abAssetPools.Values];
        abAssetPools.Clear();
        foreach (var pool in pools)
            Events.Try(pool.Dispose);
        loadAssetBundleDel = null;
        releaseAssetBundleDel = null;
    }

    private static bool IsUnloading(EngineObject obj) =>
        Active.Value.Exists(loader => loader.abAssetPools.Values.Any(pool => pool.IsUnloading(obj)));

    private bool TakeBack(EngineObject obj)
    {
        foreach (var pool in abAssetPools.Values)
        {
            if (pool.Release(obj))
                return true;
        }
        return false;
    }

    private int LoadObjectWithAssetPool(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback, bool async)
    {
        var session = Loaders.Instance.IncSession();
        waitingLoadMap[session] = callback;
        var isNew = !abAssetPools.TryGetValue(bundleName, out var pool);
        abAssetPools[bundleName] = pool ??= new ABAssetPool(bundleName, this);
        pool.LoadAsset(assetName, subAssetName, type, session, async);
        if (isNew)
            RequestBundle(pool, async);
        return session;
    }

    /// <summary>A script error counts as a failed load; otherwise the pool would wait for its bundle for good.</summary>
    private void RequestBundle(ABAssetPool pool, bool async)
    {
        if (loadAssetBundleDel is { } load && Events.Try(() => load(pool.BundleName, async)) is not null)
            pool.StopWaitingForBundle();
    }

    /// <summary>The limits of each pool.</summary>
    [ScriptOpen]
    public struct LoadSetting
    {
        /// <summary>Loads that may start in one frame.</summary>
        public int loadAssetPerFrame;

        /// <summary>Asynchronous loads that may run at once.</summary>
        public int asyncLoadThreadCount;

        /// <summary>Seconds that a released asset stays cached.</summary>
        public float cacheTime;
    }
}
