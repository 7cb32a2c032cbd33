namespace Scripting;

/// <summary>Collects the members of a class for one Lua state; generated code calls it once for each member.</summary>
/// <remarks>
/// A shape has one character for each value and says how it is marshalled: v unchanged; 2, 3, 4, q and c as the components of a
/// vector, quaternion or colour; i and u as the two halves of a 64-bit integer.
/// </remarks>
public sealed unsafe class ScriptClassBuilder
{
    private readonly ScriptClass type;
    private readonly ScriptStack stack;
    private readonly int rows;
    private int count;

    internal ScriptClassBuilder(ScriptClass type, ScriptStack stack)
    {
        this.type = type;
        Name = type.TypeName;
        this.stack = stack;
        Lua.PushNewTable(stack.Pointer, 0, 0);
        rows = stack.Count;
    }

    /// <summary>The name that messages show.</summary>
    internal string Name { get; private set; }

    public void Begin(Type csharpType, string name)
    {
        type.Type = csharpType;
        Name = name;
    }

    public void Method(string name, string results, delegate*<ScriptStack, int> call) =>
        Add("method", name, results, call, EntryPoint.SelfSeparator);

    public void StaticMethod(string name, string results, delegate*<ScriptStack, int> call) => Add("method", name, results, call);

    public void Get(string name, string result, delegate*<ScriptStack, int> read) =>
        Add("get", name, result, read, EntryPoint.SelfSeparator);

    public void Set(string name, string value, delegate*<ScriptStack, int> write) =>
        Add("set", name, value, write, EntryPoint.SelfSeparator);

    public void StaticGet(string name, string result, delegate*<ScriptStack, int> read) => Add("staticGet", name, result, read);

    public void StaticSet(string name, string value, delegate*<ScriptStack, int> write) => Add("staticSet", name, value, write);

    public void Event(string name, delegate*<ScriptStack, int> add, delegate*<ScriptStack, int> remove)
    {
        Add("add", name, "", add, EntryPoint.SelfSeparator);
        Add("event", name, "", remove, EntryPoint.SelfSeparator);
    }

    public void StaticEvent(string name, delegate*<ScriptStack, int> add, delegate*<ScriptStack, int> remove)
    {
        Add("add", name, "", add);
        Add("staticEvent", name, "", remove);
    }

    public void Constant(string name, double value)
    {
        AddHead("constant", name, "");
        stack.Push(value);
        AddToRow();
    }

    /// <summary>Adds the members that all enums have. Their constants are plain numbers.</summary>
    public void Enum() => StaticMethod("IntToEnum", "v", &ScriptClasses.IntToEnum);

    /// <summary>Adds an indexer, which handles every key that isn't a member name.</summary>
    public void Items(delegate*<ScriptStack, int> read, delegate*<ScriptStack, int> write)
    {
        Add("meta", "item", "v", read, EntryPoint.SelfSeparator);
        Add("meta", "setItem", "", write, EntryPoint.SelfSeparator);
    }

    public void Length(delegate*<ScriptStack, int> length) => Add("meta", "__len", "v", length, EntryPoint.SelfSeparator);

    /// <summary>Lets scripts iterate over a collection that has no indices.</summary>
    public void Enumerator(string results, delegate*<ScriptStack, int> begin, delegate*<ScriptStack, int> move)
    {
        Add("meta", "begin", "v", begin, EntryPoint.SelfSeparator);
        Add("meta", "move", results, move, EntryPoint.SelfSeparator);
    }

    /// <summary>For delegate types: how scripts call one, and how one is made from a function.</summary>
    public void Callback(string results, delegate*<ScriptStack, int> call, Func<CallbackSource, ScriptCallback> factory)
    {
        type.CallbackFactory = factory;
        Add("meta", "__call", results, call, EntryPoint.SelfSeparator);
        Add("make", "New", "v", &ScriptClasses.MakeCallback, EntryPoint.SelfSeparator);
    }

    private void Add(
        string kind, string name, string shape, delegate*<ScriptStack, int> function, char separator = '.')
    {
        AddHead(kind, name, shape);
        EntryPoint.Push(stack, $"{Name}{separator}{name}", function);
        AddToRow();
    }

    private void AddHead(string kind, string name, string shape)
    {
        stack.Push(kind);
        AddToRow();
        stack.Push(name);
        AddToRow();
        stack.Push(shape);
        AddToRow();
    }

    private void AddToRow() => Lua.RawSetIndex(stack.Pointer, rows, ++count);
}
