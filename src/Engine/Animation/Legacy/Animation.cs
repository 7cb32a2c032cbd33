namespace Engine;

/// <summary>The legacy animation component: plays one clip at a time, without a controller. When it stops, the last pose stays.</summary>
[ScriptType("Engine.Animation", OnDemand = true)]
public sealed class Animation : AnimationPlayer
{
    private readonly List<AnimationState> states = [];

    [Saved("clips")]
    private AnimationClip?[]? clips = [];

    private AnimationState? playing;

    /// <summary>The default clip, which may be null.</summary>
    [Saved("clip"), ScriptMember]
    public AnimationClip? Clip { get; set; }

    /// <summary>Plays the default clip from its start whenever the component is enabled.</summary>
    [Saved("playAutomatically"), ScriptMember]
    public bool PlayAutomatically { get; set; } = true;

    [ScriptMember] public bool IsPlaying => playing is not null;

    /// <summary>One state for each clip, that of the default clip included.</summary>
    [ScriptMember] public AnimationState[] States => [.. SyncStates()];

    /// <summary>The state of the default clip; null without one.</summary>
    [ScriptMember] public AnimationState? DefaultState => Clip != null ? StateOf(Clip) : null;

    /// <summary>The state of the clip with this name, or null.</summary>
    [ScriptMember]
    public AnimationState? GetState(string name)
    {
        foreach (var state in SyncStates())
        {
            if (state.Name == name)
                return state;
        }

        return null;
    }

    [ScriptMember] public void AddClip(AnimationClip clip) => clips = [.. clips ?? [], clip];

    /// <summary>Plays the default clip; false if there is none.</summary>
    [ScriptMember] public bool Play() => Play(DefaultState);

    /// <summary>Plays a clip in place of the current one; one that is already playing goes on. False if there is no such clip.</summary>
    [ScriptMember]
    public bool Play(string name)
    {
        if (Play(GetState(name)))
            return true;
        Log.Warning($"There is no clip '{name}' to play.", this);
        return false;
    }

    /// <summary>Stops and rewinds.</summary>
    [ScriptMember]
    public void Stop()
    {
        playing?.Time = 0f;
        playing = null;
    }

    internal override void Advance(float seconds)
    {
        if (playing is null || playing.Clip == null)
        {
            Stop();
            return;
        }

        playing.Step(seconds, PendingEvents);
        if (playing.HasEnded)
        {
            PoseNow();
            Stop();
        }

        RaisePendingEvents();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (PlayAutomatically && playing is null)
            Play();
    }

    protected override void OnDisable()
    {
        Stop();
        base.OnDisable();
    }

    private protected override bool CollectSamples(AnimationRig target)
    {
        if (playing is null)
            return false;
        target.Add(playing.Clip, playing.ClipTime, 1f);
        return true;
    }

    private bool Play(AnimationState? state)
    {
        if (state is null || state == playing)
            return state is not null;
        Stop();
        playing = state;
        state.Begin();
        NeedsFirstPose = true;
        return true;
    }

    private List<AnimationState> SyncStates()
    {
        foreach (var clip in clips ?? [])
        {
            if (clip != null)
                StateOf(clip);
        }

        if (Clip != null)
            StateOf(Clip);
        return states;
    }

    private AnimationState StateOf(AnimationClip clip)
    {
        foreach (var state in states)
        {
            if (state.Clip == clip)
                return state;
        }

        states.Add(new AnimationState(clip));
        return states[^1];
    }
}
