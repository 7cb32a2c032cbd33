/*
 * Fits admits only strings and nil, but Read passes whatever it finds to the stack without a
 * check.
 */
namespace Scripting;

/// <summary>Marshals Lua strings, decoded as UTF-8.</summary>
internal sealed class StringMarshaller : Marshaller<string?>
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.String || stack.IsNull(index);

    public override string? Read(ScriptStack stack, int index) => stack.String(index);
}
