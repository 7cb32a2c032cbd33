/*
 * Has the active state keep the Lua value in the form that T calls for; nil gives null.
 */
namespace Scripting;

/// <summary>Lua values that C# keeps as they are.</summary>
internal sealed class ReferenceCrossing<T> : Crossing<T?>
    where T : ScriptReference
{
    /// <summary>
    /// None means that T isn't bound to one kind, as with ScriptReference itself, and Fits then
    /// takes any value.
    /// </summary>
    private static readonly LuaKind Kind =
        typeof(T) == typeof(ScriptFunction) ? LuaKind.Function : typeof(T) == typeof(ScriptTable) ? LuaKind.Table : LuaKind.None;

    public override bool Fits(ScriptStack stack, int place) => Kind == LuaKind.None || stack.Kind(place) == Kind || stack.IsNothing(place);

    public override T? Read(ScriptStack stack, int place)
    {
        if (stack.IsNothing(place))
            return null;
        // With None this never throws, so the message needs only two names.
        if (!Fits(stack, place))
            throw stack.Mismatch(place, Kind == LuaKind.Function ? "function" : "table");
        var state = ScriptState.Active;
        return (T)(Kind switch
        {
            LuaKind.Function => state.KeepFunction(stack, place),
            LuaKind.Table => state.KeepTable(stack, place),
            _ => state.Keep(stack, place),
        });
    }
}
