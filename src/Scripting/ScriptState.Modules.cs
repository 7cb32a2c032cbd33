namespace Scripting;

// What the host adds to a state.
public sealed unsafe partial class ScriptState
{
    /// <summary>Opens a module when a script first requires it.</summary>
    public void Preload(string name, ScriptModule module) => Open(RegistryKey.Preload, name, module);

    /// <summary>Opens a module now, so that a script that requires it has it.</summary>
    public void SetLoaded(string name, ScriptModule module) => Open(RegistryKey.SetLoaded, name, module);

    /// <summary>Opens the global library <c>struct</c>, which packs values into bytes and back.</summary>
    public void OpenStruct()
    {
        using var call = new ScriptInvocation(this);
        if (!Compile(call.Stack, Resource("struct.lua"), "=struct"))
            throw TakeError(call.Stack);
        call.Run();
    }

    /// <summary>
    /// Makes a C# function a global one. It finds its arguments on the stack, leaves its results there and returns their number.
    /// </summary>
    public void SetFunction(string name, Func<ScriptStack, int> function)
    {
        using var call = new ScriptInvocation(this);
        call.Push(name);
        EntryPoint.Push(call.Stack, name, function);
        Lua.RawSet(call.Stack.Pointer, Lua.Globals);
    }

    private void Open(RegistryKey operation, string name, ScriptModule module)
    {
        using var call = new ScriptInvocation(this);
        var l = call.Stack.Pointer;
        Lua.RawGetIndex(l, Lua.Registry, (int)operation);
        call.Push(name);
        Lua.PushFunction(l, (delegate* unmanaged[Cdecl]<nint, int>)LuaLibrary.Opener(module.Library, module.Opener), 0);
        call.Run();
    }
}
