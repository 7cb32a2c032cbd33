namespace Scripting;

// Lua values that C# keeps.
public sealed partial class ScriptState
{
    /// <summary>The global function with this dotted name; none, with a line in the log, if there isn't one.</summary>
    public ScriptFunction? FindFunction(string name)
    {
        using var search = new ScriptInvocation(this);
        var stack = search.Stack;
        if (PushGlobal(stack, name) == LuaKind.Function)
            return KeepFunction(stack, stack.Count);
        Engine.Log.Info($"Lua function {name} not exists");
        return null;
    }

    /// <summary>The global table with this dotted name; an error if there isn't one.</summary>
    public ScriptTable FindTable(string name)
    {
        using var search = new ScriptInvocation(this);
        var stack = search.Stack;
        return PushGlobal(stack, name) == LuaKind.Table
            ? KeepTable(stack, stack.Count)
            : throw new ScriptException($"Lua table {name} not exists");
    }

    internal ScriptFunction KeepFunction(ScriptStack stack, int place) => new(this, Reference(stack, place));

    internal ScriptTable KeepTable(ScriptStack stack, int place) => new(this, Reference(stack, place));

    internal ScriptReference Keep(ScriptStack stack, int place) => new(this, Reference(stack, place));

    /// <summary>Keeps Lua from collecting a value.</summary>
    /// <returns>Its place in the registry.</returns>
    internal int Reference(ScriptStack stack, int place)
    {
        Lua.PushCopy(stack.Pointer, place);
        return Lua.Reference(stack.Pointer, Lua.Registry);
    }

    internal void Forget(int reference)
    {
        if (reference != 0)
            Lua.Release(Pointer, Lua.Registry, reference);
    }

    private static LuaKind PushGlobal(ScriptStack stack, string path)
    {
        var l = stack.Pointer;
        Lua.PushCopy(l, Lua.Globals);
        foreach (var name in path.Split('.'))
        {
            if (Lua.Kind(l, -1) != LuaKind.Table)
                return LuaKind.None;
            stack.Push(name);
            Lua.Get(l, -2);
            Lua.Remove(l, -2);
        }
        return Lua.Kind(l, -1);
    }
}
