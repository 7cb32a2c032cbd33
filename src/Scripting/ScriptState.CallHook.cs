using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

namespace Scripting;

// The debug hook for calls and returns.
public sealed unsafe partial class ScriptState
{
    private ScriptCallHook? callHook;

    /// <summary>Sets the call hook, or removes it if null. The JIT compiler is off meanwhile, as compiled code doesn't call hooks.</summary>
    public void SetCallHook(ScriptCallHook? hook)
    {
        const int callsAndReturns = 3;
        callHook = hook;
        Lua.SetHook(main, null, 0, 0);
        using (var call = new ScriptInvocation(this))
        {
            Lua.RawGetIndex(call.Stack.Pointer, Lua.Registry, (int)RegistryKey.SetCompiler);
            call.Push(hook is null);
            call.Run();
        }
        if (hook is not null)
            Lua.SetHook(main, &OnCallEvent, callsAndReturns, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnCallEvent(nint l, Lua.FunctionInfo* running)
    {
        const int call = 0;
        const int frameMask = 0xffff; // the upper half is the size of the frame
        try
        {
            if (Active.callHook is not { } hook)
                return;
            fixed (byte* wanted = "nS"u8)
                _ = Lua.GetInfo(l, wanted, running);
            Lua.FunctionInfo caller;
            var callerFrame = Lua.FindRunning(l, 1, &caller) != 0 ? caller.Frame & frameMask : 0;
            hook(running->Event != call, new HookedFunction(Text(running->ShortSource)!, running->Line, Text(running->Name), l, running->Frame & frameMask, callerFrame));
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }

        static string? Text(byte* text) => text == null ? null : StringCache.Read(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(text));
    }
}
