namespace Scripting;

internal sealed class MapCrossing<TMap, TKey, TValue> : Crossing<TMap>
    where TKey : notnull
{
    public override bool Fits(ScriptStack stack, int place) => stack.Kind(place) == LuaKind.Table || stack.IsNothing(place);

    public override TMap Read(ScriptStack stack, int place)
    {
        if (stack.IsNothing(place))
            return default!;
        if (stack.Kind(place) != LuaKind.Table)
            throw stack.Mismatch(place, "table");
        var map = new Dictionary<TKey, TValue>();
        stack.PushNil();
        while (stack.Next(place))
        {
            var top = stack.Count;
            // Reading a number as a text would change the key, and the walk goes on from it.
            Lua.PushCopy(stack.Pointer, top - 1);
            map[stack.Get<TKey>(top + 1)] = stack.Get<TValue>(top);
            stack.Drop(2);
        }
        return (TMap)(object)map;
    }
}
