namespace Brennik;

/// <summary>The copies of one template: how many are in use, and those that wait for their next use.</summary>
internal sealed class GameObjectCache(Dictionary<GameObject, GameObjectCache> lookup)
{
    private readonly List<CacheItem> instances = [];
    private GameObject? prefab;
    private PoolStrategy? poolStrategy;
    private bool isFromAsset;
    private int waitingCount;

    /// <summary>Why there is no template.</summary>
    public string? Error { get; set; }

    public bool HasPrefab => prefab != null;

    /// <summary>The template was there, but somebody has destroyed it.</summary>
    public bool IsGone => prefab is not null && prefab == null;

    /// <summary>Copies in use.</summary>
    public int SpawnCount { get; private set; }

    /// <summary>Seconds that a copy waits for its next use, if its template doesn't say.</summary>
    public float DefaultReleaseAfterFree { get; set; }

    /// <summary>How many copies may wait, if the template doesn't say.</summary>
    public int DefaultInstancePoolCount { get; set; }

    /// <summary>Nobody uses the template or is about to.</summary>
    public bool IsIdle => waitingCount == 0 && SpawnCount == 0 && instances.Count == 0;

    private float ReleaseAfterFree => poolStrategy is not null ? poolStrategy.InstanceReleaseAfterFree : DefaultReleaseAfterFree;

    private int InstancePoolCount => poolStrategy is not null ? poolStrategy.InstancePoolCount : DefaultInstancePoolCount;

    /// <param name="template">What the copies are made from.</param>
    /// <param name="fromAsset">The template's pool holds a reference for this.</param>
    public void SetPrefab(GameObject template, bool fromAsset)
    {
        prefab = template;
        isFromAsset = fromAsset;
        poolStrategy = template.GetComponent<PoolStrategy>();
    }

    /// <summary>Somebody will ask for a copy as soon as the template is there.</summary>
    public void AddWaiting() => Interlocked.Increment(ref waitingCount);

    /// <summary>May be called from any thread.</summary>
    public void RemoveWaiting() => Interlocked.Decrement(ref waitingCount);

    /// <summary>Hands out a copy that waits, else a new one.</summary>
    public GameObject? Spawn(Transform? parent)
    {
        if (TakeWaiting() is { } instance)
        {
            instance.Transform.SetParent(parent, keepWorldTransform: false);
            Wake(instance);
            return instance;
        }
        instance = PrefabPool.Instance.Instantiate(prefab);
        if (instance is null)
            return null;
        instance.Transform.SetParent(parent, keepWorldTransform: false);
        HandOut(instance);
        return instance;
    }

    /// <summary>Hands out a copy that waits, which its user must place, else a new one when the queue has room for it.</summary>
    public void Spawn(InstantiateQueue queue, int priority, Action<GameObject?> callback)
    {
        if (TakeWaiting() is { } waiting)
        {
            Wake(waiting);
            callback(waiting);
            return;
        }
        AddWaiting();
        queue.Instantiate(prefab!, priority, instance =>
        {
            RemoveWaiting();
            if (instance is not null)
                HandOut(instance);
            callback(instance);
        });
    }

    /// <summary>Takes a copy out of use.</summary>
    /// <param name="instance">The copy; none if somebody has destroyed it.</param>
    /// <param name="destroy">Keeps it from waiting for its next use.</param>
    public void PutBack(GameObject? instance, bool destroy)
    {
        SpawnCount--;
        if (instance == null)
            return;
        if (destroy || !HasPrefab || instance.IsDying || instances.Count >= InstancePoolCount)
            EngineObject.Destroy(instance);
        else
            instances.Add(new CacheItem(instance, Time.RealNow));
    }

    /// <summary>Destroys the copies that have waited too long; the longest waiting ones come first.</summary>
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

    /// <summary>Destroys all copies that wait.</summary>
    public void ClearCache()
    {
        foreach (var (instance, _) in instances)
            EngineObject.Destroy(instance);
        instances.Clear();
    }

    /// <summary>Forgets the template and gives back its reference.</summary>
    public void ClearPrefab()
    {
        if (isFromAsset && prefab != null)
            PrefabPool.Instance.Free(prefab);
        prefab = null;
    }

    private GameObject? TakeWaiting()
    {
        while (instances.Count > 0)
        {
            var instance = instances[^1].CacheObject;
            instances.RemoveAt(instances.Count - 1);
            if (!ReportIfDestroyed(instance))
                return instance;
        }
        return null;
    }

    /// <summary>Gives a copy that has waited the look of a new one. It is switched on last, so that it wakes in its place.</summary>
    private void Wake(GameObject instance)
    {
        var original = prefab!.Transform;
        var transform = instance.Transform;
        transform.LocalPosition = original.LocalPosition;
        transform.LocalRotation = original.LocalRotation;
        transform.LocalScale = original.LocalScale;
        HandOut(instance);
        instance.SetActive(true);
    }

    private void HandOut(GameObject instance)
    {
        SpawnCount++;
        lookup[instance] = this;
    }

    private bool ReportIfDestroyed(GameObject instance)
    {
        if (instance != null && !instance.IsDying)
            return false;
        Log.Error($"The instance of prefab '{(prefab is null ? "" : prefab.Name)}'in the pool has been destroy.");
        return true;
    }

    /// <param name="CacheObject">A copy that waits for its next use.</param>
    /// <param name="LastFreeTime">Since when, in real seconds.</param>
    private readonly record struct CacheItem(GameObject CacheObject, float LastFreeTime);
}
