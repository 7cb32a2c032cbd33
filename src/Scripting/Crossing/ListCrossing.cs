/*
 * Reads the table as an array first and copies that into a list; nil gives null, not an empty
 * list.
 */
namespace Scripting;

internal sealed class ListCrossing<T> : Crossing<List<T>?>
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Table || stack.IsNothing(place);

    public override List<T>? Read(ScriptStack stack, int place) =>
        Crossing<T[]?>.Way.Read(stack, place) is { } items ? [.. items] : null;
}
