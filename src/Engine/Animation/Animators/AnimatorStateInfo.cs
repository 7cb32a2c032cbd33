namespace Engine;

/// <summary>A snapshot of the playback of one state.</summary>
[ScriptType("Engine.AnimatorStateInfo")]
public readonly struct AnimatorStateInfo
{
    /// <summary>The <see cref="Animator.StringToHash"/> of the state's name; 0 if there is no state.</summary>
    [ScriptMember] public int ShortNameHash { get; init; }

    /// <summary>The integer part counts finished loops, the fraction is the progress. A state that doesn't loop stops at 1.</summary>
    [ScriptMember] public float NormalizedTime { get; init; }

    /// <summary>The length of the clip in seconds, at speed 1.</summary>
    [ScriptMember] public float Length { get; init; }

    [ScriptMember] public float Speed { get; init; }

    /// <summary>The value of the state's speed parameter; 1 if it has none.</summary>
    [ScriptMember] public float SpeedMultiplier { get; init; }

    [ScriptMember] public bool Loop { get; init; }

    /// <summary>
    /// Whether its animator has started anew in this state. What the state begins, such as an endless effect, may still be going on from before then.
    /// </summary>
    public bool StartsOver { get; init; }

    [ScriptMember] public bool IsName(string name) => ShortNameHash == Animator.StringToHash(name);
}
