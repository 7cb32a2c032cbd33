namespace Scripting;

/// <summary>
/// One call from C# into Lua, always a protected one: push the arguments, call, read the results, dispose.
/// </summary>
public readonly ref struct ScriptInvocation
{
    private readonly ScriptState state;
    private readonly ScriptState previous;
    private readonly nint pointer;
    private readonly int stackBase;

    /// <summary>Begins a call of this value.</summary>
    internal ScriptInvocation(ScriptReference value)
        : this(value.Id != 0 ? value.State : throw new ObjectDisposedException(value.GetType().Name)) =>
        Lua.RawGetIndex(pointer, Lua.Registry, value.Id);

    /// <summary>Begins a call of what is pushed first.</summary>
    internal ScriptInvocation(ScriptState state)
    {
        state.Enter();
        this.state = state;
        previous = ScriptState.Active;
        ScriptState.Active = state;
        pointer = state.Pointer;
        stackBase = Lua.Top(pointer);
        Lua.RawGetIndex(pointer, Lua.Registry, (int)RegistryKey.Trace);
    }

    public ScriptStack Stack => new(pointer);

    /// <summary>The stack index of the first result.</summary>
    public int FirstResult => stackBase + 2;

    public void Push<T>(T value) => Stack.Push(value);

    /// <summary>Pushes each item as an argument of its own; only for the last ones.</summary>
    public void Spread(object?[]? items)
    {
        // A C# function can count on twenty free stack slots; only Lua code can grow the stack safely.
        const int maxDirectArguments = 8;
        if (items is null)
            return;
        if (items.Length <= maxDirectArguments)
        {
            foreach (var item in items)
                Stack.Push(item);
            return;
        }
        Lua.RawGetIndex(pointer, Lua.Registry, (int)RegistryKey.Spread);
        Lua.Insert(pointer, stackBase + 2);
        Stack.Push((object)items);
    }

    /// <summary>Calls the function with what was pushed since.</summary>
    public void Run(int results = 0)
    {
        var arguments = Lua.Top(pointer) - stackBase - 2;
        var status = Lua.ProtectedCall(pointer, arguments, results, stackBase + 1);
        state.Pointer = pointer;
        if (status != 0)
            throw state.TakeError(Stack);
    }

    /// <summary>A result as a C# value; nil is the type's default.</summary>
    public T Result<T>(int number = 1)
    {
        var index = FirstResult + number - 1;
        if (Stack.TypeOf(index) is LuaType.Nil or LuaType.None)
            return default!;
        try
        {
            return Stack.Get<T>(index);
        }
        catch (ScriptValueException e)
        {
            throw new ScriptException($"bad result #{number} of a script function ({e.Message})");
        }
    }

    public void Dispose()
    {
        Lua.SetTop(pointer, stackBase);
        state.Pointer = pointer;
        ScriptState.Active = previous;
        state.Leave();
    }
}
