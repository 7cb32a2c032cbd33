namespace Scripting;

/// <summary>The classes of one Lua state, built when they are first used.</summary>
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
            Lua.RawGetIndex(declaration.Stack.Pointer, Lua.Registry, (int)(type.IsOnDemand ? RegistryKey.Offer : RegistryKey.Declare));
            declaration.Push(type.Number);
            declaration.Push(type.Path);
            declaration.Push(type.EnumValues);
            declaration.Run();
        }
    }

    /// <summary>Returns the registry reference of the metatable for a type's instances.</summary>
    public int MetatableOf(Type type)
    {
        if (!metatables.TryGetValue(type, out var reference))
            metatables[type] = reference = Build(ScriptCatalog.Of(type));
        return reference;
    }

    public Func<CallbackSource, ScriptCallback>? CallbackFactory(Type type)
    {
        var found = ScriptCatalog.Of(type);
        if (found.CallbackFactory is null)
            Build(found);
        return found.CallbackFactory;
    }

    /// <summary>Pushes the table of a class.</summary>
    public void Push(ScriptStack stack, ScriptClass type)
    {
        stack.PushNil();
        var index = stack.Count;
        using var call = new ScriptInvocation(state);
        Lua.RawGetIndex(stack.Pointer, Lua.Registry, (int)RegistryKey.Declare);
        stack.Push(type.Number);
        stack.PushNil();
        stack.Push(type.EnumValues);
        call.Run(results: 1);
        Lua.Replace(stack.Pointer, index);
    }

    /// <summary>Returns the type whose class table is at this stack index, or null for any other table.</summary>
    public Type? TypeOf(ScriptStack stack, int index)
    {
        var l = stack.Pointer;
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.ClassNumbers);
        Lua.PushCopy(l, index);
        Lua.RawGet(l, -2);
        var type = Lua.TypeOf(l, -1) == LuaType.Number ? ScriptCatalog.All[(int)Lua.ToNumber(l, -1)] : null;
        stack.Pop(2);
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
        var baseClass = type.Type!.BaseType is { } next ? ScriptCatalog.Of(next) : ScriptCatalog.Opaque;

        using var definition = new ScriptInvocation(state);
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Define);
        stack.Push(type.Number);
        stack.Push(builder.Name);
        if (baseClass == ScriptCatalog.Opaque)
            stack.PushNil();
        else
            stack.Push(baseClass.Number);
        Lua.PushCopy(l, call.FirstResult);
        stack.Push(type.Type.IsValueType || type.Type.IsArray);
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
        if (stack.TypeOf(2) != LuaType.Function)
            throw stack.Mismatch(2, "function");
        // An object that was destroyed stays the first argument, or the others would move up.
        var hasSelf = stack.TypeOf(3) == LuaType.Userdata || !stack.IsNull(3);
        stack.Push((object)ScriptState.Active.Callbacks.Get(stack, 2, hasSelf ? 3 : 0, type));
        return 1;
    }
}
