namespace Engine;

/// <summary>Something a routine can wait for.</summary>
[ScriptType("Engine.WaitInstruction")]
public abstract class WaitInstruction
{
    /// <summary>Polled once a frame on the main thread until it returns false; the getter may do work.</summary>
    [ScriptMember] public abstract bool KeepWaiting { get; }

    /// <summary>The point in the frame at which a routine that yields this instruction resumes.</summary>
    internal virtual RoutinePhase Phase => RoutinePhase.Frame;
}
