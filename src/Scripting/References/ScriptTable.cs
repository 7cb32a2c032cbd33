namespace Scripting;

/// <summary>A Lua table that C# reads and writes with raw access, ignoring metatables.</summary>
public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(ScriptState state, int id)
        : base(state, id)
    {
    }

    /// <summary>The length of the table's array part, which begins at 1.</summary>
    public int Length
    {
        get
        {
            using var access = Open(out var stack, out var table);
            return (int)Lua.Length(stack.Pointer, table);
        }
    }

    public object? this[object key]
    {
        get => Get<object?>(key);
        set
        {
            using var access = Open(out var stack, out var table);
            PushKey(stack, key);
            stack.Push(value);
            Lua.RawSet(stack.Pointer, table);
        }
    }

    /// <summary>A field as a C# value; a missing one is the type's default, one of another type an error.</summary>
    public T Get<T>(object key)
    {
        using var access = Open(out var stack, out var table);
        PushKey(stack, key);
        Lua.RawGet(stack.Pointer, table);
        var index = stack.Count;
        try
        {
            return stack.TypeOf(index) == LuaType.Nil ? default! : stack.Get<T>(index);
        }
        catch (ScriptValueException e)
        {
            throw new ScriptException($"field '{key}': {e.Message}");
        }
    }

    private ScriptInvocation Open(out ScriptStack stack, out int table)
    {
        var access = new ScriptInvocation(this);
        stack = access.Stack;
        table = stack.Count;
        return access;
    }

    private static void PushKey(ScriptStack stack, object key)
    {
        if (key is null or double.NaN or float.NaN)
            throw new ArgumentException("Null and NaN can't be table keys.", nameof(key));
        stack.Push(key);
    }
}
