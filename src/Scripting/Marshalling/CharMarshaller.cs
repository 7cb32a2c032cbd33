namespace Scripting;

/// <summary>Marshals the first character of a Lua string; the empty string gives the null character.</summary>
internal sealed class CharMarshaller : Marshaller<char>
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.String;

    public override char Read(ScriptStack stack, int index) => stack.String(index) is { Length: > 0 } text ? text[0] : '\0';
}
