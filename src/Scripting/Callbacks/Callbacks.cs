using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The callbacks that C# holds of one state. The same function with the same self is the same delegate as long as anybody
/// has it, so scripts can take it off an event again.
/// </summary>
internal sealed class Callbacks(ScriptState state)
{
    private readonly Dictionary<CallbackKey, GCHandle> known = [];

    public int Count => known.Count;

    /// <param name="stack">Where the function lies.</param>
    /// <param name="function">Its place.</param>
    /// <param name="self">The place of the value that it gets as its first argument; 0 for none.</param>
    /// <param name="type">The delegate type.</param>
    public Delegate Get(ScriptStack stack, int function, int self, Type type)
    {
        // The addresses stay taken while the callback keeps the values.
        var key = new CallbackKey(stack.Address(function), self == 0 ? 0 : stack.Address(self), type);
        if (known.TryGetValue(key, out var handle) && handle.Target is ScriptCallback callback)
            return callback.Delegate;
        var make = state.Classes.CallbackMaker(type) ?? throw new ScriptValueException(function, $"there are no callbacks of type '{type}'");
        callback = make(new CallbackSource
        {
            State = state,
            Function = state.Reference(stack, function),
            Self = self == 0 ? 0 : state.Reference(stack, self),
            Key = key,
        });
        known[key] = callback.Handle;
        return callback.Delegate;
    }

    /// <summary>Forgets a callback that nobody has any more; its place may have been taken by a newer one.</summary>
    public void Remove(CallbackKey key, GCHandle handle)
    {
        if (known.TryGetValue(key, out var current) && current == handle)
            known.Remove(key);
        handle.Free();
    }

    public void Clear()
    {
        foreach (var handle in known.Values)
            handle.Free();
        known.Clear();
    }
}
