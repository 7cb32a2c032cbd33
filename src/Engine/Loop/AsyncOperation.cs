namespace Engine;

/// <summary>
/// An asynchronous operation. Its state changes only on the main thread at the start of a frame, so all polls
/// within one frame agree.
/// </summary>
[ScriptType("Engine.AsyncOperation")]
public abstract class AsyncOperation : WaitInstruction
{
    [ScriptMember] public bool IsDone { get; private set; }

    /// <summary>The completed fraction, from 0 to 1.</summary>
    [ScriptMember] public virtual float Progress => IsDone ? 1f : 0f;

    /// <summary>The error message; null while running and after success.</summary>
    [ScriptMember] public string? Error { get; private set; }

    public override bool KeepWaiting => !IsDone;

    /// <summary>Raised once on completion; a handler added after that is called immediately.</summary>
    [ScriptMember]
    public event Action<AsyncOperation> Completed
    {
        add
        {
            if (IsDone)
                value(this);
            else
                completed += value;
        }
        remove => completed -= value;
    }

    private Action<AsyncOperation>? completed;

    internal void Finish(string? error = null)
    {
        if (IsDone)
            return;
        Error = error;
        IsDone = true;
        completed.Raise(this);
        completed = null;
    }
}
