using System.Collections;

namespace Engine;

/// <summary>A running coroutine; another one can wait for it by yielding it.</summary>
[ScriptType("Engine.Routine")]
public sealed class Routine : IHandle
{
    private IEnumerator steps = null!;
    private WaitInstruction? wait;
    private Routine? awaited;
    private long resumeFrame;
    private bool isStepping;

    internal Routine(bool isPooled) => IsPooled = isPooled;

    /// <summary>True once the routine has ended, was stopped or has failed.</summary>
    [ScriptMember] public bool IsDone { get; private set; }

    internal Behaviour Owner { get; private set; } = null!;

    /// <summary>Whether nobody outside holds it, so that it can be used again once it is done.</summary>
    internal bool IsPooled { get; }

    /// <summary>Ends the routine now; its finally blocks run.</summary>
    [ScriptMember]
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!isStepping)
            DisposeEnumerator();
    }

    internal void Begin(Behaviour owner, IEnumerator newSteps) => (Owner, steps, IsDone) = (owner, newSteps, false);

    /// <summary>Drops all references, so that neither the pool nor somebody's handle keeps anything alive.</summary>
    internal void Clear() => (Owner, steps, wait, awaited) = (null!, null!, null, null);

    /// <summary>Resumes the routine if it waits for this phase and its wait is over.</summary>
    internal void Resume(RoutinePhase phase)
    {
        if (IsDone || phase != (wait?.Phase ?? RoutinePhase.Frame) || Time.FrameCount < resumeFrame)
            return;
        try
        {
            if (awaited is { IsDone: false } || wait is { KeepWaiting: true })
                return;
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
            Stop();
            return;
        }
        // Polling runs foreign code, which may have stopped it.
        if (!IsDone)
            Step();
    }

    internal void Step()
    {
        isStepping = true;
        try
        {
            if (steps.MoveNext())
                WaitFor(steps.Current);
            else
                IsDone = true;
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
            IsDone = true;
        }
        isStepping = false;
        if (IsDone)
            DisposeEnumerator();
    }

    private void WaitFor(object? what)
    {
        wait = what as WaitInstruction;
        awaited = what as Routine;
        // A physics step or the end of the frame may still come in this frame.
        resumeFrame = wait is null || wait.Phase == RoutinePhase.Frame ? Time.FrameCount + 1 : Time.FrameCount;
    }

    private void DisposeEnumerator()
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
        }
    }
}
