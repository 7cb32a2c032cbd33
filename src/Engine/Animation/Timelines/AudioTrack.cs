/*
 * Keeps one audio source in step with the timeline. Each Evaluate picks the clip of the moment,
 * starts over when that clip changes or the time has jumped, then sets volume and pitch and
 * corrects drift. The chosen clip is remembered even if Begin starts no sound, so Begin isn't
 * repeated in every evaluation. Stop also destroys the source that the player added itself, but
 * not a bound one.
 */
namespace Engine;

/// <summary>Plays one sound at a time through the <see cref="AudioSource"/> of the bound object, or without a position if there is none.</summary>
public sealed class AudioTrack : TimelineTrack
{
    public AudioTrackClip[] Clips = [];

    private protected override TimelineClip[] AllClips => Clips;

    internal override TrackPlayer CreatePlayer(TimelineDirector director) => new Player(this, director);

    private sealed class Player(AudioTrack track, TimelineDirector director) : TrackPlayer
    {
        private const double MaxDriftSeconds = 0.15;

        private AudioTrackClip? playing;
        private AudioSource? source;
        private AudioSource? ownSource;

        public override void Evaluate(in TimelineMoment moment)
        {
            // Without forward movement there is no current clip, so a paused or reversed timeline
            // is silent.
            var current = moment.Speed > 0f ? ClipAt(moment) : null;
            if (current != playing || moment.HasJumped)
            {
                // Comes before Begin, which may replace the source and would leave the old one
                // sounding.
                Silence();
                if (current is not null)
                    Begin(current, moment.Time);
            }

            if (playing is null || source == null)
                return;
            source.Volume = playing.Volume * playing.WeightAt(moment.Time);
            source.Pitch = moment.Speed;
            // A frame that took long has moved the timeline by less than the sound.
            var position = PositionAt(moment.Time);
            // The remainder measures the shorter way round a loop: in a 10 second sound, 9.95
            // against 0.05 differs by −0.1 rather than 9.9, so it isn't moved.
            if (source.IsPlaying && Math.Abs(Math.IEEERemainder(source.PlaybackPosition - position, source.Clip!.Length)) > MaxDriftSeconds)
                source.PlaybackPosition = position;
        }

        public override void Stop()
        {
            Silence();
            EngineObject.Destroy(ownSource);
            ownSource = null;
        }

        private AudioTrackClip? ClipAt(in TimelineMoment moment)
        {
            AudioTrackClip? found = null;
            foreach (var placed in track.Clips ?? [])
            {
                // The search goes on after a match, so the last of overlapping clips wins.
                // Requiring a positive length keeps the modulo in PositionAt valid.
                if (placed is not null && placed.Clip != null && placed.Clip.Length > 0f && placed.Contains(moment))
                    found = placed;
            }

            return found;
        }

        private void Begin(AudioTrackClip placed, double time)
        {
            playing = placed;
            source = FindSource();
            // A 3 second sound with Offset 1, entered 2.5 seconds after Start, is at 3.5: it stays
            // silent, or continues at 0.5 if it loops.
            if (!source.IsActiveAndEnabled || (placed.Offset + time - placed.Start >= placed.Clip!.Length && !placed.Loop))
                return;
            source.Stop();
            source.Clip = placed.Clip;
            source.Loop = placed.Loop;
            source.PlaybackPosition = PositionAt(time);
            source.Play();
        }

        private float PositionAt(double time) => (float)((playing!.Offset + time - playing.Start) % playing.Clip!.Length);

        private AudioSource FindSource()
        {
            var target = director.GetBinding(track);
            var bound = target != null ? target.GetComponent<AudioSource>() : null;
            if (bound != null)
                return bound;
            return ownSource != null ? ownSource : ownSource = director.GameObject.AddComponent<AudioSource>();
        }

        private void Silence()
        {
            if (playing is not null && source != null)
                source.Stop();
            playing = null;
        }
    }
}
