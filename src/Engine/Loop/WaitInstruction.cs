namespace Engine;

/// <summary>Something a routine can wait for.</summary>
[ScriptType("Engine.WaitInstruction")]
public abstract class WaitInstruction
{
    /// <summary>Asked once a frame on the main thread until it answers false; it may do work.</summary>
    [ScriptMember] public abstract bool KeepWaiting { get; }

    /// <summary>The point of the frame at which a routine with this wait goes on.</summary>
    internal virtual RoutinePhase Phase => RoutinePhase.Frame;
}
