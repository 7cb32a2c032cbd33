/*
 * Goes through the active state's callback cache, which lets a script pass the same function again
 * to unsubscribe it.
 */
namespace Scripting;

/// <summary>Marshals a Lua function as a delegate of the requested type.</summary>
internal sealed class CallbackMarshaller<T> : Marshaller<T?>
    where T : Delegate
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.Function || stack.IsNull(index);

    public override T? Read(ScriptStack stack, int index)
    {
        if (stack.IsNull(index))
            return null;
        if (stack.TypeOf(index) != LuaType.Function)
            throw stack.Mismatch(index, "function");
        // The delegate type is part of the cache key, so another T gives another delegate.
        return (T)ScriptState.Active.Callbacks.Get(stack, index, self: 0, typeof(T));
    }
}
