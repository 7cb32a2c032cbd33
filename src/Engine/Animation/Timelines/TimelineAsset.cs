namespace Engine;

/// <summary>A cut-scene: tracks of clips that a <see cref="TimelineDirector"/> plays on the objects bound to them.</summary>
public sealed class TimelineAsset : DataAsset
{
    public TimelineTrack[] Tracks = [];

    /// <summary>The length in seconds; 0 makes it the end of the last clip.</summary>
    public double FixedDuration;

    public double Duration
    {
        get
        {
            var end = 0.0;
            foreach (var track in Tracks ?? [])
                end = Math.Max(end, track?.End ?? 0.0);
            return FixedDuration > 0.0 ? FixedDuration : end;
        }
    }

    /// <summary>The tracks that drive something, which is all but the groups, depth first.</summary>
    public IEnumerable<TimelineTrack> Outputs => AllTracks.Where(static track => track is not GroupTrack);

    /// <summary>All tracks, groups included, depth first.</summary>
    public IEnumerable<TimelineTrack> AllTracks => TimelineTrack.Flatten(Tracks, includeMuted: true);
}
