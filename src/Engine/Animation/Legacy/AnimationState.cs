namespace Engine;

/// <summary>The playback of one clip of an <see cref="Animation"/>.</summary>
[ScriptType("Engine.AnimationState", OnDemand = true)]
public sealed class AnimationState
{
    private double time;
    private bool hasStepped;

    internal AnimationState(AnimationClip clip)
    {
        Clip = clip;
        WrapMode = clip.WrapMode;
    }

    [ScriptMember] public AnimationClip Clip { get; }

    [ScriptMember] public string Name => Clip.Name;

    /// <summary>Seconds at speed 1.</summary>
    [ScriptMember] public float Length => Clip.Length;

    [ScriptMember, Finite] public float Speed { get; set; } = 1f;

    [ScriptMember] public WrapMode WrapMode { get; set; }

    /// <summary>Seconds played; it goes on counting when the clip loops.</summary>
    [ScriptMember, Finite]
    public float Time
    {
        get => (float)time;
        set => time = float.IsFinite(value) ? value : 0.0;
    }

    [ScriptMember, Finite]
    public float NormalizedTime
    {
        get => Length > 0f ? Time / Length : 0f;
        set => Time = value * Length;
    }

    internal float ClipTime => Clip.Wrap(time, WrapMode);

    /// <summary>Whether a clip that plays once has run out, in the direction in which it plays.</summary>
    internal bool HasEnded => WrapMode is WrapMode.Default or WrapMode.Once && (Speed < 0f ? time <= 0.0 : time >= Length);

    /// <summary>A clip that plays backwards starts at its end, unless a time has been set.</summary>
    internal void Begin()
    {
        hasStepped = false;
        if (Speed < 0f && time == 0.0)
            time = Length;
    }

    internal void Step(float seconds, Queue<AnimationEvent> events)
    {
        var from = time;
        time += (double)seconds * Speed;
        foreach (var (_, passed) in Clip.FindPassed(from, time, WrapMode, !hasStepped))
            events.Enqueue(passed);
        hasStepped = true;
    }
}
