namespace Brennik;

/// <summary>Spreads instantiation over frames; those with a higher priority come first.</summary>
[ScriptType(MessageName = "Brennik.InstantiateQueue", HasNew = true)]
public sealed class InstantiateQueue
{
    private static readonly PerGame<InstantiateQueue?> shared = new();

    private readonly PriorityQueue<Task> pendingTasks = new(Comparer<Task>.Create(static (x, y) => x.Priority.CompareTo(y.Priority)));
    private CallbackChain<Action>.Link? updateHandle;
    private int instantiatedCount;

    /// <summary>A queue that scripts share.</summary>
    [ScriptMember] public static InstantiateQueue? Global { get => shared.Value; set => shared.Value = value; }

    [ScriptMember] public int InstantiateCountPerFrame { get; set; } = 1;

    /// <summary>Instantiates now if this frame's budget allows it, or else in a later frame.</summary>
    public void Instantiate(GameObject prefab, int priority, Action<GameObject?> callback)
    {
        // Only a busy queue is registered with the scheduler, so that an abandoned one can be collected.
        if (updateHandle is not { IsActive: true })
        {
            // What a game has left is gone, and so are those who asked for it.
            pendingTasks.Clear();
            instantiatedCount = 0;
            updateHandle = Scheduler.AddFrameListener(Update, Lifetime.Game);
        }
        var task = new Task(prefab, callback, priority);
        if (instantiatedCount < InstantiateCountPerFrame)
            Run(task);
        else
            pendingTasks.Push(task);
    }

    private void Update()
    {
        while (pendingTasks.Count > 0 && instantiatedCount < InstantiateCountPerFrame)
            Run(pendingTasks.Pop());
        instantiatedCount = 0;
        if (pendingTasks.Count == 0)
            Scheduler.RemoveFrameListener(updateHandle);
    }

    /// <summary>Logs a callback's exception, so that the other requests are still served.</summary>
    private void Run(Task task)
    {
        instantiatedCount++;
        Events.Try(() => task.Callback(PrefabPool.Instance.Instantiate(task.Prefab)));
    }

    private readonly record struct Task(GameObject Prefab, Action<GameObject?> Callback, int Priority);
}
