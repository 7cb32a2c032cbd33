namespace Scripting;

/// <summary>Takes down the members of a class for one state. Generated code tells it what there is.</summary>
/// <remarks>
/// Results and values have a letter for each that says how they cross: v as they are; 2, 3, 4, q and c as the numbers of a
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
        Add("method", name, results, call, EntryPoint.SelfMark);

    public void StaticMethod(string name, string results, delegate*<ScriptStack, int> call) => Add("method", name, results, call);

    public void Get(string name, string result, delegate*<ScriptStack, int> read) =>
        Add("get", name, result, read, EntryPoint.SelfMark);

    public void Set(string name, string value, delegate*<ScriptStack, int> write) =>
        Add("set", name, value, write, EntryPoint.SelfMark);

    public void StaticGet(string name, string result, delegate*<ScriptStack, int> read) => Add("staticGet", name, result, read);

    public void StaticSet(string name, string value, delegate*<ScriptStack, int> write) => Add("staticSet", name, value, write);

    public void Event(string name, delegate*<ScriptStack, int> add, delegate*<ScriptStack, int> remove)
    {
        Add("add", name, "", add, EntryPoint.SelfMark);
        Add("event", name, "", remove, EntryPoint.SelfMark);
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

    /// <summary>Adds what all enumerations have. Their constants are plain numbers.</summary>
    public void Enum() => StaticMethod("IntToEnum", "v", &ScriptClasses.IntToEnum);

    /// <summary>Lets objects be indexed: with a number or text that is no member.</summary>
    public void Items(delegate*<ScriptStack, int> read, delegate*<ScriptStack, int> write)
    {
        Add("meta", "item", "v", read, EntryPoint.SelfMark);
        Add("meta", "setItem", "", write, EntryPoint.SelfMark);
    }

    public void Length(delegate*<ScriptStack, int> length) => Add("meta", "__len", "v", length, EntryPoint.SelfMark);

    /// <summary>Lets scripts go through a collection whose items have no number.</summary>
    public void Steps(string results, delegate*<ScriptStack, int> begin, delegate*<ScriptStack, int> move)
    {
        Add("meta", "begin", "v", begin, EntryPoint.SelfMark);
        Add("meta", "move", results, move, EntryPoint.SelfMark);
    }

    /// <summary>For delegate types: how scripts call one, and how one is made from a function.</summary>
    public void Callback(string results, delegate*<ScriptStack, int> call, Func<CallbackSource, ScriptCallback> maker)
    {
        type.CallbackMaker = maker;
        Add("meta", "__call", results, call, EntryPoint.SelfMark);
        Add("make", "New", "v", &ScriptClasses.MakeCallback, EntryPoint.SelfMark);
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

    private void AddToRow() => Lua.SetAt(stack.Pointer, rows, ++count);
}
