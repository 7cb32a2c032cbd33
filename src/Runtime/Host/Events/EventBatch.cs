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

    private List<T> waiting = new(StartCapacity);
    private List<T> delivered = new(StartCapacity);
    private bool isRetry;

    public ScriptFunction? Function { get; set; }

    public void Find(ScriptState state) => Function = state.FindFunction(functionName);

    public void Add(T item)
    {
        if (Function is null && waiting.Count == MaxUndelivered)
            waiting.RemoveRange(0, MaxUndelivered / 2);
        waiting.Add(item);
    }

    /// <summary>Calls the handler. Events that it causes are delivered in the next frame, and so is a batch that fails for the first time.</summary>
    /// <returns>False if it comes again, so that what belongs behind it has to wait.</returns>
    public bool Deliver()
    {
        if (Function is null)
            return true;
        if (isStale is not null)
            waiting.RemoveAll(isStale);
        isRetry &= waiting.Count > 0;
        if (waiting.Count == 0)
            return true;
        MoveDestroyedToEnd();
        (waiting, delivered) = (delivered, waiting);
        try
        {
            Function.Call(delivered);
            isRetry = false;
        }
        catch (ScriptException e)
        {
            Log.Exception(e);
            // Only once, or one bad component would hold up the others for good.
            isRetry = !isRetry;
            if (isRetry)
                waiting.InsertRange(0, delivered);
        }
        delivered.Clear();
        return !isRetry;
    }

    /// <summary>Destroyed components reach the scripts as nil. A handler that stops or fails at the first of them has then seen all others.</summary>
    private void MoveDestroyedToEnd()
    {
        if (typeof(T).IsValueType)
            return;
        var liveCount = 0;
        for (var i = 0; i < waiting.Count; i++)
        {
            if (waiting[i] is EngineObject { IsDestroyed: true })
                continue;
            (waiting[liveCount], waiting[i]) = (waiting[i], waiting[liveCount]);
            liveCount++;
        }
    }
}
