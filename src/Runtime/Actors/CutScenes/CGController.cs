using System.Diagnostics.CodeAnalysis;

/// <summary>Plays a cut-scene: its timeline, timed operations and videos, with live actors in place of stand-ins. It reports the end once.</summary>
[ScriptType]
public sealed partial class CGController : Behaviour
{
    /// <summary>Buttons that scripts bind with <see cref="SetOperaBtnCallback"/>.</summary>
    public List<Button?>? operaBtns = [];

    /// <summary>Starts the camera fade so that the screen is black when the timeline ends.</summary>
    [ScriptMember] public bool needFadeOut;

    private Action? endCallback;
    private bool lasIsPlaying;

    /// <summary>Whether this playback has used up <see cref="needFadeOut"/>.</summary>
    private bool hasFadedOut;

    /// <summary>The skip button.</summary>
    [Saved("skinBtn"), ScriptMember] public Button? SkinBtn { get; private set; }

    /// <summary>Found on first use, so that scripts can set a cut-scene up before they activate it.</summary>
    private TimelineDirector? Director
    {
        get
        {
            if (field != null)
                return field;
            field = GetComponentInChildren<TimelineDirector>(includeInactive: true);
            field.OrNull()?.Ending += RunLastOperations;
            return field;
        }
    }

    private bool IsPlaying => Director is { State: DirectorState.Playing };

    [ScriptMember]
    public void Play()
    {
        if (Director == null)
            return;
        if (Director.State == DirectorState.Stopped)
            Array.Clear(frameOperaActiveList);
        ShowIdleStandIns();
        Director.RebuildGraph();
        Director.Play();
        lasIsPlaying = IsPlaying;
        foreach (var actor in GetComponentsInChildren<ActorRender>(includeInactive: true))
            actor.SetIsHdTexture(true);
    }

    /// <summary>Ends the cut-scene without calling the end callback.</summary>
    [ScriptMember]
    public void Stop()
    {
        if (Director == null)
            return;
        endCallback = null;
        Abort();
    }

    [ScriptMember]
    public void Skip()
    {
        if (IsPlaying)
            Abort();
    }

    /// <summary>
    /// The callback runs once: at the natural end, on a skip or when a video fails. Hiding the cut-scene stops it, and the callback then runs
    /// when it is shown again.
    /// </summary>
    [ScriptMember] public void SetPlayEndCallback(Action? end_callback) => endCallback = end_callback;

    /// <summary>Adds a click listener, which is given the button's index.</summary>
    [ScriptMember]
    public void SetOperaBtnCallback(int btn_index, Action<int>? callback)
    {
        if (callback is not null && operaBtns?.ElementAtOrDefault(btn_index) is { IsDestroyed: false } button)
            button.Click.Add(() => callback(btn_index));
    }

    /// <summary>Mutes all tracks of a name, from the next <see cref="Play"/> on. The flag is the timeline asset's, so all its users share it.</summary>
    [ScriptMember]
    public void SetTrackMute([AllowNull] string track_name, bool is_mute)
    {
        if (Director == null || Director.Timeline == null)
            return;
        foreach (var track in Director.Timeline.AllTracks.Where(track => track.Name == track_name))
            track.Muted = is_mute;
    }

    [ScriptMember]
    public void SetTimeLineSpeed(float value)
    {
        Log.Info(value.ToString(System.Globalization.CultureInfo.InvariantCulture), this);
        Director.OrNull()?.Speed = value;
    }

    [ScriptMember] public TimelineDirector? GetTimelineDirector() => Director;

    protected override void OnCreate()
    {
        SkinBtn.OrNull()?.Click.Add(Skip);
        PrepareOperations();
        ResetCGVideoState();
    }

    protected override void OnFrame()
    {
        if (roles.Exists(static role => role.HasLeft))
            ReleaseActors(showsActors: false, static role => role.HasLeft);
        var wasPlaying = lasIsPlaying;
        lasIsPlaying = IsPlaying;
        if (wasPlaying && !lasIsPlaying)
            End();
        if (IsDestroyed || Director == null || !IsPlaying)
            return;
        var fade = CameraFadeInAndOut.Instance;
        if (needFadeOut && fade != null && Director.Duration - Director.Time <= fade.time)
        {
            needFadeOut = false;
            hasFadedOut = true;
            fade.TriggerFade();
        }
        RunOperations(Director);
    }

    protected override void OnDisable()
    {
        // One that starts over when it is shown again goes on with its actors.
        if (lasIsPlaying && !GameObject.ActiveInHierarchy && Director is not { PlayOnEnable: true })
            Clear(showsActors: false);
    }

    protected override void OnFreed()
    {
        lasIsPlaying = false;
        frameOperaAction = null;
        clickEffects.ForEach(static effect => effect.OrNull()?.SetActive(false));
        clickEffects.Clear();
        Clear(showsActors: false);
        ShowIdleStandIns();
    }

    private void Abort()
    {
        lasIsPlaying = false;
        Director.OrNull()?.Stop();
        End();
    }

    /// <param name="showsActors">False unless the cut-scene has ended: scripts may have hidden the actors before they hide or destroy it.</param>
    private void Clear(bool showsActors)
    {
        needFadeOut |= hasFadedOut;
        hasFadedOut = false;
        ReleaseActors(showsActors, static _ => true);
        ResetCGVideoState();
        StopListeningToVideos();
    }

    private void End()
    {
        Clear(showsActors: true);
        var callback = endCallback;
        endCallback = null;
        callback.Raise();
    }
}
