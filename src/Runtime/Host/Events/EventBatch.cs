using Scripting;

namespace Brennik;

/// <summary>Events of one kind that wait for the scripts, which get them all in one call a frame.</summary>
internal sealed class EventBatch<T>(string functionName)
{
    private const int StartCapacity = 256;

    private List<T> waiting = new(StartCapacity);
    private List<T> delivered = new(StartCapacity);

    public ScriptFunction? Function { get; set; }

    public void Find(ScriptState state) => Function = state.FindFunction(functionName);

    public void Add(T item) => waiting.Add(item);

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
