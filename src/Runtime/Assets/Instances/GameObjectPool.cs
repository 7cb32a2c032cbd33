namespace Brennik;

/// <summary>
/// Spawns prefab instances and pools them for reuse. A prefab that is named by its asset ID is loaded first and
/// released when none of its instances is left.
/// </summary>
[ScriptOpen]
public sealed class GameObjectPool : Singleton<GameObjectPool>, IDisposable
{
    /// <summary>Unscaled seconds between two searches for instances that were destroyed instead of released.</summary>
    private const float DestroyedCheckInterval = 1f;

    private static readonly Logger Logger = LogSystem.GetLogger("GameObjectPool");

    private readonly Dictionary<AssetID, GameObjectCache> assetCaches = [];
    private readonly Dictionary<GameObject, GameObjectCache> objectCaches = [];

    /// <summary>All instances in use.</summary>
    private readonly Dictionary<GameObject, GameObjectCache> lookup = [];

    /// <summary>The inactive parent of all idle instances.</summary>
    private GameObject? root;

    private float lastDestroyedCheck;

    /// <summary>How many owners are returning instances only to spawn them again.</summary>
    private int exchanges;

    public GameObjectPool() => Scheduler.AddFrameListener(SweepCache, Lifetime.Game);

    /// <summary>Seconds that an idle instance is kept, unless its prefab has a <see cref="PoolStrategy"/>.</summary>
    [OutlivesRestart]
    public float DefaultReleaseAfterFree
    {
        get;
        set
        {
            field = value;
            foreach (var cache in Caches)
                cache.DefaultReleaseAfterFree = value;
        }
    } = 30f;

    /// <summary>How many idle instances of a prefab are kept, unless it has a <see cref="PoolStrategy"/>.</summary>
    [OutlivesRestart]
    public int DefaultInstancePoolCount
    {
        get;
        set
        {
            field = value;
            foreach (var cache in Caches)
                cache.DefaultInstancePoolCount = value;
        }
    } = 16;

    private IEnumerable<GameObjectCache> Caches => assetCaches.Values.Concat(objectCaches.Values);

    public void SetDefaultReleaseAfterFree(AssetID assetID, int seconds)
    {
        if (assetCaches.TryGetValue(assetID, out var cache))
            cache.DefaultReleaseAfterFree = seconds;
    }

    internal WaitSpawnGameObject SpawnAsset(string bundleName, string assetName) => SpawnAsset(new AssetID(bundleName, assetName));

    /// <summary>Loads a prefab, if need be, and spawns an instance.</summary>
    internal WaitSpawnGameObject SpawnAsset(AssetID assetID) => SpawnAssetWithQueue(assetID, null, 0);

    internal WaitSpawnGameObject SpawnAssetWithQueue(string bundleName, string assetName, InstantiateQueue? queue, int instantiatePriority) =>
        SpawnAssetWithQueue(new AssetID(bundleName, assetName), queue, instantiatePriority);

    /// <summary>Like <see cref="SpawnAsset(AssetID)"/>, but a new instance is made only when the queue has room for it.</summary>
    internal WaitSpawnGameObject SpawnAssetWithQueue(AssetID assetID, InstantiateQueue? queue, int instantiatePriority)
    {
        Log.Assert(!assetID.IsEmpty);
        if (!assetCaches.TryGetValue(assetID, out var cache) || cache.IsAssetDestroyed || cache.Error is not null)
        {
            cache = MakeCache();
            assetCaches[assetID] = cache;
            LoadPrefab(cache, assetID);
        }
        return new WaitSpawnGameObject(cache, queue, instantiatePriority);
    }

    /// <summary>Spawns an instance of a prefab that is in memory.</summary>
    public GameObject? Spawn(GameObject prefab, Transform? parent = null)
    {
        Log.Assert(prefab != null);
        if (prefab == null)
            return null;
        if (!objectCaches.TryGetValue(prefab, out var cache))
        {
            cache = MakeCache();
            cache.SetPrefab(prefab, fromAsset: false);
            objectCaches.Add(prefab, cache);
        }
        return cache.Spawn(parent);
    }

    /// <summary>Spawns an instance of the prefab that a component belongs to.</summary>
    /// <returns>The instance's component.</returns>
    public T? Spawn<T>(T prefab, Transform? parent = null) where T : Component
    {
        var instance = Spawn(prefab.GameObject, parent);
        if (instance == null)
            return null;
        var component = instance.GetComponent<T>();
        if (component == null)
            Logger.LogError("Can not load prefab with componet: {0}", typeof(T));
        return component;
    }

