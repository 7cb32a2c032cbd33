/*
 * Fits admits only texts and nil, while Read leaves every value to the stack.
 */
namespace Scripting;

internal sealed class TextCrossing : Crossing<string?>
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Text || stack.IsNothing(place);

    public override string? Read(ScriptStack stack, int place) => stack.Text(place);
}
