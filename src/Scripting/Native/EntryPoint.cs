using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>The one way from Lua into C#. No exception gets past it: it becomes a Lua error behind the <see cref="Gate"/>.</summary>
internal static unsafe class EntryPoint
{
    // What each C# function carries with it.
    private const int FunctionValue = 1;
    private const int NameValue = 2;
    private const int DelegateValue = 3;

    /// <summary>Stands before the member's name where the first argument is the object itself.</summary>
    public const char SelfMark = ':';

    private static readonly delegate* unmanaged[Cdecl]<nint, int> Entrance = Gate.To(&Enter);

    /// <summary>Pushes a C# function as one that Lua can call.</summary>
    /// <param name="stack">Where to.</param>
    /// <param name="name">Its class and member, for messages.</param>
    /// <param name="function">The function.</param>
    public static void Push(ScriptStack stack, string name, delegate*<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, function);
        stack.Push(name);
        Lua.PushFunction(stack.Pointer, Entrance, NameValue);
    }

    /// <summary>The same for a function that isn't static.</summary>
    public static void Push(ScriptStack stack, string name, Func<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, (delegate*<ScriptStack, int>)&CallDelegate);
        stack.Push(name);
        stack.Push((object)function);
        Lua.PushFunction(stack.Pointer, Entrance, DelegateValue);
    }

    /// <summary>The name that the running function was pushed with.</summary>
    public static string NameOf(ScriptStack stack) => stack.Text(Lua.Upvalue(NameValue))!;

    private static int CallDelegate(ScriptStack stack) => ((Func<ScriptStack, int>)stack.Object(Lua.Upvalue(DelegateValue))!)(stack);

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
        // A call may come from any coroutine; what C# calls on its way must go on there.
        ScriptState.Active.Pointer = l;
        return ((delegate*<ScriptStack, int>)Lua.ToUserdata(l, Lua.Upvalue(FunctionValue)))(new ScriptStack(l));
    }

    /// <summary>Leaves the error on top of the stack.</summary>
    private static int Fail(ScriptStack stack, Exception e)
    {
        string text;
        try
        {
            ScriptState.Active.Failure = e is ScriptException ? e.InnerException : e;
            text = e is ScriptValueException value ? Describe(stack, value) : e.Message;
            // What came from another script has its place already.
            if (!text.Contains(ScriptException.TracebackMark, StringComparison.Ordinal))
                text = Place(stack) + text;
        }
        catch (Exception worse)
        {
            text = worse.GetType().Name;
        }
        Lua.SetTop(stack.Pointer, 0);
        stack.Push(text);
        return -1;
    }

    private static string Describe(ScriptStack stack, ScriptValueException e)
    {
        var name = NameOf(stack);
        var member = name[(name.AsSpan().LastIndexOfAny('.', SelfMark) + 1)..];
        // The object before the colon doesn't count as an argument.
        var place = name.Contains(SelfMark) ? e.Place - 1 : e.Place;
        return $"bad argument #{place} to '{member}' ({e.Message})";
    }

    /// <summary>File and line of the script that called, past the functions that only hand values over.</summary>
    private static string Place(ScriptStack stack)
    {
        for (var level = 1; ; level++)
        {
            Lua.PushPlace(stack.Pointer, level);
            var place = stack.Text(stack.Count)!;
            stack.Drop();
            if (!place.StartsWith(ScriptState.BindingName, StringComparison.Ordinal))
                return place;
        }
    }
}
