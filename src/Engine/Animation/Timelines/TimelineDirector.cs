using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Plays a timeline on the scene objects that its tracks are bound to.</summary>
[ScriptType("Engine.Playables.TimelineDirector")]
public sealed class TimelineDirector : Behaviour
{
    /// <summary>Bindings made at run time, which go before the stored ones.</summary>
    private readonly Dictionary<TimelineTrack, GameObject?> boundTargets = [];

    [Saved("bindings")]
    private List<TrackBinding>? storedBindings = [];

    /// <summary>The players of the tracks that weren't muted; null while no graph is built.</summary>
    private TrackPlayer[]? graph;
    private double time;
    private bool hasJumped;

    /// <summary>Raised when playback ends, by <see cref="Stop"/> or at the end of the timeline.</summary>
    [ScriptMember] public event Action<TimelineDirector>? Stopped;

    /// <summary>
    /// Raised when the timeline reaches its end, before it stops or starts over. A handler may hold it there by a speed of 0, or move it.
    /// </summary>
    public event Action<TimelineDirector>? Ending;

    /// <summary>Assigning another timeline stops the current one.</summary>
    [Saved("timeline")]
    public TimelineAsset? Timeline
    {
        get;
        set
        {
            if (!ReferenceEquals(field, value))
                Stop();
            field = value;
        }
    }

    [Saved("playOnEnable"), ScriptMember]
    public bool PlayOnEnable { get; set; }

    /// <summary>At the end the director stops, unless this is <see cref="WrapMode.Loop"/> or <see cref="WrapMode.ClampForever"/>.</summary>
    [Saved("wrapMode"), ScriptMember]
    public WrapMode WrapMode { get; set; }

    /// <summary>0 holds the current frame and still counts as playing. It returns to 1 when a graph is discarded.</summary>
    [ScriptMember]
    public float Speed { get; set => field = float.IsFinite(value) ? MathF.Max(value, 0f) : 0f; } = 1f;

    [ScriptMember] public DirectorState State { get; private set; }

    [ScriptMember] public double Duration => Timeline != null ? Timeline.Duration : 0.0;

    /// <summary>Seconds from the start of the timeline.</summary>
    [ScriptMember]
    public double Time
    {
        get => time;
        set
        {
            time = value > 0.0 ? Math.Min(value, Duration) : 0.0;
            hasJumped = true;
        }
    }

    public GameObject? GetBinding(TimelineTrack track)
    {
        if (boundTargets.TryGetValue(track, out var target))
            return target;
        foreach (ref readonly var binding in CollectionsMarshal.AsSpan(storedBindings))
        {
            if (binding.Track == track.Name)
                return binding.Target;
        }

        return null;
    }

    /// <summary>Takes effect in the next evaluation, also while playing.</summary>
    public void SetBinding(TimelineTrack track, GameObject? target) => boundTargets[track] = target;

    /// <summary>Plays from the current time, which is 0 after a stop.</summary>
    [ScriptMember]
    public void Play()
    {
        if (Timeline == null)
            return;
        graph ??= BuildGraph();
        hasJumped |= State != DirectorState.Playing;
        State = DirectorState.Playing;
    }

    /// <summary>Holds the current frame until <see cref="Play"/> is called.</summary>
    [ScriptMember]
    public void Pause()
    {
        if (State == DirectorState.Playing)
            State = DirectorState.Paused;
    }

    [ScriptMember]
    public void Stop()
    {
        var wasRunning = State != DirectorState.Stopped;
        State = DirectorState.Stopped;
        time = 0.0;
        DiscardGraph();
        if (wasRunning)
            Stopped.Raise(this);
    }

    /// <summary>Reads the tracks and their mute flags again. The time and the state stay.</summary>
    [ScriptMember]
    public void RebuildGraph()
    {
        DiscardGraph();
        graph = BuildGraph();
        hasJumped = true;
    }

    /// <summary>Applies the current time to the bound objects at once.</summary>
    [ScriptMember]
    public void Evaluate()
    {
        graph ??= BuildGraph();
        EvaluateTracks();
        foreach (var player in graph ?? [])
            player.Flush();
    }

    internal void Advance(float seconds)
    {
        if (State == DirectorState.Stopped)
            return;
        var duration = Duration;

        // After a start or a seek the first frame shows exactly the time that was asked for.
        if (State == DirectorState.Playing && !hasJumped)
            time += (double)seconds * Speed;
        var overrun = time - duration;
        time = Math.Min(time, duration);
        if (overrun >= 0.0 && ReachesEnd())
        {
            if (WrapMode != WrapMode.Loop)
            {
                Evaluate();
                Stop();
                return;
            }
            if (duration > 0.0)
                Time = overrun % duration;
        }
        EvaluateTracks();
    }

    protected override void OnCreate()
    {
        if (Timeline == null)
            return;
        foreach (var binding in storedBindings ?? [])
        {
            if (!Timeline.AllTracks.Any(track => track.Name == binding.Track))
                Log.Warning($"The timeline '{Timeline.Name}' has no track '{binding.Track}' to bind.", this);
        }
    }

    protected override void OnEnable()
    {
        AnimationPass.Add(this);
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisable()
    {
        AnimationPass.Remove(this);
        Stop();
    }

    /// <summary>Whether it now stops or starts over.</summary>
    private bool ReachesEnd()
    {
        if (State != DirectorState.Playing || Speed == 0f || WrapMode == WrapMode.ClampForever)
            return false;
        var end = time;
        Events.Raise(Ending, this);
        return State == DirectorState.Playing && Speed > 0f && time == end;
    }

    private TrackPlayer[] BuildGraph() => Timeline != null
        ? [.. TimelineTrack.Flatten(Timeline.Tracks, includeMuted: false).Select(track => track.CreatePlayer(this)).OfType<TrackPlayer>()]
        : [];

    private void DiscardGraph()
    {
        if (graph is not { } players)
            return;
        graph = null;
        Speed = 1f;
        foreach (var player in players)
            player.Stop();
    }

    private void EvaluateTracks()
    {
        var isAtEnd = time >= Duration;
        var speed = State == DirectorState.Playing && !isAtEnd ? Speed * Engine.Time.Scale : 0f;
        var moment = new TimelineMoment(time, speed, isAtEnd, hasJumped);
        hasJumped = false;

        // Activating an object runs its callbacks, which may stop or rebuild this director.
        var players = graph ?? [];
        for (var i = 0; i < players.Length && graph == players; i++)
            players[i].Evaluate(moment);
    }
}
