using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

// Endless recursion, which must end as an error of the script and not at the end of the program's stack.
public sealed unsafe partial class ScriptState
{
    /// <summary>The limit on nested calls between C# and Lua; anything deeper is treated as endless recursion.</summary>
    private const int MaxCallDepth = 200;

    /// <summary>How much of the program's stack nested coroutines and callbacks may use.</summary>
    private const int MaxStackBytes = 2 << 20;

    /// <summary>
    /// After so many errors all that is nested fails until the outermost call has returned. A function that calls itself twice
    /// and catches errors would otherwise run into the limit on each of its countless ways.
    /// </summary>
    private const int MaxOverflows = 1000;

    private int depth;
    private int overflows;
    private nint stackStart;

    internal void Enter()
    {
        if (!IsAlive || (IsPaused && depth == 0))
            throw new StateClosedException();
        if (!MainThread.IsCurrent)
            throw new InvalidOperationException("Scripts run on the main thread only.");
        if (depth == 0)
            MarkStack();
        else if (depth >= MaxCallDepth || overflows >= MaxOverflows)
            throw Overflow(EntryPoint.Location(new ScriptStack(Pointer)));
        depth++;
    }

    internal void Leave()
    {
        if (--depth == 0 && isClosing)
            Close();
    }

    /// <summary>Raises an error if too little is left of the program's stack for another coroutine or callback.</summary>
    private static int DemandStack(ScriptStack stack)
    {
        byte here;
        var used = Active.stackStart - (nint)(&here);
        return used < MaxStackBytes && Active.overflows < MaxOverflows && RuntimeHelpers.TryEnsureSufficientExecutionStack() ? 0 : throw Active.Overflow();
    }

    /// <param name="place">The script's file and line, unless they are added where the error leaves C#.</param>
    private ScriptException Overflow(string place = "")
    {
        overflows++;
        return new ScriptException(place + "stack overflow: functions call each other without end");
    }

    private void MarkStack()
    {
        byte here;
        stackStart = (nint)(&here);
        overflows = 0;
    }
}
