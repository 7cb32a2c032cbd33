namespace Scripting;

/// <summary>Marshals a Lua table as a new array, also for the interfaces that arrays implement.</summary>
internal sealed class ArrayMarshaller<TArray, TItem> : Marshaller<TArray>
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.Table || stack.IsNull(index);

    public override TArray Read(ScriptStack stack, int index)
    {
        if (stack.IsNull(index))
            return default!;
        var items = new TItem[stack.LengthOfTable(index)];
        for (var i = 0; i < items.Length; i++)
            items[i] = stack.GetItem<TItem>(index, i + 1);
        return (TArray)(object)items;
    }
}
