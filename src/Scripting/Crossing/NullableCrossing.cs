/*
 * Accepts nil besides what fits T, and has the stack read any other value as T.
 */
namespace Scripting;

internal sealed class NullableCrossing<T> : Crossing<T?>
    where T : struct
{
    public override bool Fits(ScriptStack stack, int place) => stack.IsNothing(place) || stack.Is<T>(place);

    public override T? Read(ScriptStack stack, int place) => stack.IsNothing(place) ? null : stack.Get<T>(place);
}
