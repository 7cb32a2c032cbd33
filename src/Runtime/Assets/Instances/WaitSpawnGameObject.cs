namespace Brennik;

/// <summary>Waits for an instance of a prefab. The prefab stays loaded until the instance was fetched or nobody waits any more.</summary>
public sealed class WaitSpawnGameObject : WaitInstruction
{
    private readonly GameObjectCache cache;
    private readonly InstantiateQueue? instantiateQueue;
    private readonly int instantiatePriority;
    private GameObject? instance;
    private bool isServed;
    private bool instantiating;
    private bool hasArrived;

    internal WaitSpawnGameObject(GameObjectCache cache, InstantiateQueue? instantiateQueue, int instantiatePriority)
    {
        this.cache = cache;
        this.instantiateQueue = instantiateQueue;
        this.instantiatePriority = instantiatePriority;
        cache.AddWaiting();
    }

    ~WaitSpawnGameObject() => StopWaiting();

    /// <summary>The error message; null while loading and after success.</summary>
    public string? Error { get; private set; }

    public bool StillWaiting
    {
        get
        {
            if ((cache.IsAssetDestroyed ? "The prefab was destroyed." : cache.Error) is { } error)
            {
                Error = error;
                StopWaiting();
                return false;
            }
            if (!cache.HasPrefab)
                return true;
            if (instantiateQueue is null)
                return false;
            if (!instantiating)
            {
                instantiating = true;
                cache.Spawn(instantiateQueue, instantiatePriority, Receive);
            }
            return !hasArrived;
        }
    }

    public override bool KeepWaiting => StillWaiting;

    /// <summary>The instance. Without a queue it is made when this is first read.</summary>
    public GameObject? Instance
    {
        get
        {
            if (!cache.HasPrefab)
                return instance;
            if (instantiateQueue is null && !hasArrived)
                Receive(cache.Spawn(parent: null));
            StopWaiting();
            return instance;
        }
    }

    private void Receive(GameObject? spawned)
    {
        instance = spawned;
        hasArrived = true;
    }

    private void StopWaiting()
    {
        if (isServed)
            return;
        isServed = true;
        cache.RemoveWaiting();
        GC.SuppressFinalize(this);
    }
}
