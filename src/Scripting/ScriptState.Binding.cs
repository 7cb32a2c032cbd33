using Engine;

namespace Scripting;

// The ground that the binding stands on, half of it in Lua.
public sealed unsafe partial class ScriptState
{
    /// <summary>The name of the binding's own functions in tracebacks.</summary>
    internal const string BindingName = "[C#]";

    private void OpenBinding()
    {
        var stack = new ScriptStack(main);
        stack.Push("debug");
        Lua.Get(main, Lua.Globals);
        stack.Push("traceback");
        Lua.Get(main, -2);
        Lua.SetAt(main, Lua.Registry, (int)RegistryKey.Trace);

        using var binding = new ScriptInvocation(this);
        if (!Load(stack, Resource("binding.lua"), "=" + BindingName))
            throw TakeError(stack);
        PushHostFunctions(stack);
        binding.Run(results: 1);
        for (var key = 1; key <= (int)RegistryKey.Last; key++)
        {
            Lua.GetAt(main, binding.FirstResult, key);
            Lua.SetAt(main, Lua.Registry, key);
        }
    }

    /// <summary>What the Lua half asks of C#.</summary>
    private static void PushHostFunctions(ScriptStack stack)
    {
        Lua.PushNewTable(stack.Pointer, 0, 0);
        Add("build", &BuildClass);
        Add("collect", &Collect);
        Add("same", &AreSame);
        Add("text", &ToText);
        Add("isNothing", &IsNothing);
        Add("class", &FindClass);
        Add("load", &Search);
        Add("report", &Report);
        Add("wait", &Wait);

        void Add(string name, delegate*<ScriptStack, int> function)
        {
            stack.Push(name);
            EntryPoint.Push(stack, name, function);
            Lua.Set(stack.Pointer, -3);
        }
    }

    private static int BuildClass(ScriptStack stack)
    {
        Active.Classes.Build(ScriptCatalog.All[stack.Int(1)]);
        return 0;
    }

    /// <summary>Lua has collected a userdata.</summary>
    private static int Collect(ScriptStack stack)
    {
        var handle = ObjectHandle.From(Lua.ToUserdata(stack.Pointer, 1));
        if (handle == null)
            return 0;
        Active.Objects.Release(handle->Place);
        handle->Clear();
        return 0;
    }

    private static int AreSame(ScriptStack stack)
    {
        var nothing = stack.IsNothing(1);
        stack.Push(nothing || stack.IsNothing(2) ? nothing && stack.IsNothing(2) : stack.Object(1)!.Equals(stack.Object(2)));
        return 1;
    }

    private static int ToText(ScriptStack stack)
    {
        stack.Push(stack.IsNothing(1) ? "nil" : stack.Object(1)!.ToString());
        return 1;
    }

    private static int IsNothing(ScriptStack stack)
    {
        stack.Push(stack.IsNothing(1));
        return 1;
    }

    /// <summary>Finds the class of an object, or of a C# type by its full name; only types that carry a mark are found.</summary>
    private static int FindClass(ScriptStack stack)
    {
        var type = stack.Kind(1) == LuaKind.Text
            ? ScriptCatalog.Find(stack.Text(1)!) is { IsOpen: true } open ? open : throw new ScriptException($"type '{stack.Text(1)}' is not open to scripts")
            : stack.Object(1) is { } target ? ScriptCatalog.Of(target.GetType()) : throw stack.Mismatch(1, "object");
        Active.Classes.Push(stack, type);
        return 1;
    }

    private static int Report(ScriptStack stack)
    {
        Log.Error(stack.Text(1) ?? "nil");
        return 0;
    }

    private static byte[] Resource(string name)
    {
        using var stream = typeof(ScriptState).Assembly.GetManifestResourceStream(name)!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
