using Scripting;

namespace Brennik;

/// <summary>Events of one kind that wait for the scripts, which get them all in one call a frame.</summary>
/// <param name="functionName">The scripts' function.</param>
/// <param name="isOver">Finds events that are no longer true when their turn comes.</param>
internal sealed class EventBatch<T>(string functionName, Predicate<T>? isOver = null)
{
    private const int StartCapacity = 256;

    /// <summary>So many events may wait for scripts that don't listen; then the older half goes.</summary>
    private const int MostUnheard = 4096;

    private List<T> waiting = new(StartCapacity);
    private List<T> delivered = new(StartCapacity);

    public ScriptFunction? Function { get; set; }

    public void Find(ScriptState state) => Function = state.FindFunction(functionName);

    public void Add(T item)
    {
        if (Function is null && waiting.Count == MostUnheard)
            waiting.RemoveRange(0, MostUnheard / 2);
        waiting.Add(item);
    }

    /// <summary>Hands the list over. What the handler causes meanwhile waits for the next frame; a batch that fails is logged and gone.</summary>
    public void Deliver()
    {
        if (Function is null)
            return;
        if (isOver is not null)
            waiting.RemoveAll(isOver);
        if (waiting.Count == 0)
            return;
        (waiting, delivered) = (delivered, waiting);
        try
        {
            Function.Call(delivered);
        }
        catch (ScriptException e)
        {
            Log.Exception(e);
        }
        delivered.Clear();
    }
}
