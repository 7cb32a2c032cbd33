namespace Brennik;

/// <summary>
/// Loads each asset of one kind once, shares it among all requesters, and counts references. An asset that has been unreferenced for a
/// while is unloaded, and its bundle reference is released. Each object received must be balanced by one <see cref="Free"/>.
/// </summary>
public abstract class AssetPool<TPool, TAsset> : Singleton<TPool>, IDisposable
    where TPool : AssetPool<TPool, TAsset>, new()
    where TAsset : EngineObject
{
    /// <summary>Each time the queue grows by this many requests, one more may load concurrently.</summary>
    private const int QueuedPerExtraLoad = 5;

    private readonly PoolRules rules;
    private readonly Logger logger = LogSystem.GetLogger(typeof(TPool).Name);
    private readonly Dictionary<AssetID, AssetCache<TAsset>> caches = [];
    private readonly Dictionary<TAsset, AssetCache<TAsset>> lookup = [];
    private readonly List<AssetCache<TAsset>> loading = [];
    private readonly List<Request> requests = [];
    private readonly Queue<(AssetID AssetID, Action<TAsset?> Complete)> loadQueue = [];
    private float defaultReleaseAfterFree;
    private float lastCheckSweepTime;
    private int loadingCount;

    private protected AssetPool(PoolRules rules)
    {
        this.rules = rules;
        defaultReleaseAfterFree = rules.ReleaseAfterFree;
        MaxLoadingCount = rules.MaxLoadingCount;
        Scheduler.AddFrameListener(Update, Lifetime.Game);
    }

    /// <summary>Seconds that an asset stays loaded without users. Writing it changes all assets that are loaded.</summary>
    [ScriptMember, OutlivesRestart]
    public float DefaultReleaseAfterFree
    {
        get => defaultReleaseAfterFree;
        set
        {
            defaultReleaseAfterFree = value;
            foreach (var cache in caches.Values)
                cache.ReleaseAfterFree = ReleaseDelay(cache.CachedObject, value);
        }
    }

    [OutlivesRestart] private protected int MaxLoadingCount { get; set; }

    private float Now => rules.UsesRealTime ? Time.RealNow : Time.Now;

    /// <summary>Releases one reference.</summary>
    /// <param name="asset">The asset.</param>
    /// <param name="destroy">Unloads the asset now if this was the last one.</param>
    [ScriptMember]
    public void Free(TAsset? asset, bool destroy = false)
    {
        if (asset == null)
        {
            logger.LogError($"Try to free a null {rules.Kind}.");
            return;
        }
        if (!lookup.TryGetValue(asset, out var cache))
        {
            logger.LogWarning("Try to free an instance {0} not allocated by this pool.", asset.Name);
            return;
        }
        cache.LastFreeTime = Now;
        if (--cache.ReferenceCount < 0)
        {
            Log.Error($"[{rules.CountErrorTag ?? rules.CacheName}] referenceCount is error {cache.AssetID} {cache.ReferenceCount}");
            cache.ReferenceCount = 0;
        }
        if (destroy && cache.ReferenceCount == 0)
            Unload(cache);
    }

    /// <summary>Unloads all assets without users now.</summary>
    [ScriptMember] public void ClearAllUnused() => Sweep(now: true, int.MaxValue);

    /// <summary>Drops all entries without unloading any.</summary>
    [ScriptMember]
    public void Clear()
    {
        caches.Clear();
        lookup.Clear();
    }

    /// <summary>Adds a reference to a loaded asset; false if it isn't one of this pool's.</summary>
    private protected bool Retain(TAsset? asset, string word)
    {
        if (asset == null)
        {
            logger.LogError($"Try to Retain a null {word}.");
            return false;
        }
        if (!lookup.TryGetValue(asset, out var cache))
            return false;
        cache.ReferenceCount++;
        return true;
    }

    /// <summary>Serves a request now, or behind the others if its bundle is on disk and the pool has a queue.</summary>
    private protected void LoadAsset(AssetID assetID, Action<TAsset?> complete, bool isSync)
    {
        if (assetID.IsEmpty)
        {
            logger.LogError($"Try to load a {rules.Kind} without a name.");
            complete.Raise(null);
            return;
        }
        assetID = WithFullName(assetID);
        if (!isSync && rules.MaxLoadingCount > 0 && AssetManager.IsVersionCached(assetID.BundleName))
            loadQueue.Enqueue((assetID, complete));
        else
            Serve(new Request(InternalLoad(assetID, isSync), complete, IsQueued: false));
    }

    /// <summary>Takes a reference on an asset and starts loading it if necessary.</summary>
    private protected AssetCache<TAsset> InternalLoad(AssetID assetID, bool isSync)
    {
        if (caches.TryGetValue(assetID, out var cache) && (cache.IsAssetDestroyed || cache.Error is not null))
        {
            Unload(cache);
            cache = null;
        }
        if (cache is null)
        {
            var load = isSync ? AssetManager.LoadObjectSync(assetID, rules.LoadedType) : AssetManager.LoadObject(assetID, rules.LoadedType);
            cache = new AssetCache<TAsset>(assetID, load)
            {
                ReleaseAfterFree = rules.StartsFromPoolDelay ? defaultReleaseAfterFree : rules.ReleaseAfterFree,
            };
            caches.Add(assetID, cache);
            loading.Add(cache);
        }
        cache.ReferenceCount++;
        return cache;
    }

    private AssetID WithFullName(AssetID assetID)
    {
        if (rules.Extensions.Length == 0)
            return assetID;
        var name = assetID.AssetName;
        if (!Array.Exists(rules.Extensions, extension => name.EndsWith(extension, StringComparison.Ordinal)))
            name += rules.Extensions[0];
        return new AssetID(assetID.BundleName, name.ToLowerInvariant());
    }

    /// <summary>How long an asset stays loaded without users.</summary>
    private protected virtual float ReleaseDelay(TAsset? asset, float standard) => standard;

    /// <summary>Runs once per frame.</summary>
    private void Update()
    {
        if (loading.Count > 0)
            loading.RemoveAll(HasFinished);
        ServeRequests();
        QueueLoad();
        // The interval is in unscaled time, so that failed entries are swept in a paused game too.
        if (Time.RealNow - lastCheckSweepTime < rules.SweepInterval)
            return;
        lastCheckSweepTime = Time.RealNow;
        Sweep(now: false, rules.MaxUnloadsPerSweep);
    }

    /// <summary>Polls a load and adopts its result.</summary>
    private bool HasFinished(AssetCache<TAsset> cache)
    {
        if (!cache.IsLoading)
            return true;
        if (cache.Load.StillWaiting)
            return false;
        cache.IsLoading = false;
        cache.Error = cache.Load.Error;
        if (cache.Load.GetObject<TAsset>() is { } asset)
        {
            Keep(cache, asset);
        }
        else
        {
            cache.Error ??= string.Format(rules.WrongTypeError, cache.AssetID);
            cache.Load.ReleaseBundle();
        }
        return true;
    }

    private void Keep(AssetCache<TAsset> cache, TAsset asset)
    {
        cache.CachedObject = asset;
        cache.ReleaseAfterFree = ReleaseDelay(asset, cache.ReleaseAfterFree);
        lookup.TryGetValue(asset, out var other);
        lookup[asset] = cache;
        if (other is null)
            return;
        LogSystem.GetLogger(rules.CacheName).LogWarning($"The {rules.DisplayName} {{0}} has been loaded.", cache.AssetID);
        // References taken under the asset's other name move to this entry.
        cache.ReferenceCount += other.ReferenceCount;
        Unload(other);
    }

    private void Serve(Request request)
    {
        if (HasFinished(request.Cache))
            Complete(request);
        else
            requests.Add(request);
    }

    private void ServeRequests()
    {
        for (var i = 0; i < requests.Count;)
        {
            var request = requests[i];
            if (request.Cache.IsLoading)
            {
                i++;
                continue;
            }
            requests.RemoveAt(i);
            Complete(request);
        }
    }

    private void Complete(Request request)
    {
        if (request.IsQueued)
            loadingCount--;
        if (request.Cache.Error is { } error)
            logger.LogError(error);
        // One that throws mustn't keep the other requests waiting.
        request.Complete.Raise(request.Cache.CachedObject);
    }

    private void QueueLoad()
    {
        var maxCount = MaxLoadingCount + loadQueue.Count / QueuedPerExtraLoad;
        while (loadingCount < maxCount && loadQueue.TryDequeue(out var item))
        {
            loadingCount++;
            Serve(new Request(InternalLoad(item.AssetID, isSync: false), item.Complete, IsQueued: true));
        }
    }

    private void Sweep(bool now, int maxCount)
    {
        var time = Now;
        var unloading = ListPool<AssetCache<TAsset>>.Get();
        foreach (var cache in caches.Values)
        {
            if (cache.Error is not null || cache.IsAssetDestroyed)
                unloading.Add(cache);
            else if (maxCount > 0 && cache.IsIdle && (now || time > cache.LastFreeTime + cache.ReleaseAfterFree))
            {
                unloading.Add(cache);
                maxCount--;
            }
        }
        foreach (var cache in unloading)
            Unload(cache);
        ListPool<AssetCache<TAsset>>.Release(unloading);
    }

    /// <summary>Removes an entry and releases its bundle's reference, if it was loaded.</summary>
    private void Unload(AssetCache<TAsset> cache)
    {
        if (caches.TryGetValue(cache.AssetID, out var present) && present == cache)
            caches.Remove(cache.AssetID);
        if (cache.CachedObject is not { } asset)
            return;
        if (lookup.TryGetValue(asset, out var owner) && owner == cache)
            lookup.Remove(asset);
        if (rules.UnloadsObject)
            Bundle.Unload(asset);
        cache.Load.ReleaseBundle();
    }

    /// <summary>The game has ended. Whoever waits for an asset gets an error; callbacks are dropped, since their owners are gone.</summary>
    void IDisposable.Dispose()
    {
        Clear();
        foreach (var cache in loading)
        {
            cache.Error ??= AssetManager.ShutDown;
            cache.IsLoading = false;
        }
    }

    private readonly record struct Request(AssetCache<TAsset> Cache, Action<TAsset?> Complete, bool IsQueued);
}
