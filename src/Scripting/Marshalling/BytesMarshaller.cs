/*
 * Copies the string's bytes without decoding them, so the array doesn't depend on the Lua value
 * afterwards; nil gives null.
 */
namespace Scripting;

/// <summary>Marshals byte arrays as Lua strings.</summary>
internal sealed class BytesMarshaller : Marshaller<byte[]?>
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.String || stack.IsNull(index);

    public override byte[]? Read(ScriptStack stack, int index) => stack.IsNull(index) ? null : stack.Bytes(index).ToArray();
}
