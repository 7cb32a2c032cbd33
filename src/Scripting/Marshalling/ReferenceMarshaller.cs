/*
 * Rejects values of the wrong Lua type, then asks the active state for the kind of reference that
 * T calls for; nil gives null.
 */
namespace Scripting;

/// <summary>Marshals a Lua value as a reference to it, without conversion.</summary>
internal sealed class ReferenceMarshaller<T> : Marshaller<T?>
    where T : ScriptReference
{
    /// <summary>
    /// Worked out once for each T; anything but ScriptFunction and ScriptTable gives None, which
    /// switches the type check off.
    /// </summary>
    private static readonly LuaType Expected =
        typeof(T) == typeof(ScriptFunction) ? LuaType.Function : typeof(T) == typeof(ScriptTable) ? LuaType.Table : LuaType.None;

    public override bool Fits(ScriptStack stack, int index) => Expected == LuaType.None || stack.TypeOf(index) == Expected || stack.IsNull(index);

    public override T? Read(ScriptStack stack, int index)
    {
        if (stack.IsNull(index))
            return null;
        // Fits is always true for None, so only functions and tables need a name here.
        if (!Fits(stack, index))
            throw stack.Mismatch(index, Expected == LuaType.Function ? "function" : "table");
        var state = ScriptState.Active;
        return (T)(Expected switch
        {
            LuaType.Function => state.ReferenceFunction(stack, index),
            LuaType.Table => state.ReferenceTable(stack, index),
            _ => state.ReferenceValue(stack, index),
        });
    }
}
