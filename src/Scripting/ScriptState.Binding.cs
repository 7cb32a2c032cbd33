using Engine;

namespace Scripting;

// Sets up the binding layer, half of which is written in Lua.
public sealed unsafe partial class ScriptState
{
    /// <summary>The name of the binding's own functions in tracebacks.</summary>
    internal const string BindingName = "[C#]";

    /// <summary>
    /// The half in Lua, in the order in which it runs. All these scripts share a table: it has the C# functions below, and each script adds what
    /// later ones need, and what C# needs under the names of <see cref="RegistryKey"/>. The library comes last, since it replaces functions
    /// of Lua that the others use as they were.
    /// </summary>
    private static readonly string[] BindingScripts = ["errors", "values", "classes", "writes", "library"];

    private void OpenBinding()
    {
        var stack = new ScriptStack(main);
        stack.Push("debug");
        Lua.RawGet(main, Lua.Globals);
        stack.Push("traceback");
        Lua.RawGet(main, -2);
        Lua.RawSetIndex(main, Lua.Registry, (int)RegistryKey.Trace);

        PushHostFunctions(stack);
        var binding = stack.Count;
        foreach (var name in BindingScripts)
        {
            using var call = new ScriptInvocation(this);
            if (!Compile(stack, Resource($"binding/{name}.lua"), "=" + BindingName))
                throw TakeError(stack);
            Lua.PushCopy(main, binding);
            call.Run();
        }
        foreach (var key in Enum.GetValues<RegistryKey>())
        {
            stack.Push(key.ToString());
            Lua.RawGet(main, binding);
            Lua.RawSetIndex(main, Lua.Registry, (int)key);
        }
    }

    /// <summary>Pushes the table of what the binding's scripts need of C#.</summary>
    private static void PushHostFunctions(ScriptStack stack)
    {
        Lua.PushNewTable(stack.Pointer, 0, 0);
        Add("build", &BuildClass);
        Add("collect", &Collect);
        Add("same", &AreSame);
        Add("text", &Describe);
        Add("isNull", &IsNull);
        Add("class", &FindClass);
        Add("load", &Search);
        Add("report", &Report);
        Add("withValueWrites", &WithValueWrites);
        Add("demandStack", &DemandStack);
        Add("prepareExit", &PrepareExit);
        Add("wait", &Wait, "Wait:For");
        Add("waitSeconds", &WaitForSeconds, "Wait:Seconds");
        stack.Push("mayCompile");
        stack.Push(LuaLibrary.MayCompile);
        Lua.RawSet(stack.Pointer, -3);

        void Add(string name, delegate*<ScriptStack, int> function, string? caller = null)
        {
            stack.Push(name);
            EntryPoint.Push(stack, caller ?? name, function);
            Lua.RawSet(stack.Pointer, -3);
        }
    }

    private static int BuildClass(ScriptStack stack)
    {
        Active.Classes.Build(ScriptCatalog.All[stack.Int(1)]);
        return 0;
    }

    /// <summary>The __gc metamethod of object userdata.</summary>
    private static int Collect(ScriptStack stack)
    {
        var handle = ObjectHandle.From(Lua.ToUserdata(stack.Pointer, 1));
        if (handle == null)
            return 0;
        Active.Objects.Release(handle->Slot);
        handle->Clear();
        return 0;
    }

    private static int AreSame(ScriptStack stack)
    {
        var isNull = stack.IsNull(1);
        stack.Push(isNull || stack.IsNull(2) ? isNull && stack.IsNull(2) : stack.Object(1)!.Equals(stack.Object(2)));
        return 1;
    }

    private static int Describe(ScriptStack stack)
    {
        stack.Push(stack.IsNull(1) ? "nil" : stack.Object(1)!.ToString());
        return 1;
    }

    private static int IsNull(ScriptStack stack)
    {
        stack.Push(stack.IsNull(1));
        return 1;
    }

    /// <summary>Finds the class of an object, or of a C# type by its full name; only types with a script attribute are found.</summary>
    private static int FindClass(ScriptStack stack)
    {
        var type = stack.TypeOf(1) == LuaType.String
            ? ScriptCatalog.Find(stack.String(1)!) is { IsOpen: true } open ? open : throw new ScriptException($"type '{stack.String(1)}' is not open to scripts")
            : stack.Object(1) is { } target ? ScriptCatalog.Of(target.GetType()) : throw stack.Mismatch(1, "object");
        Active.Classes.Push(stack, type);
        return 1;
    }

    /// <summary>Returns the versions of source code in which assignments to fields of values are rewritten; none if it has none.</summary>
    private static int WithValueWrites(ScriptStack stack)
    {
        var versions = ValueWrites.Rewrite(stack.Bytes(1).ToArray());
        foreach (var version in versions)
            stack.Push(version);
        return versions.Length;
    }

    private static int PrepareExit(ScriptStack stack)
    {
        Application.PrepareExit();
        return 0;
    }

    private static int Report(ScriptStack stack)
    {
        Log.Exception(new ScriptException(ErrorText.Tidy(stack.Text(1))));
        return 0;
    }

    internal static byte[] Resource(string name)
    {
        using var stream = typeof(ScriptState).Assembly.GetManifestResourceStream(name)!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
