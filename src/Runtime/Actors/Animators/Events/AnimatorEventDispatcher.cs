using Brennik;

/// <summary>Passes the named events of its object's animator to their listeners. Names are case-sensitive.</summary>
public sealed class AnimatorEventDispatcher : Behaviour
{
    private const int InitialCapacity = 32;

    private readonly Dictionary<string, Signal> eventTable = new(InitialCapacity, StringComparer.Ordinal);

    /// <summary>The arguments of the event that is being dispatched. Passing them through the signal would box them at every footstep.</summary>
    private (string Param, AnimatorStateInfo State) current;

    /// <summary>Subscribes a handler. If it throws, the error is logged and the other handlers still run.</summary>
    public SignalHandle ListenEvent(string? eventName, Action<string, AnimatorStateInfo> handler)
    {
        eventName ??= "";
        if (!eventTable.TryGetValue(eventName, out var signal))
            eventTable.Add(eventName, signal = new Signal());
        return signal.Add(_ =>
        {
            try
            {
                handler(current.Param, current.State);
            }
            catch (Exception e)
            {
                Log.Exception(e, this);
            }
        });
    }

    public void DispatchEvent(string eventName, string param, AnimatorStateInfo state)
    {
        if (!eventTable.TryGetValue(eventName, out var signal))
            return;
        // A handler may dispatch another event.
        var outer = current;
        current = (param, state);
        signal.Invoke();
        current = outer;
    }

    /// <summary>A wait that ends with the next event of this name.</summary>
    public WaitInstruction WaitEvent(string eventName)
    {
        var wait = new EventWait();
        WaitEvent(eventName, (_, _) => wait.IsFinished = true);
        return wait;
    }

    /// <summary>Calls back once, at the next event of this name in the present use of the object.</summary>
    public void WaitEvent(string eventName, Action<string, AnimatorStateInfo>? complete)
    {
        Log.Assert(complete is not null);
        if (complete is null)
            return;
        var use = new PooledReference<AnimatorEventDispatcher>(this);
        SignalHandle? handle = null;
        handle = ListenEvent(eventName, (param, state) =>
        {
            handle!.Dispose();
            if (use.Target != null)
                complete(param, state);
        });
    }

    protected override void OnDestroy()
    {
        foreach (var signal in eventTable.Values)
            signal.Clear();
    }

    private sealed class EventWait : WaitInstruction
    {
        public bool IsFinished { get; set; }

        public override bool KeepWaiting => !IsFinished;
    }
}
