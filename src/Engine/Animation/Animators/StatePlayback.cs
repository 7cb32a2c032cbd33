namespace Engine;

/// <summary>A state that a layer is playing or fading.</summary>
internal struct StatePlayback(AnimatorState state, double normalizedTime)
{
    private const float EmptyStateSeconds = 1f;

    public readonly AnimatorState State = state;
    public double NormalizedTime = state.Loop ? normalizedTime : Math.Clamp(normalizedTime, 0.0, 1.0);

    /// <summary>The normalized time before the last step.</summary>
    public double PreviousTime;

    /// <summary>The weight among the states that fade out; the target of a cross-fade takes its share from all of them.</summary>
    public float Weight = 1f;

    /// <summary>Whether the behaviours have been told that the state was entered.</summary>
    public bool IsEntered;

    /// <inheritdoc cref="AnimatorStateInfo.StartsOver"/>
    public bool StartsOver;

    /// <summary>Whether the state has been stepped, and so has reported the events at its start time.</summary>
    public bool HasStepped;

    /// <summary>Whether it has come to where it always leaves, and wasn't interrupted.</summary>
    public bool HasRunOut;

    public readonly WrapMode WrapMode => State.Loop ? WrapMode.Loop : WrapMode.ClampForever;

    /// <summary>Converts a normalized time to seconds of the clip, not yet wrapped.</summary>
    public readonly double ClipTime(AnimationClip clip, double normalizedTime) => (State.Speed < 0f ? 1.0 - normalizedTime : normalizedTime) * clip.Length;

    public void Step(float seconds, ControllerInstance owner)
    {
        PreviousTime = NormalizedTime;
        var step = seconds * Math.Abs(State.Speed) * SpeedMultiplier(owner) / (double)Length(owner);
        if (double.IsFinite(step))
            NormalizedTime += step;
        if (!State.Loop)
            NormalizedTime = Math.Clamp(NormalizedTime, 0.0, 1.0);
    }

    public readonly AnimatorStateInfo Describe(ControllerInstance owner) => new()
    {
        ShortNameHash = State.NameHash,
        NormalizedTime = (float)NormalizedTime,
        Length = Length(owner),
        Speed = State.Speed,
        SpeedMultiplier = SpeedMultiplier(owner),
        Loop = State.Loop,
        StartsOver = StartsOver,
    };

    private readonly float SpeedMultiplier(ControllerInstance owner) => State.SpeedParameterIndex < 0 ? 1f : (float)owner.Values[State.SpeedParameterIndex];

    /// <summary>A clip of a single pose lasts as long as an empty state.</summary>
    private readonly float Length(ControllerInstance owner) =>
        owner.Asset.ClipOf(State) is var clip && clip != null && clip.Length > 0f ? clip.Length : EmptyStateSeconds;
}
