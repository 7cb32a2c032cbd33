namespace Brennik;

/// <summary>
/// Hands out copies of object templates and takes them back for their next use. A template named by its asset is loaded first and
/// let go when none of its copies is left.
/// </summary>
[ScriptOpen]
public sealed class GameObjectPool : Singleton<GameObjectPool>
{
    /// <summary>Real seconds between two searches for copies that were destroyed instead of given back.</summary>
    private const float DestroyedCheckInterval = 1f;

    private static readonly Logger Logger = LogSystem.GetLogger("GameObjectPool");

    private readonly Dictionary<AssetID, GameObjectCache> assetCaches = [];
    private readonly Dictionary<GameObject, GameObjectCache> objectCaches = [];

    /// <summary>All copies in use.</summary>
    private readonly Dictionary<GameObject, GameObjectCache> lookup = [];

    private CallbackChain<Action>.Link updateHandle;

    /// <summary>Holds the copies that wait. It is switched off, and so are they.</summary>
    private GameObject? root;

    private float defaultReleaseAfterFree = 30f;
    private int defaultInstancePoolCount = 16;
    private float lastDestroyedCheck;

    public GameObjectPool()
    {
        updateHandle = Scheduler.AddFrameListener(SweepCache);
        AssetManager.Stopped += OnGameStop;
    }

    /// <summary>Seconds that a copy waits for its next use, if its template doesn't say.</summary>
    public float DefaultReleaseAfterFree
    {
        get => defaultReleaseAfterFree;
        set
        {
            defaultReleaseAfterFree = value;
            foreach (var cache in assetCaches.Values.Concat(objectCaches.Values))
                cache.DefaultReleaseAfterFree = value;
        }
    }

    /// <summary>How many copies of a template may wait, if it doesn't say.</summary>
    public int DefaultInstancePoolCount
    {
        get => defaultInstancePoolCount;
        set
        {
            defaultInstancePoolCount = value;
            foreach (var cache in assetCaches.Values.Concat(objectCaches.Values))
                cache.DefaultInstancePoolCount = value;
        }
    }

    public void SetDefaultReleaseAfterFree(AssetID assetID, int seconds)
    {
        if (assetCaches.TryGetValue(assetID, out var cache))
            cache.DefaultReleaseAfterFree = seconds;
    }

    public WaitSpawnGameObject SpawnAsset(string bundleName, string assetName) => SpawnAsset(new AssetID(bundleName, assetName));

    /// <summary>Loads a template, if need be, and hands out a copy.</summary>
    public WaitSpawnGameObject SpawnAsset(AssetID assetID) => SpawnAssetWithQueue(assetID, null, 0);

    public WaitSpawnGameObject SpawnAssetWithQueue(string bundleName, string assetName, InstantiateQueue? queue, int instantiatePriority) =>
        SpawnAssetWithQueue(new AssetID(bundleName, assetName), queue, instantiatePriority);

    /// <summary>Like <see cref="SpawnAsset(AssetID)"/>, but a new copy is made only when the queue has room for it.</summary>
    public WaitSpawnGameObject SpawnAssetWithQueue(AssetID assetID, InstantiateQueue? queue, int instantiatePriority)
    {
        Log.Assert(!assetID.IsEmpty);
        if (!assetCaches.TryGetValue(assetID, out var cache) || cache.IsGone)
        {
            cache = MakeCache();
            assetCaches[assetID] = cache;
            LoadPrefab(cache, assetID);
        }
        return new WaitSpawnGameObject(cache, queue, instantiatePriority);
    }

    /// <summary>Hands out a copy of a template that is in memory.</summary>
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

    /// <summary>Hands out a copy of the template that a component belongs to.</summary>
    /// <returns>The copy's component.</returns>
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

    /// <summary>Takes a copy back.</summary>
    /// <param name="instance">The copy.</param>
    /// <param name="destroy">Keeps it from waiting for its next use.</param>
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
            instance.SetActive(false);
            instance.Transform.SetParent(root.Transform, keepWorldTransform: false);
            cache.PutBack(instance, destroy);
        }
        else
        {
            Logger.LogWarning("Try to free an instance {0} not allocated by this pool.", instance.Name);
            EngineObject.Destroy(instance);
        }
    }

    /// <summary>Destroys all copies that wait and lets go of the templates that nobody uses.</summary>
    public void ClearAllUnused()
    {
        foreach (var cache in assetCaches.Values.Concat(objectCaches.Values))
            cache.ClearCache();
        DropIdle(assetCaches);
        DropIdle(objectCaches);
    }

    /// <summary>Forgets everything; only the copies that wait are destroyed.</summary>
    public void Clear()
    {
        foreach (var cache in assetCaches.Values.Concat(objectCaches.Values))
            cache.ClearCache();
        assetCaches.Clear();
        objectCaches.Clear();
        lookup.Clear();
    }

    private static void LoadPrefab(GameObjectCache cache, AssetID assetID)
    {
        // Those who asked may have gone by the time the template comes, but its reference must still be given back.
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
            root = new GameObject("GameObjectPool");
            root.SetActive(false);
            root.KeepAcrossScenes();
        }
        return new GameObjectCache(lookup) { DefaultReleaseAfterFree = defaultReleaseAfterFree, DefaultInstancePoolCount = defaultInstancePoolCount };
    }

    /// <summary>Does the work of one frame.</summary>
    private void SweepCache()
    {
        var now = Time.RealNow;
        if (now - lastDestroyedCheck >= DestroyedCheckInterval)
        {
            lastDestroyedCheck = now;
            TakeBackDestroyed();
        }
        foreach (var cache in assetCaches.Values)
            cache.SweepCache(now);
        foreach (var cache in objectCaches.Values)
            cache.SweepCache(now);
        DropIdle(assetCaches);
        DropIdle(objectCaches);
    }

    /// <summary>A copy that was destroyed together with its parent, for example, no longer counts as one in use.</summary>
    private void TakeBackDestroyed()
    {
        foreach (var (instance, cache) in lookup)
        {
            if (instance != null)
                continue;
            lookup.Remove(instance!);
            cache.PutBack(null, destroy: true);
        }
    }

    /// <summary>Starts anew; who still waits for a template gets an error.</summary>
    private void OnGameStop()
    {
        foreach (var cache in assetCaches.Values)
            cache.Error ??= AssetManager.ShutDown;
        Clear();
        lastDestroyedCheck = 0f;
        Scheduler.RemoveFrameListener(updateHandle);
        updateHandle = Scheduler.AddFrameListener(SweepCache);
    }
}
