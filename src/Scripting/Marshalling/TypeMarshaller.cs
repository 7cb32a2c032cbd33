namespace Scripting;

/// <summary>Marshals a class table as its C# type.</summary>
internal sealed class TypeMarshaller : Marshaller<Type?>
{
    public override bool Fits(ScriptStack stack, int index) => stack.IsNull(index) || Find(stack, index) is not null;

    public override Type? Read(ScriptStack stack, int index) =>
        stack.IsNull(index) ? null : Find(stack, index) ?? throw stack.Mismatch(index, "class");

    private static Type? Find(ScriptStack stack, int index) =>
        stack.TypeOf(index) == LuaType.Table ? ScriptState.Active.Classes.TypeOf(stack, index) : null;
}
