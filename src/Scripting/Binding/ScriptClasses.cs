namespace Scripting;

/// <summary>The classes of one state, made when they are first used.</summary>
internal sealed unsafe class ScriptClasses(ScriptState state)
{
    private readonly Dictionary<Type, int> metatables = [];
    private readonly Dictionary<int, int> built = [];

    /// <summary>Gives every type of the catalog its name in the global table.</summary>
    public void Bind()
    {
        for (var i = 0; i < ScriptCatalog.All.Count; i++)
        {
            var type = ScriptCatalog.All[i];
            if (type.Path is null)
                continue;
            using var declaration = new ScriptInvocation(state);
            Lua.GetAt(declaration.Stack.Pointer, Lua.Registry, (int)(type.IsOnDemand ? RegistryKey.Offer : RegistryKey.Declare));
            declaration.Push(type.Number);
            declaration.Push(type.Path);
            declaration.Run();
        }
    }

    /// <summary>The metatable for a type's objects, as its place in the registry.</summary>
    public int MetatableOf(Type type)
    {
        if (!metatables.TryGetValue(type, out var place))
            metatables[type] = place = Build(ScriptCatalog.Of(type));
        return place;
    }

    public Func<CallbackSource, ScriptCallback>? CallbackMaker(Type type)
    {
        var found = ScriptCatalog.Of(type);
        if (found.CallbackMaker is null)
            Build(found);
        return found.CallbackMaker;
    }

    /// <summary>Pushes the table of a class.</summary>
    public void Push(ScriptStack stack, ScriptClass type)
    {
        stack.PushNil();
        var place = stack.Count;
        using var call = new ScriptInvocation(state);
        Lua.GetAt(stack.Pointer, Lua.Registry, (int)RegistryKey.Declare);
        stack.Push(type.Number);
        call.Run(results: 1);
        Lua.Replace(stack.Pointer, place);
    }

    /// <summary>The type whose class table lies here; none for other tables.</summary>
    public Type? TypeOf(ScriptStack stack, int place)
    {
        var l = stack.Pointer;
        Lua.GetAt(l, Lua.Registry, (int)RegistryKey.ClassNumbers);
        Lua.PushCopy(l, place);
        Lua.Get(l, -2);
        var type = Lua.Kind(l, -1) == LuaKind.Number ? ScriptCatalog.All[(int)Lua.ToNumber(l, -1)] : null;
        stack.Drop(2);
        if (type is { Type: null })
            Build(type);
        return type?.Type;
    }

    public int Build(ScriptClass type)
    {
        if (built.TryGetValue(type.Number, out var metatable))
            return metatable;
        using var call = new ScriptInvocation(state);
        var stack = call.Stack;
        var l = stack.Pointer;
        var builder = new ScriptClassBuilder(type, stack);
        type.Describe(builder);
        CollectionMembers.Of(type.Type!)?.Describe(builder);
        var above = type.Type!.BaseType is { } next ? ScriptCatalog.Of(next) : ScriptCatalog.Opaque;

        using var definition = new ScriptInvocation(state);
        Lua.GetAt(l, Lua.Registry, (int)RegistryKey.Define);
        stack.Push(type.Number);
        stack.Push(builder.Name);
        if (above == ScriptCatalog.Opaque)
            stack.PushNil();
        else
            stack.Push(above.Number);
        Lua.PushCopy(l, call.FirstResult);
        definition.Run(results: 1);
        return built[type.Number] = Lua.Reference(l, Lua.Registry);
    }

    public static int IntToEnum(ScriptStack stack)
    {
        stack.Push(stack.Int(1));
        return 1;
    }

    /// <summary>Makes a delegate from a function and, if there is one, its self.</summary>
    public static int MakeCallback(ScriptStack stack)
    {
        var type = ScriptState.Active.Classes.TypeOf(stack, 1)!;
        if (stack.Kind(2) != LuaKind.Function)
            throw stack.Mismatch(2, "function");
        stack.Push((object)ScriptState.Active.Callbacks.Get(stack, 2, stack.IsNothing(3) ? 0 : 3, type));
        return 1;
    }
}
