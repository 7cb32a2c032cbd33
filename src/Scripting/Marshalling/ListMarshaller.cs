namespace Scripting;

/// <summary>Marshals a Lua table as a new list.</summary>
internal sealed class ListMarshaller<T> : Marshaller<List<T>?>
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.Table || stack.IsNull(index);

    public override List<T>? Read(ScriptStack stack, int index) =>
        Marshaller<T[]?>.Instance.Read(stack, index) is { } items ? [.. items] : null;
}
