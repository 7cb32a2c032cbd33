namespace Brennik;

/// <summary>The instances of one prefab: the count of those in use, and the idle ones kept for reuse.</summary>
internal sealed class GameObjectCache(Dictionary<GameObject, GameObjectCache> lookup)
{
    /// <summary>The idle ones, oldest first. The newest is used first, but a list that is refilled takes its cells in the order in which it returned them.</summary>
    private readonly List<CacheItem> instances = [];

    /// <summary>How many of the newest idle instances came back in the running exchange, in reverse order.</summary>
    private int exchangedCount;
    private GameObject? prefab;
    private PoolStrategy? poolStrategy;
    private bool isFromAsset;
    private int waitingCount;

    /// <summary>Why the prefab failed to load, or null.</summary>
    public string? Error { get; set; }

    public bool HasPrefab => prefab != null;

    /// <summary>The prefab was loaded but has since been destroyed.</summary>
    public bool IsAssetDestroyed => !ReferenceEquals(prefab, null) && prefab == null;

    /// <summary>Instances in use.</summary>
    public int SpawnCount { get; private set; }

    /// <summary>Seconds that an idle instance is kept, unless its prefab has a <see cref="PoolStrategy"/>.</summary>
    public float DefaultReleaseAfterFree { get; set; }

    /// <summary>How many idle instances are kept, unless the prefab has a <see cref="PoolStrategy"/>.</summary>
    public int DefaultInstancePoolCount { get; set; }

    /// <summary>Nobody uses the prefab or is about to.</summary>
    public bool IsIdle => waitingCount == 0 && SpawnCount == 0 && instances.Count == 0;

    private float ReleaseAfterFree => !ReferenceEquals(poolStrategy, null) ? poolStrategy.InstanceReleaseAfterFree : DefaultReleaseAfterFree;

    private int InstancePoolCount => !ReferenceEquals(poolStrategy, null) ? poolStrategy.InstancePoolCount : DefaultInstancePoolCount;

    /// <param name="source">The prefab to instantiate.</param>
    /// <param name="fromAsset">Whether this cache holds a reference in the prefab pool.</param>
    public void SetPrefab(GameObject source, bool fromAsset)
    {
        prefab = source;
        isFromAsset = fromAsset;
        poolStrategy = source.GetComponent<PoolStrategy>();
    }

    /// <summary>Registers a pending spawn, which keeps the prefab loaded.</summary>
    public void AddWaiting() => Interlocked.Increment(ref waitingCount);

    /// <summary>May be called from any thread.</summary>
    public void RemoveWaiting() => Interlocked.Decrement(ref waitingCount);

    /// <summary>Returns an idle instance, or else a new one.</summary>
    public GameObject? Spawn(Transform? parent)
    {
        if (TakePooled() is { } instance)
        {
            instance.Transform.SetParent(parent, keepWorldTransform: false);
            Reactivate(instance);
            return instance;
        }
        // Below its parent from the start, a cell finds the variables of its screen. Below an inactive one its parts would not be created yet.
        instance = PrefabPool.Instance.Instantiate(prefab, parent is { GameObject.ActiveInHierarchy: true } ? parent : null);
        if (ReferenceEquals(instance, null))
            return null;
        instance.Transform.SetParent(parent, keepWorldTransform: false);
        TrackSpawned(instance);
        return instance;
    }

    /// <summary>Yields an idle instance, which the caller must reparent, or else a new one when the queue has budget for it.</summary>
    public void Spawn(InstantiateQueue queue, int priority, Action<GameObject?> callback)
    {
        if (TakePooled() is { } waiting)
        {
            Reactivate(waiting);
            callback(waiting);
            return;
        }
        AddWaiting();
        queue.Instantiate(prefab!, priority, instance =>
        {
            RemoveWaiting();
            if (!ReferenceEquals(instance, null))
                TrackSpawned(instance);
            callback(instance);
        });
    }

    /// <summary>Takes an instance out of use.</summary>
    /// <param name="instance">The instance; null if somebody has destroyed it.</param>
    /// <param name="destroy">Destroys the instance instead of pooling it.</param>
    /// <param name="isExchange">
    /// Until <see cref="DropSurplus"/>, pools the instance even if there are enough, and spawns those that came first before the others: so a
    /// list that is refilled gets each cell back for its old index, whose images it still shows.
    /// </param>
    public void PutBack(GameObject? instance, bool destroy, bool isExchange = false)
    {
        SpawnCount--;
        if (instance == null)
            return;
        if (destroy || !HasPrefab || instance.IsDying || (instances.Count >= InstancePoolCount && !isExchange))
        {
            EngineObject.Destroy(instance);
            return;
        }
        instances.Insert(instances.Count - exchangedCount, new CacheItem(instance, Time.RealNow));
        exchangedCount += isExchange ? 1 : 0;
    }

    /// <summary>Whether an instance is one of the idle ones.</summary>
    public bool IsKept(GameObject instance) => instances.Exists(item => ReferenceEquals(item.CacheObject, instance));

    /// <summary>Destroys the newest idle instances beyond the number that is kept.</summary>
    public void DropSurplus()
    {
        exchangedCount = 0;
        while (instances.Count > InstancePoolCount)
        {
            EngineObject.Destroy(instances[^1].CacheObject);
            instances.RemoveAt(instances.Count - 1);
        }
    }

    /// <summary>Destroys the instances that have been idle for too long; the list is ordered oldest first.</summary>
    public void SweepCache(float now)
    {
        while (instances.Count > 0)
        {
            var (instance, lastFreeTime) = instances[0];
            if (!ReportIfDestroyed(instance))
            {
                if (now <= lastFreeTime + ReleaseAfterFree)
                    return;
                EngineObject.Destroy(instance);
            }
            instances.RemoveAt(0);
        }
    }

    /// <summary>Destroys all idle instances.</summary>
    public void ClearCache()
    {
        foreach (var (instance, _) in instances)
            EngineObject.Destroy(instance);
        instances.Clear();
        exchangedCount = 0;
    }

    /// <summary>Forgets the prefab and releases its reference.</summary>
    public void ClearPrefab()
    {
        if (isFromAsset && prefab != null)
            PrefabPool.Instance.Free(prefab);
        prefab = null;
    }

    private GameObject? TakePooled()
    {
        while (instances.Count > 0)
        {
            var instance = instances[^1].CacheObject;
            instances.RemoveAt(instances.Count - 1);
            exchangedCount = Math.Max(exchangedCount - 1, 0);
            if (ReportIfDestroyed(instance))
                continue;
            // A script that was waiting may have begun something on it meanwhile.
            instance.Free();
            return instance;
        }
        return null;
    }

    /// <summary>Resets the transform of a pooled instance. It is activated last, so that its enable callbacks see the final transform.</summary>
    private void Reactivate(GameObject instance)
    {
        instance.Transform.TakePlaceOf(prefab!.Transform);
        TrackSpawned(instance);
        instance.SetActive(true);
    }

    private void TrackSpawned(GameObject instance)
    {
        SpawnCount++;
        instance.IsSpawned = true;
        lookup[instance] = this;
    }

    private bool ReportIfDestroyed(GameObject instance)
    {
        if (instance != null && !instance.IsDying)
            return false;
        Log.Error($"The instance of prefab '{(ReferenceEquals(prefab, null) ? "" : prefab.Name)}'in the pool has been destroy.");
        return true;
    }

    /// <param name="CacheObject">An idle instance.</param>
    /// <param name="LastFreeTime">When it became idle, in unscaled seconds.</param>
    private readonly record struct CacheItem(GameObject CacheObject, float LastFreeTime);
}
