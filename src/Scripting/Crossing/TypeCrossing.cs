/*
 * Looks a table up among the active state's classes to get its C# type; a table without one
 * doesn't fit and makes Read throw, while nil gives null.
 */
namespace Scripting;

/// <summary>A type is given as the table of its class.</summary>
internal sealed class TypeCrossing : Crossing<Type?>
{
    public override bool Fits(ScriptStack stack, int place) => stack.IsNothing(place) || Find(stack, place) is not null;

    public override Type? Read(ScriptStack stack, int place) =>
        stack.IsNothing(place) ? null : Find(stack, place) ?? throw stack.Mismatch(place, "class");

    private static Type? Find(ScriptStack stack, int place) =>
        stack.Kind(place) == LuaKind.Table ? ScriptState.Active.Classes.TypeOf(stack, place) : null;
}
