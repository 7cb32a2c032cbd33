namespace Engine;

/// <summary>Keeps the bound object active during its clips and inactive between them. It stays as it is when the timeline stops.</summary>
public sealed class ActivationTrack : TimelineTrack
{
    public TimelineClip[] Clips = [];

    private protected override TimelineClip[] AllClips => Clips;

    internal override TrackPlayer CreatePlayer(TimelineDirector director) => new Player(this, director);

    private sealed class Player(ActivationTrack track, TimelineDirector director) : TrackPlayer
    {
        public override void Evaluate(in TimelineMoment moment)
        {
            var isActive = false;
            foreach (var clip in track.Clips ?? [])
                isActive |= clip is not null && clip.Contains(moment);
            var target = director.GetBinding(track);
            target.OrNull()?.SetActive(isActive);
        }
    }
}