    /// <summary>Returns an instance to the pool.</summary>
    /// <param name="instance">The instance.</param>
    /// <param name="destroy">Destroys the instance instead of pooling it.</param>
    public void Free(GameObject? instance, bool destroy = false)
    {
        if (instance == null)
        {
            Logger.LogError("Try to free a null GameObject.");
        }
        else if (root == null)
        {
            EngineObject.Destroy(instance);
        }
        else if (lookup.Remove(instance, out var cache))
        {
            instance.IsSpawned = false;
            instance.SetActive(false);
            instance.Transform.SetParent(root.Transform, keepWorldTransform: false);
            instance.Free();
            cache.PutBack(instance, destroy, isExchange: exchanges > 0);
        }
        else
        {
            var reason = IsIdle(instance) ? " It was idle there, having been freed before." : "";
            Logger.LogWarning("Try to free an instance {0} not allocated by this pool." + reason, instance.Name);
            EngineObject.Destroy(instance);
        }
    }

    // Apart from Free, which would allocate the closure in each call.
    private bool IsIdle(GameObject instance) => Caches.Any(cache => cache.IsKept(instance));

    /// <summary>Until <see cref="EndExchange"/>, more idle instances than usual are kept, so that a long list can be refilled with its own cells.</summary>
    public void BeginExchange() => exchanges++;

    public void EndExchange()
    {
        if (--exchanges > 0)
            return;
        // Lists come here as they scroll, where Caches would allocate.
        foreach (var cache in assetCaches.Values)
            cache.DropSurplus();
        foreach (var cache in objectCaches.Values)
            cache.DropSurplus();
    }

    /// <summary>Destroys all idle instances and releases unused prefabs.</summary>
    public void ClearAllUnused()
    {
        foreach (var cache in Caches)
            cache.ClearCache();
        DropIdle(assetCaches);
        DropIdle(objectCaches);
    }

    /// <summary>Drops all entries; only idle instances are destroyed.</summary>
    public void Clear()
    {
        foreach (var cache in Caches)
            cache.ClearCache();
        assetCaches.Clear();
        objectCaches.Clear();
        lookup.Clear();
    }

    private static void LoadPrefab(GameObjectCache cache, AssetID assetID)
    {
        // The requesters may be gone by the time the prefab is loaded, but its reference must still be released.
        cache.AddWaiting();
        PrefabPool.Instance.Load(assetID, prefab =>
        {
            cache.RemoveWaiting();
            if (prefab != null)
                cache.SetPrefab(prefab, fromAsset: true);
            else
                cache.Error = $"This asset: {assetID} is not a GameObject";
        });
    }

    private static void DropIdle<TKey>(Dictionary<TKey, GameObjectCache> caches) where TKey : notnull
    {
        foreach (var (key, cache) in caches)
        {
            if (cache.Error is null && !cache.IsIdle)
                continue;
            cache.ClearPrefab();
            caches.Remove(key);
        }
    }

    private GameObjectCache MakeCache()
    {
        if (root == null)
        {
            root = new GameObject("GameObjectPool") { HoldsPooledObjects = true };
            root.SetActive(false);
            root.KeepAcrossScenes();
        }
        return new GameObjectCache(lookup) { DefaultReleaseAfterFree = DefaultReleaseAfterFree, DefaultInstancePoolCount = DefaultInstancePoolCount };
    }

    /// <summary>Runs once per frame.</summary>
    private void SweepCache()
    {
        var now = Time.RealNow;
        if (now - lastDestroyedCheck >= DestroyedCheckInterval)
        {
            lastDestroyedCheck = now;
            ReclaimDestroyed();
        }
        foreach (var cache in assetCaches.Values)
            cache.SweepCache(now);
        foreach (var cache in objectCaches.Values)
            cache.SweepCache(now);
        DropIdle(assetCaches);
        DropIdle(objectCaches);
    }

    /// <summary>An instance that was destroyed together with its parent, for example, no longer counts as one in use.</summary>
    private void ReclaimDestroyed()
    {
        foreach (var (instance, cache) in lookup)
        {
            if (instance != null)
                continue;
            lookup.Remove(instance!);
            cache.PutBack(null, destroy: true);
        }
    }

    /// <summary>The game has ended. Pending spawns fail with an error.</summary>
    void IDisposable.Dispose()
    {
        foreach (var cache in assetCaches.Values)
            cache.Error ??= AssetManager.ShutDown;
        Clear();
        if (root != null)
            EngineObject.Destroy(root);
    }
}
