using Scripting;

namespace Brennik;

/// <summary>Events of one kind that wait for the scripts, which get them all in one call a frame.</summary>
/// <param name="functionName">The scripts' function.</param>
/// <param name="isStale">Detects events that have become stale by the time they are delivered.</param>
internal sealed class EventBatch<T>(string functionName, Predicate<T>? isStale = null)
{
    private const int StartCapacity = 256;

    /// <summary>The limit on events queued while the scripts have no handler; beyond it the older half is dropped.</summary>
    private const int MaxUndelivered = 4096;

    private readonly List<T> waiting = new(StartCapacity);
    private readonly List<T> delivered = new(StartCapacity);

    /// <summary>Those of the waiting events that have failed once.</summary>
    private List<T> failed = [];

    public ScriptFunction? Function { get; set; }

    public void Find(ScriptState? state) => Function = state?.FindFunction(functionName);

    public void Add(T item)
    {
        if (Function is null && waiting.Count == MaxUndelivered)
            waiting.RemoveRange(0, MaxUndelivered / 2);
        waiting.Add(item);
    }

    /// <summary>Calls the handler. Events that it causes are delivered in the next frame, and so are those of a call that fails, once.</summary>
    /// <returns>False if some come again, so that what belongs behind it has to wait.</returns>
    public bool Deliver()
    {
        if (Function is null)
            return true;
        if (isStale is not null)
        {
            waiting.RemoveAll(isStale);
            failed.RemoveAll(isStale);
        }
        if (waiting.Count == 0)
            return true;
        // Destroyed components reach the scripts as nil. A handler that stops or fails at the first of them has then seen all others.
        delivered.AddRange(waiting.OrderBy(static item => item is EngineObject { IsDestroyed: true }));
        waiting.Clear();
        try
        {
            Function.Call(delivered);
            failed.Clear();
        }
        catch (ScriptException e)
        {
            Log.Exception(e);
            // Not for ever, or one bad component would hold up the others.
            failed.ForEach(item => delivered.Remove(item));
            failed = [.. delivered];
            waiting.InsertRange(0, delivered);
        }
        delivered.Clear();
        return failed.Count == 0;
    }
}
