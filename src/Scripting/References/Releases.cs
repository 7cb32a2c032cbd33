using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>What C# no longer needs of Lua: noted on any thread, let go on the main one.</summary>
internal sealed class Releases
{
    public readonly record struct Note(int Value, int Self = 0, CallbackKey Callback = default, GCHandle Handle = default);

    private readonly Lock gate = new();
    private List<Note> noted = [];
    private List<Note> taken = [];

    public void Add(in Note note)
    {
        lock (gate)
            noted.Add(note);
    }

    public void Run(ScriptState state)
    {
        if (noted.Count == 0)
            return;
        lock (gate)
            (noted, taken) = (taken, noted);
        foreach (var note in taken)
        {
            state.Forget(note.Value);
            state.Forget(note.Self);
            if (note.Handle.IsAllocated)
                state.Callbacks.Remove(note.Callback, note.Handle);
        }
        taken.Clear();
    }
}
