/*
 * Takes delegates from the active state's callback cache, so a function read twice as the same T
 * gives the same delegate while that is still referenced.
 */
namespace Scripting;

/// <summary>Functions become callbacks of the delegate type that is asked for.</summary>
internal sealed class CallbackCrossing<T> : Crossing<T?>
    where T : Delegate
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Function || stack.IsNothing(place);

    public override T? Read(ScriptStack stack, int place)
    {
        if (stack.IsNothing(place))
            return null;
        if (stack.Kind(place) != LuaKind.Function)
            throw stack.Mismatch(place, "function");
        // With self 0, the function gets only the delegate's arguments.
        return (T)ScriptState.Active.Callbacks.Get(stack, place, self: 0, typeof(T));
    }
}
