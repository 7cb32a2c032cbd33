namespace Engine;

/// <summary>A named moment of a clip, such as a footstep, which is reported when playback passes it.</summary>
[Saved, ScriptType("Engine.AnimationEvent")]
public sealed class AnimationEvent
{
    /// <summary>Seconds into the clip.</summary>
    [ScriptMember] public float Time;
    [ScriptMember] public string Name = "";
    [ScriptMember] public string Parameter = "";
}
