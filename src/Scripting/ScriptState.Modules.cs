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

    /// <summary>
    /// Makes a C# function a global one. It finds its arguments on the stack, leaves its results there and returns their number.
    /// </summary>
    public void SetFunction(string name, Func<ScriptStack, int> function)
    {
        using var call = new ScriptInvocation(this);
        call.Push(name);
        EntryPoint.Push(call.Stack, name, function);
        Lua.Set(call.Stack.Pointer, Lua.Globals);
    }

    /// <summary>Listens to all calls in scripts, or to none any more. Meanwhile nothing is compiled, as compiled code isn't heard.</summary>
    public void SetCallHook(ScriptCallHook? hook)
    {
        using var call = new ScriptInvocation(this);
        Lua.GetAt(call.Stack.Pointer, Lua.Registry, (int)RegistryKey.SetHook);
        if (hook is not null)
        {
            EntryPoint.Push(call.Stack, "hook", stack =>
            {
                hook(stack.Bool(1), stack.Text(2)!, stack.Int(3), stack.Text(4));
                return 0;
            });
        }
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
