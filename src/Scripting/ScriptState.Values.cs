namespace Scripting;

// References from C# to Lua values.
public sealed partial class ScriptState
{
    /// <summary>The global function with this dotted name; null, with a line in the log, if there isn't one.</summary>
    public ScriptFunction? FindFunction(string name)
    {
        using var search = new ScriptInvocation(this);
        var stack = search.Stack;
        if (PushGlobal(stack, name) == LuaType.Function)
            return ReferenceFunction(stack, stack.Count);
        Engine.Log.Info($"Lua function {name} not exists");
        return null;
    }

    /// <summary>The global table with this dotted name; an error if there isn't one.</summary>
    public ScriptTable FindTable(string name)
    {
        using var search = new ScriptInvocation(this);
        var stack = search.Stack;
        return PushGlobal(stack, name) == LuaType.Table
            ? ReferenceTable(stack, stack.Count)
            : throw new ScriptException($"Lua table {name} not exists");
    }

    internal ScriptFunction ReferenceFunction(ScriptStack stack, int index) => new(this, Reference(stack, index));

    internal ScriptTable ReferenceTable(ScriptStack stack, int index) => new(this, Reference(stack, index));

    internal ScriptReference ReferenceValue(ScriptStack stack, int index) => new(this, Reference(stack, index));

    /// <summary>Keeps Lua from collecting a value.</summary>
    /// <returns>Its registry reference.</returns>
    internal int Reference(ScriptStack stack, int index)
    {
        Lua.PushCopy(stack.Pointer, index);
        return Lua.Reference(stack.Pointer, Lua.Registry);
    }

    internal void Forget(int reference)
    {
        if (reference != 0)
            Lua.Release(Pointer, Lua.Registry, reference);
    }

    private static LuaType PushGlobal(ScriptStack stack, string path)
    {
        var l = stack.Pointer;
        Lua.PushCopy(l, Lua.Globals);
        foreach (var name in path.Split('.'))
        {
            if (Lua.TypeOf(l, -1) != LuaType.Table)
                return LuaType.None;
            stack.Push(name);
            Lua.RawGet(l, -2);
            Lua.Remove(l, -2);
        }
        return Lua.TypeOf(l, -1);
    }
}
