namespace Engine;

/// <summary>A folder of tracks, which can be muted together.</summary>
public sealed class GroupTrack : TimelineTrack
{
    private protected override TimelineClip[] AllClips => [];

    internal override TrackPlayer? CreatePlayer(TimelineDirector director) => null;
}
