namespace Brennik;

/// <summary>
/// An authored sound: clips that vary from play to play, and limits on how often it is heard. Its counts are
/// shared by all who use the asset. Times are seconds of real time.
/// </summary>
[ScriptType(HasNew = true)]
public sealed class AudioItem : DataAsset
{
    /// <summary>A clip that stood still, or nearly so, would never give back its source and its place in the limits.</summary>
    private const float MinPitch = 0.1f;

    /// <summary>The picks play one clip for each play, SequenceLoop all in turn until the sound is stopped, and ShuffleLoop nothing.</summary>
    [Saved] internal AudioPlayMode playMode;

    [Saved] internal AudioSubItem[] subItems = [];

    /// <summary>The default for clips without a mixer group.</summary>
    [Saved] internal AudioMixerGroup? outputAudioMixerGroup;

    [Saved] internal float volume = 1f;
    [Saved] internal float delay;
    [Saved] internal float spatialBlend;

    /// <summary>The shortest time between two plays.</summary>
    [Saved] internal float interval;

    /// <summary>Plays at the same time; 0 is no limit.</summary>
    [Saved] internal int maxCount;

    [Saved] internal AudioGroup? audioGroup;

    private AudioSubItem[] sequence = [];
    private int index;
    private float lastTime = float.NegativeInfinity;

    /// <summary>The plays that haven't finished.</summary>
    private readonly List<AudioController> playing = [];

    [ScriptMember] public float Delay => delay;

    /// <summary>Restarts the sequence and forgets earlier plays.</summary>
    [ScriptMember]
    public void Reset()
    {
        index = 0;
        lastTime = float.NegativeInfinity;
        playing.Clear();
    }

    /// <summary>Whether no clip is missing.</summary>
    [ScriptMember] public bool IsValid() => Array.TrueForAll(subItems, static clip => clip.audioClip != null);

    /// <summary>Prepares a play; the controller still waits for its <see cref="IAudioController.Play"/>.</summary>
    /// <returns>The dummy if the sound may not play now.</returns>
    [ScriptMember]
    public IAudioController Play(AudioSourcePool pool)
    {
        if (subItems.Length == 0 || Time.RealNow < lastTime + interval || (maxCount >= 1 && playing.Count >= maxCount))
            return AudioDummyController.Default;
        // Before another sound has to make room for this one.
        if (playMode is < AudioPlayMode.SequencePick or > AudioPlayMode.SequenceLoop)
            return AudioDummyController.Default;
        if (audioGroup != null && !audioGroup.CheckPlayableAndTryToEliminate())
            return AudioDummyController.Default;
        var controller = CreateController(pool);
        if (controller is null)
            return AudioDummyController.Default;
        playing.Add(controller);
        lastTime = Time.RealNow;
        audioGroup.OrNull()?.AddPlaying(controller);
        return controller;
    }

    public void ReducePlayingCount(AudioController controller)
    {
        playing.Remove(controller);
        audioGroup.OrNull()?.StopPlaying(controller);
    }

    /// <summary>One play of a clip: what the item says is applied, and nothing is left to chance.</summary>
    internal AudioSubItem Vary(AudioSubItem clip)
    {
        if (clip.outputAudioMixerGroup == null)
            clip.outputAudioMixerGroup = outputAudioMixerGroup;
        clip.volume = volume * (clip.volume + Spread(clip.randomVolume));
        clip.pitch = MathF.Max(clip.pitch + Spread(clip.randomPitch), MinPitch);
        clip.startAt += Spread(clip.randomStartAt);
        clip.delay += delay + Spread(clip.randomDelay);
        return clip;
    }

    /// <summary>Prepares a source for a varied clip.</summary>
    internal AudioItemPlayer SetupAudioSource(AudioSource source, in AudioSubItem clip)
    {
        source.Clip = clip.audioClip;
        source.MixerGroup = clip.outputAudioMixerGroup;
        source.Volume = clip.volume;
        source.Pitch = clip.pitch;
        source.PlaybackPosition = clip.startAt;
        source.SpatialBlend = spatialBlend;
        return new AudioItemPlayer(source, clip.delay, clip.fadeInTime, clip.fadeOutTime);
    }

    private static float Spread(float range) => RandomNumbers.Range(-1f, 1f) * range;

    private AudioController? CreateController(AudioSourcePool pool)
    {
        if (playMode == AudioPlayMode.SequenceLoop)
        {
            return subItems.Length == 1
                ? new AudioSingleController(pool, this, subItems[0], loop: true)
                : new AudioSequenceController(this, pool, pool.Allocate(Name), subItems);
        }
        var picked = playMode switch
        {
            AudioPlayMode.SequencePick => PickNext(subItems),
            AudioPlayMode.ShufflePick => PickShuffled(),
            _ => PickByWeight(),
        };
        return picked is { } clip ? new AudioSingleController(pool, this, clip, loop: false) : null;
    }

    private AudioSubItem PickNext(AudioSubItem[] clips)
    {
        if (index >= clips.Length)
            index = 0;
        return clips[index++];
    }

    private AudioSubItem PickShuffled()
    {
        if (sequence.Length != subItems.Length)
        {
            sequence = [.. subItems];
            index = sequence.Length;
        }
        if (index >= sequence.Length)
            sequence.Shuffle();
        return PickNext(sequence);
    }

    private AudioSubItem? PickByWeight()
    {
        var sum = subItems.Sum(static clip => clip.weight);
        if (Maths.IsNear(sum, 0f))
            return subItems[RandomNumbers.Range(0, subItems.Length)];
        var left = RandomNumbers.Range(0f, sum);
        foreach (var clip in subItems)
        {
            left -= clip.weight;
            if (left <= 0f)
                return clip;
        }
        return null;
    }
}
