/*
 * Chooses the C# form by Lua type, for targets declared as object. Booleans, numbers and valid
 * UTF-8 strings become plain values, C# objects come back as themselves, and what has no such form
 * becomes a reference made by the active state.
 */
using System.Text.Unicode;

namespace Scripting;

/// <summary>Marshals any Lua value as an object that round-trips unchanged.</summary>
internal sealed class AnyMarshaller : Marshaller<object?>
{
    public override bool Fits(ScriptStack stack, int index) => true;

    public override object? Read(ScriptStack stack, int index)
    {
        switch (stack.TypeOf(index))
        {
            case LuaType.Boolean:
                return stack.Bool(index);
            case LuaType.Number:
                return stack.Number(index);
            case LuaType.String:
                var bytes = stack.Bytes(index);
                // Decoding would lose invalid bytes, so such a string becomes a ScriptBytes with a
                // copy of them.
                return Utf8.IsValid(bytes) ? StringCache.Read(bytes) : new ScriptBytes(bytes.ToArray());
            case LuaType.Table:
                return ScriptState.Active.ReferenceTable(stack, index);
            case LuaType.Function:
                return ScriptState.Active.ReferenceFunction(stack, index);
            // This has to precede the next case, which turns all other cdata into references.
            case LuaType.CData when ScriptState.Active.Integers.IsInteger(stack, index, out var isSigned):
                return isSigned ? stack.Long(index) : (ulong)stack.Long(index);
            case LuaType.Thread or LuaType.CData:
                return ScriptState.Active.ReferenceValue(stack, index);
            default:
                return stack.IsNull(index) ? null : stack.Object(index) ?? ScriptState.Active.ReferenceValue(stack, index);
        }
    }
}
