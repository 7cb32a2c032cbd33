/*
 * Picks the C# form by the kind of the Lua value, for targets declared as object. Booleans,
 * numbers and texts are copied out, C# objects come back as themselves, and the rest is kept
 * through the active state.
 */
using System.Text.Unicode;

namespace Scripting;

/// <summary>Any value at all, in such a form that it comes back to scripts as the same.</summary>
internal sealed class AnyCrossing : Crossing<object?>
{
    public override bool Fits(ScriptStack stack, int place) => true;

    public override object? Read(ScriptStack stack, int place)
    {
        switch (stack.Kind(place))
        {
            case LuaKind.Boolean:
                return stack.Bool(place);
            case LuaKind.Number:
                return stack.Number(place);
            case LuaKind.Text:
                var bytes = stack.Bytes(place);
                // Decoding would lose bytes that aren't valid UTF-8, so such a text stays a byte
                // array.
                return Utf8.IsValid(bytes) ? stack.Text(place) : bytes.ToArray();
            case LuaKind.Table:
                return ScriptState.Active.KeepTable(stack, place);
            case LuaKind.Function:
                return ScriptState.Active.KeepFunction(stack, place);
            case LuaKind.Native when ScriptState.Active.Integers.IsInteger(stack, place, out var isSigned):
                // The two branches have no common type, so each is boxed as its own, long or
                // ulong.
                return isSigned ? stack.Long(place) : (ulong)stack.Long(place);
            case LuaKind.Thread or LuaKind.Native:
                return ScriptState.Active.Keep(stack, place);
            default:
                return stack.IsNothing(place) ? null : stack.Object(place) ?? ScriptState.Active.Keep(stack, place);
        }
    }
}
