namespace Engine;

/// <summary>Waits for seconds of game time, which stands still while the time scale is 0.</summary>
[ScriptType("Engine.WaitSeconds")]
[method: ScriptMember]
public sealed class WaitSeconds(float seconds) : WaitInstruction
{
    private double end = Time.ExactNow + seconds;

    public override bool KeepWaiting => Time.ExactNow < end;

    /// <summary>Begins a new wait, so that a loop needn't allocate one each time.</summary>
    public void Restart(float duration) => end = Time.ExactNow + duration;
}

/// <summary>Waits for seconds of real time, regardless of the time scale.</summary>
[ScriptType("Engine.WaitRealSeconds")]
[method: ScriptMember]
public sealed class WaitRealSeconds(float seconds) : WaitInstruction
{
    private readonly double end = Time.ExactRealNow + seconds;

    public override bool KeepWaiting => Time.ExactRealNow < end;
}

/// <summary>Waits until the frame has been drawn, so that a capture sees all of it.</summary>
[ScriptType("Engine.WaitForEndOfFrame", HasNew = true)]
public sealed class WaitForEndOfFrame : WaitInstruction
{
    public override bool KeepWaiting => false;

    internal override RoutinePhase Phase => RoutinePhase.EndOfFrame;
}

/// <summary>Waits for the next physics step.</summary>
[ScriptType("Engine.WaitForPhysicsStep", HasNew = true)]
public sealed class WaitForPhysicsStep : WaitInstruction
{
    public override bool KeepWaiting => false;

    internal override RoutinePhase Phase => RoutinePhase.PhysicsStep;
}
