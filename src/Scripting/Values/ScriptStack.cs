using Engine;

namespace Scripting;

/// <summary>
/// The Lua stack, through which C# and scripts exchange values. A bound function finds its arguments from index 1
/// on, leaves its results on top and returns their number.
/// </summary>
public readonly unsafe partial struct ScriptStack
{
    private readonly nint l;

    internal ScriptStack(nint l) => this.l = l;

    internal nint Pointer => l;

    /// <summary>How many values there are; for a function that a script called, its arguments at first.</summary>
    public int Count => Lua.Top(l);

    public LuaType TypeOf(int index) => Lua.TypeOf(l, index);

    /// <summary>Whether the value is nil, missing, or an object that was destroyed.</summary>
    public bool IsNull(int index) => Lua.TypeOf(l, index) switch
    {
        LuaType.Nil or LuaType.None => true,
        // This is how JSON's null arrives.
        LuaType.LightUserdata => Lua.ToUserdata(l, index) == null,
        LuaType.Userdata => ObjectHandle.From(Lua.ToUserdata(l, index)) != null && Object(index) is null or EngineObject { IsDestroyed: true },
        _ => false,
    };

    /// <summary>The Lua name of this value's type.</summary>
    public string TypeName(int index) => TypeOf(index) switch
    {
        LuaType.None => "no value",
        LuaType.Nil => "nil",
        LuaType.Boolean => "boolean",
        LuaType.Number => "number",
        LuaType.String => "string",
        LuaType.Table => "table",
        LuaType.Function => "function",
        LuaType.Thread => "thread",
        LuaType.CData => "cdata",
        _ => "userdata",
    };

    /// <summary>What this value is, for messages: an object has the name of its class.</summary>
    internal string Describe(int index) => IsNull(index)
        ? TypeOf(index) switch { LuaType.Userdata => "a destroyed object", LuaType.None => "no value", _ => "nil" }
        : Object(index)?.GetType().Name ?? TypeName(index);

    /// <summary>An address that identifies this value among all live ones; 0 for values without an address.</summary>
    public nint Address(int index) => (nint)Lua.ToPointer(l, index);

    /// <summary>Distinguishes this value from all live ones of its type.</summary>
    internal long Identity(int index) => TypeOf(index) switch
    {
        LuaType.Boolean => Lua.ToBoolean(l, index),
        LuaType.Number => BitConverter.DoubleToInt64Bits(Lua.ToNumber(l, index)),
        _ => Address(index),
    };

    /// <summary>Pops values off the top of the stack.</summary>
    public void Pop(int count = 1) => Lua.SetTop(l, -count - 1);

    /// <summary>
    /// Traverses a table: pops the previous key and pushes the next key and its value, or nothing after the
    /// last one. Begin with <see cref="PushNil"/>.
    /// </summary>
    public bool Next(int table) => Lua.Next(l, table) != 0;

    internal int LengthOfTable(int index) => TypeOf(index) == LuaType.Table ? (int)Lua.Length(l, index) : throw Mismatch(index, "table");

    /// <summary>An item of a table as a C# value.</summary>
    internal T GetItem<T>(int table, int number)
    {
        Lua.RawGetIndex(l, table, number);
        var index = Count;
        try
        {
            var item = Get<T>(index);
            Pop();
            return item;
        }
        catch (ScriptValueException e)
        {
            throw new ScriptValueException(table, $"item {number}: {e.Message}");
        }
    }

    /// <summary>The name of the function that the script called, as its class and member.</summary>
    internal string FunctionName => EntryPoint.NameOf(this).Replace(EntryPoint.SelfSeparator, '.');

    /// <summary>Records that a script has added a handler to a static event, and how to remove it.</summary>
    public void Added(Delegate? handler, delegate*<Delegate, void> remove)
    {
        if (handler is not null)
            ScriptState.Active.StaticHandlers.Add(handler, remove);
    }

    /// <summary>Records that a script has removed a handler from a static event.</summary>
    public void Removed(Delegate? handler, delegate*<Delegate, void> remove)
    {
        if (handler is not null)
            ScriptState.Active.StaticHandlers.Remove(handler, remove);
    }

    /// <summary>The error for a call whose arguments match no overload.</summary>
    /// <param name="signatures">What the overloads take.</param>
    public Exception NoOverload(string signatures)
    {
        var name = FunctionName;
        var first = EntryPoint.NameOf(this).Contains(EntryPoint.SelfSeparator) ? 2 : 1;
        var given = new List<string>();
        for (var i = first; i <= Count; i++)
            given.Add(Describe(i));
        return new ScriptArgumentException(
            $"invalid arguments to {(name.EndsWith(".New", StringComparison.Ordinal) ? "ctor " : "")}method: {name}\n\tit takes {signatures}, not ({string.Join(", ", given)})");
    }

    /// <summary>The error for nil where a value is required.</summary>
    public Exception Missing(int index, string expected) => expected == "class"
        ? new ScriptValueException(index, $"class expected, got {Describe(index)}: some exist only after require, see script-api.lua")
        : Mismatch(index, expected);

    /// <summary>The error for a call on nil, on a value of another type, or on an object that was destroyed.</summary>
    public Exception InvalidSelf()
    {
        var name = FunctionName;
        var member = name[(name.LastIndexOf('.') + 1)..];
        return IsNull(1)
            ? new ScriptArgumentException($"attempt to index {member} on a nil value{(TypeOf(1) == LuaType.Userdata ? " (a destroyed object)" : "")}")
            : new ScriptArgumentException($"bad self to '{member}' ({name[..^(member.Length + 1)]} expected, got {Describe(1)})");
    }

    internal Exception Mismatch(int index, string expected) => new ScriptValueException(index, $"{expected} expected, got {Describe(index)}");
}
