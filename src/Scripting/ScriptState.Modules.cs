namespace Scripting;

// What the host adds to a state.
public sealed unsafe partial class ScriptState
{
    /// <summary>Opens a module when a script first requires it.</summary>
    public void Preload(string name, ScriptModule module) => Open(RegistryKey.Preload, name, module);

    /// <summary>Opens a module now, so that a script that requires it has it.</summary>
    public void SetLoaded(string name, ScriptModule module) => Open(RegistryKey.Load, name, module);

    /// <summary>Opens the global library <c>struct</c>, which packs values into bytes and back.</summary>
    public void OpenStruct()
    {
        using var call = new ScriptInvocation(this);
        if (!Load(call.Stack, Resource("struct.lua"), "=struct"))
            throw TakeError(call.Stack);
        call.Run();
    }

    /// <summary>Makes a C# function a global one. It finds its arguments on the stack and leaves its results there.</summary>
    /// <param name="name">The global name.</param>
    /// <param name="function">Returns the number of its results.</param>
    /// <param name="results">The same number.</param>
    public void SetFunction(string name, Func<ScriptStack, int> function, int results = 0)
    {
        using var call = new ScriptInvocation(this);
        var stack = call.Stack;
        Lua.GetAt(stack.Pointer, Lua.Registry, (int)RegistryKey.SetFunction);
        stack.Push(name);
        stack.Push(new string('v', results));
        EntryPoint.Push(stack, name, results, function);
        call.Run();
    }

    private void Open(RegistryKey way, string name, ScriptModule module)
    {
        using var call = new ScriptInvocation(this);
        var l = call.Stack.Pointer;
        Lua.GetAt(l, Lua.Registry, (int)way);
        call.Push(name);
        Lua.PushFunction(l, (delegate* unmanaged[Cdecl]<nint, int>)LuaLibrary.Opener(module.Library, module.Opener), 0);
        call.Run();
    }
}
