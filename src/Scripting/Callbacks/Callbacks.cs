using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// Caches the delegates that wrap the Lua functions of one state. The same function with the same self is the same delegate as long as anybody
/// references it, so scripts can unsubscribe it from an event.
/// </summary>
internal sealed class Callbacks(ScriptState state)
{
    private readonly Dictionary<CallbackKey, GCHandle> known = [];

    public int Count => known.Count;

    /// <param name="stack">The stack that holds the function.</param>
    /// <param name="function">The function's stack index.</param>
    /// <param name="self">The stack index of the value passed as its first argument, or 0 if there isn't one.</param>
    /// <param name="type">The delegate type.</param>
    public Delegate Get(ScriptStack stack, int function, int self, Type type)
    {
        // The addresses can't be reused while the callback references the values.
        var key = self == 0
            ? new CallbackKey(stack.Address(function), LuaType.Nil, 0, type)
            : new CallbackKey(stack.Address(function), stack.TypeOf(self), stack.Identity(self), type);
        if (known.TryGetValue(key, out var handle) && handle.Target is ScriptCallback callback)
            return callback.Delegate;
        var make = state.Classes.CallbackFactory(type) ?? throw new ScriptValueException(function, $"there are no callbacks of type '{type}'");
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

    /// <summary>Removes a collected callback, unless a newer one has replaced it under the same key.</summary>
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
