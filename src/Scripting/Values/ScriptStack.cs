using Engine;

namespace Scripting;

/// <summary>
/// The values that cross between C# and a running script. A function that scripts call finds its arguments here from place 1
/// on, leaves its results on top and returns their number.
/// </summary>
public readonly unsafe partial struct ScriptStack
{
    private readonly nint l;

    internal ScriptStack(nint l) => this.l = l;

    internal nint Pointer => l;

    /// <summary>How many values there are; for a function that a script called, its arguments at first.</summary>
    public int Count => Lua.Top(l);

    public LuaKind Kind(int place) => Lua.Kind(l, place);

    /// <summary>Whether the value is nil, missing, or an object that was destroyed.</summary>
    public bool IsNothing(int place) => Lua.Kind(l, place) switch
    {
        LuaKind.Nil or LuaKind.None => true,
        LuaKind.Object => ObjectHandle.From(Lua.ToUserdata(l, place)) != null && Object(place) is null or EngineObject { IsDestroyed: true },
        _ => false,
    };

    /// <summary>The name that scripts know this value's kind by.</summary>
    public string KindName(int place) => Kind(place) switch
    {
        LuaKind.None => "no value",
        LuaKind.Nil => "nil",
        LuaKind.Boolean => "boolean",
        LuaKind.Number => "number",
        LuaKind.Text => "string",
        LuaKind.Table => "table",
        LuaKind.Function => "function",
        LuaKind.Thread => "thread",
        LuaKind.Native => "cdata",
        _ => "userdata",
    };

    /// <summary>What tells this value from all others that exist at the same time; 0 for values without an address.</summary>
    public nint Address(int place) => (nint)Lua.ToPointer(l, place);

    /// <summary>Takes the topmost values away.</summary>
    public void Drop(int count = 1) => Lua.SetTop(l, -count - 1);

    /// <summary>
    /// Goes through a table: takes the last key from the top and puts the next key and its value there, or nothing after the
    /// last one. Begin with <see cref="PushNil"/>.
    /// </summary>
    public bool Next(int table) => Lua.Next(l, table) != 0;

    internal int LengthOfTable(int place) => Kind(place) == LuaKind.Table ? (int)Lua.Length(l, place) : throw Mismatch(place, "table");

    /// <summary>An item of a table as a C# value.</summary>
    internal T GetItem<T>(int table, int number)
    {
        Lua.GetAt(l, table, number);
        var place = Count;
        try
        {
            var item = Get<T>(place);
            Drop();
            return item;
        }
        catch (ScriptValueException e)
        {
            throw new ScriptValueException(table, $"item {number}: {e.Message}");
        }
    }

    /// <summary>The name of the function that the script called, as its class and member.</summary>
    internal string FunctionName => EntryPoint.NameOf(this).Replace(EntryPoint.SelfMark, '.');

    /// <summary>Notes that a script has added a handler to a static event, and how to remove it.</summary>
    public void Added(Delegate? handler, delegate*<Delegate, void> remove)
    {
        if (handler is not null)
            ScriptState.Active.StaticHandlers.Add(handler, remove);
    }

    /// <summary>Notes that a script has removed a handler from a static event.</summary>
    public void Removed(Delegate? handler, delegate*<Delegate, void> remove)
    {
        if (handler is not null)
            ScriptState.Active.StaticHandlers.Remove(handler, remove);
    }

    /// <summary>For a call with arguments that no variant of the function takes.</summary>
    public Exception NoVariant()
    {
        var name = FunctionName;
        return new ScriptArgumentException(name.EndsWith(".New", StringComparison.Ordinal)
            ? $"invalid arguments to ctor method: {name}"
            : $"invalid arguments to method: {name}");
    }

    /// <summary>For a call on nothing, or on an object that was destroyed.</summary>
    public Exception NoSelf()
    {
        var name = FunctionName;
        var member = name[(name.LastIndexOf('.') + 1)..];
        return IsNothing(1)
            ? new ScriptArgumentException($"attempt to index {member} on a nil value")
            : new ScriptArgumentException($"bad self to '{member}' ({name[..^(member.Length + 1)]} expected, got {KindName(1)})");
    }

    internal Exception Mismatch(int place, string expected) => new ScriptValueException(place, $"{expected} expected, got {KindName(place)}");
}
