using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>The single entry point from Lua into C#. No exception escapes: it is raised as a Lua error by the <see cref="Trampoline"/>.</summary>
internal static unsafe class EntryPoint
{
    // The upvalues of each bound C# function.
    private const int FunctionUpvalue = 1;
    private const int NameUpvalue = 2;
    private const int DelegateUpvalue = 3;

    /// <summary>Separates class and member name when the first argument is the instance.</summary>
    public const char SelfSeparator = ':';

    private static readonly delegate* unmanaged[Cdecl]<nint, int> Entrance = Trampoline.To(&Enter);

    /// <summary>Pushes a C# function as one that Lua can call.</summary>
    /// <param name="stack">The stack to push onto.</param>
    /// <param name="name">Its class and member, for messages.</param>
    /// <param name="function">The function.</param>
    public static void Push(ScriptStack stack, string name, delegate*<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, function);
        stack.Push(name);
        Lua.PushFunction(stack.Pointer, Entrance, NameUpvalue);
    }

    /// <summary>Pushes a C# delegate as a function that Lua can call.</summary>
    public static void Push(ScriptStack stack, string name, Func<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, (delegate*<ScriptStack, int>)&CallDelegate);
        stack.Push(name);
        stack.Push((object)function);
        Lua.PushFunction(stack.Pointer, Entrance, DelegateUpvalue);
    }

    /// <summary>The name that the running function was pushed with.</summary>
    public static string NameOf(ScriptStack stack) => stack.Text(Lua.Upvalue(NameUpvalue));

    private static int CallDelegate(ScriptStack stack) => ((Func<ScriptStack, int>)stack.Object(Lua.Upvalue(DelegateUpvalue))!)(stack);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Enter(nint l)
    {
        // Calls into Lua are slow inside a try block: there is none around them.
        try
        {
            return Call(l);
        }
        catch (Exception e)
        {
            return Fail(new ScriptStack(l), e);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int Call(nint l)
    {
        // A call may come from any coroutine; nested calls from C# must use that coroutine's stack.
        ScriptState.Active.Pointer = l;
        return ((delegate*<ScriptStack, int>)Lua.ToUserdata(l, Lua.Upvalue(FunctionUpvalue)))(new ScriptStack(l));
    }

    /// <summary>Leaves the error on top of the stack.</summary>
    private static int Fail(ScriptStack stack, Exception e)
    {
        string text;
        try
        {
            ScriptState.Active.Failure = e is ScriptException ? e.InnerException : e;
            text = e is ScriptValueException value ? Describe(stack, value) : e.Message;
            // An error from a nested script call has its source location already.
            if (!text.Contains(ScriptException.TracebackHeader, StringComparison.Ordinal) && Location(stack) is var place && !text.StartsWith(place, StringComparison.Ordinal))
                text = place + text;
        }
        catch (Exception worse)
        {
            text = worse.GetType().Name;
        }
        Lua.SetTop(stack.Pointer, 0);
        stack.Push(text);
        PushThrown(stack.Pointer);
        return -1;
    }

    /// <summary>Pushes the value behind the text on top of the stack, if a script has thrown something else than a string.</summary>
    private static void PushThrown(nint l)
    {
        const int text = 1, thrown = 2;
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Thrown);
        Lua.RawGetIndex(l, thrown, 1);
        var isThrown = Lua.RawEqual(l, text, -1) != 0;
        if (!isThrown)
        {
            Lua.SetTop(l, text);
            return;
        }
        Lua.PushBoolean(l, 1);
        Lua.RawSetIndex(l, thrown, 3);
        Lua.RawGetIndex(l, thrown, 2);
    }

    private static string Describe(ScriptStack stack, ScriptValueException e)
    {
        var name = NameOf(stack);
        var member = name[(name.AsSpan().LastIndexOfAny('.', SelfSeparator) + 1)..];
        // The object before the colon doesn't count as an argument.
        var index = name.Contains(SelfSeparator) ? e.Index - 1 : e.Index;
        return $"bad argument #{index} to '{member}' ({e.Message})";
    }

    /// <summary>File and line of the script that called, skipping the binding's wrapper functions and the base scripts.</summary>
    public static string Location(ScriptStack stack)
    {
        for (var level = 1; ; level++)
        {
            Lua.PushLocation(stack.Pointer, level);
            var location = stack.Text(stack.Count);
            stack.Pop();
            if (!location.StartsWith(ScriptState.BindingName, StringComparison.Ordinal) && !ScriptState.Active.IsInBaseScript(location))
                return location;
        }
    }
}
