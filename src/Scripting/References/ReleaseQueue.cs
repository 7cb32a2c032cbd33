using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>Queues the Lua references that C# has dropped, from any thread, and releases them on the main thread.</summary>
internal sealed class ReleaseQueue
{
    public readonly record struct Entry(int Value, int Self = 0, CallbackKey Callback = default, GCHandle Handle = default);

    private readonly Lock gate = new();
    private List<Entry> pending = [];
    private List<Entry> releasing = [];

    public void Add(in Entry entry)
    {
        lock (gate)
            pending.Add(entry);
    }

    public void Run(ScriptState state)
    {
        if (pending.Count == 0)
            return;
        lock (gate)
            (pending, releasing) = (releasing, pending);
        foreach (var entry in releasing)
        {
            state.Forget(entry.Value);
            state.Forget(entry.Self);
            if (entry.Handle.IsAllocated)
                state.Callbacks.Remove(entry.Callback, entry.Handle);
        }
        releasing.Clear();
    }
}
