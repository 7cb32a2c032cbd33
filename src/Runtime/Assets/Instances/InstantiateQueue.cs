namespace Brennik;

/// <summary>Spreads the making of new copies over frames; those with a higher priority come first.</summary>
[ScriptType(MessageName = "Brennik.InstantiateQueue")]
public sealed class InstantiateQueue
{
    private readonly PriorityQueue<Task> pendingTasks = new(TaskComparer.Default);
    private CallbackChain<Action>.Link? updateHandle;
    private int instantiatedCount;

    [ScriptMember]
    public InstantiateQueue()
    {
    }

    /// <summary>A queue that scripts share.</summary>
    [ScriptMember] public static InstantiateQueue? Global { get; set; }

    [ScriptMember] public int InstantiateCountPerFrame { get; set; } = 1;

    /// <summary>Makes a copy now if this frame has room for it, else in one of the next.</summary>
    public void Instantiate(GameObject prefab, int priority, Action<GameObject?> callback)
    {
        // Only a queue in use hangs on the scheduler, so that one that was forgotten can go.
        if (updateHandle is not { IsActive: true })
            updateHandle = Scheduler.AddFrameListener(Update);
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
        if (pendingTasks.Count > 0)
            return;
        Scheduler.RemoveFrameListener(updateHandle!);
    }

    /// <summary>A caller that fails must not keep the others waiting.</summary>
    private void Run(Task task)
    {
        instantiatedCount++;
        try
        {
            task.Callback(PrefabPool.Instance.Instantiate(task.Prefab));
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    private readonly record struct Task(GameObject Prefab, Action<GameObject?> Callback, int Priority);

    private sealed class TaskComparer : IComparer<Task>
    {
        public static TaskComparer Default { get; } = new();

        public int Compare(Task x, Task y) => x.Priority.CompareTo(y.Priority);
    }
}
