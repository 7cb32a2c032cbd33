/*
 * Copies the bytes of a text into a new array without decoding them, so invalid UTF-8 survives;
 * nil gives null.
 */
namespace Scripting;

/// <summary>Byte arrays are texts in Lua.</summary>
internal sealed class BytesCrossing : Crossing<byte[]?>
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Text || stack.IsNothing(place);

    public override byte[]? Read(ScriptStack stack, int place) => stack.IsNothing(place) ? null : stack.Bytes(place).ToArray();
}
