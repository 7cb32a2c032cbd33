namespace Brennik;

/// <summary>Waits for a copy of a template. The template stays loaded until the copy was fetched or nobody waits any more.</summary>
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

    /// <summary>Why there is no copy; none while it is on its way and after success.</summary>
    public string? Error { get; private set; }

    public bool StillWaiting
    {
        get
        {
            if ((cache.IsGone ? "The template was destroyed." : cache.Error) is { } error)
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

    /// <summary>The copy. Without a queue it is made when this is first read.</summary>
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

    private void Receive(GameObject? copy)
    {
        instance = copy;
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
