using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The one way from Lua into C#. No exception gets past it: a failed call returns its text behind the places of its results,
/// and the Lua closure around every C# function raises that as an error.
/// </summary>
internal static unsafe class EntryPoint
{
    // What each C function carries with it.
    public const int FunctionValue = 1;
    public const int ResultsValue = 2;
    public const int NameValue = 3;
    private const int DelegateValue = 4;

    /// <summary>Stands before the member's name where the first argument is the object itself.</summary>
    public const char SelfMark = ':';

    /// <summary>Pushes a C# function as one that Lua can call.</summary>
    /// <param name="stack">Where to.</param>
    /// <param name="name">Its class and member, for messages.</param>
    /// <param name="results">How many results it returns, whichever way it goes.</param>
    /// <param name="function">The function.</param>
    public static void Push(ScriptStack stack, string name, int results, delegate*<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, function);
        Lua.PushNumber(stack.Pointer, results);
        stack.Push(name);
        Lua.PushFunction(stack.Pointer, &Enter, 3);
    }

    /// <summary>The same for a function that isn't static.</summary>
    public static void Push(ScriptStack stack, string name, int results, Func<ScriptStack, int> function)
    {
        Lua.PushPointer(stack.Pointer, (delegate*<ScriptStack, int>)&CallDelegate);
        Lua.PushNumber(stack.Pointer, results);
        stack.Push(name);
        stack.Push((object)function);
        Lua.PushFunction(stack.Pointer, &Enter, 4);
    }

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
            return Fail(l, e);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int Call(nint l)
    {
        // A call may come from any coroutine; what C# calls on its way must go on there.
        ScriptState.Active.Pointer = l;
        return ((delegate*<ScriptStack, int>)Lua.ToUserdata(l, Lua.Upvalue(FunctionValue)))(new ScriptStack(l));
    }

    private static int Fail(nint l, Exception e)
    {
        var stack = new ScriptStack(l);
        string text;
        try
        {
            ScriptState.Active.Failure = e is ScriptException ? e.InnerException : e;
            text = e is ScriptValueException value ? Describe(stack, value) : e.Message;
        }
        catch (Exception worse)
        {
            text = worse.GetType().Name;
        }
        Lua.SetTop(l, 0);
        var results = stack.PushNils((int)Lua.ToNumber(l, Lua.Upvalue(ResultsValue)));
        stack.Push(text);
        return results + 1;
    }

    private static string Describe(ScriptStack stack, ScriptValueException e)
    {
        var name = stack.Text(Lua.Upvalue(NameValue))!;
        var member = name[(name.AsSpan().LastIndexOfAny('.', SelfMark) + 1)..];
        // The object before the colon doesn't count as an argument.
        var place = name.Contains(SelfMark) ? e.Place - 1 : e.Place;
        return $"bad argument #{place} to '{member}' ({e.Message})";
    }
}
