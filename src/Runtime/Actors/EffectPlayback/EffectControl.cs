namespace Brennik;

/// <summary>
/// Plays all particle systems, animators and legacy animations below it as one effect. Counted from <see cref="Play"/>, it starts at
/// <see cref="delay"/>, stops at <see cref="Duration"/> unless it loops, and finishes at <see cref="Duration"/> + <see cref="Fadeout"/>, or
/// when it is stopped, if that is later.
/// </summary>
[ScriptType]
public sealed partial class EffectControl : Behaviour
{
    /// <summary>Seconds of effect time.</summary>
    public float delay;

    private PlayState state;

    /// <summary>Effect time: game time multiplied by the playback speed.</summary>
    private float timer;

    [OutlivesUse] private Action? returnToPool;

    /// <summary>Whether it is a prefab of its own, which scripts attach to other objects, and no part of one.</summary>
    private bool isRoot;

    /// <summary>Raised when the effect stops and begins to fade out; each handler runs once.</summary>
    [ScriptMember] public event Action? FadeoutEvent;

    /// <summary>Raised when the effect has faded out; each handler runs once. Spawners release the instance here.</summary>
    [ScriptMember] public event Action? FinishEvent;

    private enum PlayState { Stopping = 0, Pending = 1, Playing = 2, Pausing = 3, Fadeouting = 4 }

    [Saved("looping"), ScriptMember] public bool IsLooping { get; set; }

    /// <summary>Tells scripts not to scale the effect with its actor.</summary>
    [Saved("noScalable"), ScriptMember] public bool IsNoScalable { get; private set; }

    [Saved("duration"), ScriptMember] public float Duration { get; set; } = 5f;

    [Saved("fadeout"), ScriptMember] public float Fadeout { get; set; } = 1f;

    [ScriptMember] public bool IsPaused => state == PlayState.Pausing;

    [ScriptMember] public bool IsStopped => state == PlayState.Stopping;

    /// <summary>Rewinds the clock and drops all handlers; call it before replaying an effect.</summary>
    [ScriptMember]
    public void Reset()
    {
        state = PlayState.Stopping;
        timer = 0f;
        FadeoutEvent = FinishEvent = null;
    }

    [ScriptMember]
    public void Play()
    {
        if (state == PlayState.Playing)
            Stop();
        state = PlayState.Pending;
        // It may have been loaded too late for its actor. Scripts don't expect it to finish within this call.
        if (Transform.Parent is { GameObject.IsIdle: true })
            Scheduler.Delay(OnParentChanged, this);
    }

    /// <summary>Stops emitting and animating; living particles fade out.</summary>
    [ScriptMember]
    public void Stop()
    {
        if (state == PlayState.Stopping)
            return;
        state = PlayState.Fadeouting;
        StopParts();
        var handlers = FadeoutEvent;
        FadeoutEvent = null;
        handlers.Raise();
    }

    [ScriptMember]
    public void Pause()
    {
        if (state != PlayState.Playing)
            return;
        PauseParts();
        state = PlayState.Pausing;
    }

    [ScriptMember]
    public void Resume()
    {
        if (state != PlayState.Pausing)
            return;
        ResumeParts();
        state = PlayState.Playing;
    }

    /// <summary>Replaces all finish handlers.</summary>
    [ScriptMember]
    public void WaitFinsh(Action? callback)
    {
        if (IsLooping)
            Log.Error($"该特效已设置循环，Finsh不会回调。可能造成内存泄露 {Name}", this);
        FinishEvent = callback;
    }

    /// <summary>Replaces all fade-out handlers.</summary>
    [ScriptMember] public void WaitFadout(Action? callback) => FadeoutEvent = callback;

    /// <summary>Plays a pooled instance from its start and returns it to the pool when it has finished.</summary>
    internal void PlayAndRelease(float speed = 1f)
    {
        Reset();
        PlaybackSpeed = speed;
        FinishEvent += returnToPool ??= () => PooledInstances.Release(this);
        Play();
    }

    protected override void OnLateFrame()
    {
        if (state is PlayState.Pausing or PlayState.Stopping)
            return;
        timer += Time.DeltaTime * PlaybackSpeed;
        if (state == PlayState.Pending && timer >= delay)
        {
            RestartParts();
            state = PlayState.Playing;
        }
        if (state == PlayState.Playing && !IsLooping && timer >= Duration)
            Stop();
        if (state == PlayState.Fadeouting && timer >= Duration + Fadeout)
            Finish();
    }

    protected override void OnEnable()
    {
        if (state == PlayState.Playing)
            ContinueLoops();
    }

    protected override void OnCloned(Component original) => isRoot = Transform.Parent == null;

    protected override void OnFreed() => Reset();

    protected override void OnParentChanged()
    {
        // What it is attached to has gone back to its pool, and would show the rest of the effect in its next use.
        if (isRoot && FinishEvent is not null && state != PlayState.Stopping && Transform.Parent is { GameObject.IsIdle: true })
        {
            Stop();
            Finish();
        }
    }

    internal void Finish()
    {
        state = PlayState.Stopping;
        var use = new PooledReference<EffectControl>(this);
        if (FinishEvent is null)
            Log.Error($"没有设置WaitFinsh回调将会很容易导致内存泄露，请添加回调并主动删除。不然就不要添加EffecControl, {Name}", this);
        FinishEvent.Raise();

        // A handler may have played this effect again, or released it for its next use. Those handlers must stay.
        if (use.Target != null && (state == PlayState.Stopping || timer > 0f))
            FinishEvent = null;
    }
}
