using Scripting;

namespace Brennik;

/// <summary>Events of one kind that wait for the scripts, which get them all in one call a frame.</summary>
internal sealed class EventBatch<T>(string functionName)
{
    private const int StartCapacity = 256;

    /// <summary>So many events may wait for scripts that don't listen; then the older half goes.</summary>
    private const int MostUnheard = 1 << 16;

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

    /// <summary>Takes back what is no longer true.</summary>
    public void Drop(Predicate<T> isOver) => waiting.RemoveAll(isOver);

    /// <summary>Hands the list over. What the handler causes meanwhile waits for the next frame; a batch that fails is logged and gone.</summary>
    public void Deliver()
    {
        if (waiting.Count == 0 || Function is null)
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
