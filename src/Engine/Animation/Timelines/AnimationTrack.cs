/*
 * Hands the poses of a track's clips to the bound object's animator as timeline samples keyed by
 * the track. Each Evaluate drops the samples of the one before, looks the animator up again and
 * adds a sample for each clip at that moment, so overlapping clips contribute together. Flush then
 * has the animator pose at once, and Stop withdraws the samples.
 */
namespace Engine;

/// <summary>Plays clips on the <see cref="Animator"/> of the bound object, blended over what its controller plays.</summary>
public sealed class AnimationTrack : TimelineTrack
{
    public AnimationTrackClip[] Clips = [];

    private protected override TimelineClip[] AllClips => Clips;

    internal override TrackPlayer CreatePlayer(TimelineDirector director) => new Player(this, director);

    private sealed class Player(AnimationTrack track, TimelineDirector director) : TrackPlayer
    {
        private Animator? animator;
        private bool hasWarned;

        public override void Evaluate(in TimelineMoment moment)
        {
            // Must precede the lookup, while the field still holds the previous animator; after a
            // rebinding, its samples would otherwise stay there.
            Stop();
            animator = FindAnimator();
            if (animator == null)
                return;
            foreach (var placed in track.Clips ?? [])
            {
                if (placed is null || placed.Clip == null || !placed.Contains(moment))
                    continue;
                // With Start 2, Offset 0.5 and Speed 2, moment 3 gives 0.5 + 1 × 2 = 2.5 seconds,
                // before wrapping.
                var time = placed.Clip.Wrap(placed.Offset + (moment.Time - placed.Start) * placed.Speed, placed.Loop ? WrapMode.Loop : WrapMode.ClampForever);
                animator.AddTimelineSample(new TimelineSample(track, placed.Clip, time, placed.WeightAt(moment.Time)));
            }
        }

        public override void Flush()
        {
            if (animator != null && animator.IsActiveAndEnabled)
                animator.PoseNow();
        }

        public override void Stop() => animator.OrNull()?.RemoveTimelineSamples(track);

        private Animator? FindAnimator()
        {
            var target = director.GetBinding(track);
            if (target == null)
                return null;
            var found = target.GetComponent<Animator>();
            if (found == null && !hasWarned)
            {
                hasWarned = true;
                Log.Warning($"The track '{track.Name}' is bound to '{target.Name}', which has no animator.", director);
            }

            return found;
        }
    }
}
