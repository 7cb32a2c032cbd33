namespace Engine;

/// <summary>
/// Work that finishes elsewhere. Its state changes only on the main thread at the start of a frame, so everybody who asks
/// during one frame hears the same.
/// </summary>
[ScriptType("Engine.AsyncOperation")]
public abstract class AsyncOperation : WaitInstruction
{
    [ScriptMember] public bool IsDone { get; private set; }

    /// <summary>From 0 to 1.</summary>
    [ScriptMember] public virtual float Progress => IsDone ? 1f : 0f;

    /// <summary>What went wrong; none while it runs and after success.</summary>
    [ScriptMember] public string? Error { get; private set; }

    public override bool KeepWaiting => !IsDone;

    /// <summary>Raised once, when the work is done; at once if it is already.</summary>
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
        Events.Raise(completed, this);
        completed = null;
    }
}
