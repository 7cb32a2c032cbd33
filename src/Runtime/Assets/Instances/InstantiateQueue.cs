namespace Brennik;

/// <summary>Spreads instantiation over frames; those with a higher priority come first.</summary>
[ScriptType(MessageName = "Brennik.InstantiateQueue", HasNew = true)]
public sealed class InstantiateQueue
{
    /// <summary>What a game leaves here goes with it, and so do those who asked for it.</summary>
    private readonly PerGame<PriorityQueue<Task>> pendingTasks =
        new(static () => new PriorityQueue<Task>(Comparer<Task>.Create(static (x, y) => x.Priority.CompareTo(y.Priority))));

    private CallbackChain<Action>.Link? updateHandle;
    private int instantiatedCount;

    /// <summary>A queue that scripts share.</summary>
    [ScriptMember, OutlivesRestart] public static InstantiateQueue? Global { get; set; }

    [ScriptMember] public int InstantiateCountPerFrame { get; set; } = 1;

    /// <summary>Instantiates now if this frame's budget allows it, or else in a later frame.</summary>
    public void Instantiate(GameObject prefab, int priority, Action<GameObject?> callback)
    {
        // An idle queue costs nothing in a frame.
        if (updateHandle is not { IsActive: true })
        {
            instantiatedCount = 0;
            updateHandle = Scheduler.AddFrameListener(Update, Lifetime.Game);
        }
        var task = new Task(prefab, callback, priority);
        if (instantiatedCount < InstantiateCountPerFrame)
            Run(task);
        else
            pendingTasks.Value.Push(task);
    }

    private void Update()
    {
        while (pendingTasks.Value.Count > 0 && instantiatedCount < InstantiateCountPerFrame)
            Run(pendingTasks.Value.Pop());
        instantiatedCount = 0;
        if (pendingTasks.Value.Count == 0)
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
