namespace Scripting;

/// <summary>Marshals a Lua table as a new dictionary.</summary>
internal sealed class MapMarshaller<TMap, TKey, TValue> : Marshaller<TMap>
    where TKey : notnull
{
    public override bool Fits(ScriptStack stack, int index) => stack.TypeOf(index) == LuaType.Table || stack.IsNull(index);

    public override TMap Read(ScriptStack stack, int index)
    {
        if (stack.IsNull(index))
            return default!;
        if (stack.TypeOf(index) != LuaType.Table)
            throw stack.Mismatch(index, "table");
        var map = new Dictionary<TKey, TValue>();
        stack.PushNil();
        while (stack.Next(index))
        {
            var top = stack.Count;
            // Reading a number as a string converts it in the stack slot, which would break the table traversal.
            Lua.PushCopy(stack.Pointer, top - 1);
            map[stack.Get<TKey>(top + 1)] = stack.Get<TValue>(top);
            stack.Pop(2);
        }
        return (TMap)(object)map;
    }
}
