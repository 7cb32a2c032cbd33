namespace Scripting;

/// <summary>Arrays and the interfaces that an array serves; scripts may also give a table, which is copied.</summary>
internal sealed class ArrayCrossing<TArray, TItem> : Crossing<TArray>
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Table || stack.IsNothing(place);

    public override TArray Read(ScriptStack stack, int place)
    {
        if (stack.IsNothing(place))
            return default!;
        var items = new TItem[stack.LengthOfTable(place)];
        for (var i = 0; i < items.Length; i++)
            items[i] = stack.GetItem<TItem>(place, i + 1);
        return (TArray)(object)items;
    }
}
