namespace Engine;

/// <summary>A named row of a timeline. A director binds it to one scene object.</summary>
[Saved]
public abstract class TimelineTrack
{
    public string Name = "";

    /// <summary>Leaves the track and its children out from the next time a director rebuilds its graph.</summary>
    public bool Muted;

    public TimelineTrack[] Children = [];

    private protected TimelineTrack()
    {
    }

    /// <summary>The time at which the last clip of this track or its children ends.</summary>
    internal double End
    {
        get
        {
            var end = 0.0;
            foreach (var clip in AllClips ?? [])
                end = Math.Max(end, clip?.End ?? 0.0);
            foreach (var child in Children ?? [])
                end = Math.Max(end, child?.End ?? 0.0);
            return end;
        }
    }

    private protected abstract TimelineClip[] AllClips { get; }

    /// <summary>Creates what plays this track for one director; null for tracks that drive nothing.</summary>
    internal abstract TrackPlayer? CreatePlayer(TimelineDirector director);

    internal static IEnumerable<TimelineTrack> Flatten(TimelineTrack[]? tracks, bool includeMuted) => (tracks ?? [])
        .Where(track => track is not null && (includeMuted || !track.Muted))
        .SelectMany(track => Flatten(track.Children, includeMuted).Prepend(track));
}
