namespace Engine;

/// <summary>Plays one sound at a time, from where its object is.</summary>
[ScriptType("Engine.AudioSource")]
public sealed class AudioSource : Behaviour
{
    /// <summary>Even a sound right beside one ear reaches the other.</summary>
    private const float MaxPan = 0.85f;

    private AudioClip? clip;
    private Voice? voice;

    /// <summary>A voice that has gone on to the clip that comes next. It ends unless that is played in the next frame.</summary>
    private Voice? passedOn;

    /// <summary>The last gains from distance and direction.</summary>
    private (float Left, float Right) heard = (1f, 1f);

    private float position;
    private bool hasSeeked;

    /// <summary>Another clip ends the one that plays.</summary>
    [Saved, ScriptMember]
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (ReferenceEquals(clip, value))
                return;
            Stop();
            clip = value;
        }
    }

    [Saved, ScriptMember]
    public AudioMixerGroup? MixerGroup { get; set; }

    [Saved, ScriptMember]
    public float Volume { get; set; } = 1f;

    /// <summary>Playback speed and pitch; 1 is as recorded.</summary>
    [Saved, ScriptMember]
    public float Pitch { get; set; } = 1f;

    [Saved, ScriptMember]
    public bool Loop { get; set; }

    /// <summary>From 0, the same volume everywhere, to 1, heard from where the object is.</summary>
    [Saved, ScriptMember]
    public float SpatialBlend { get; set; }

    /// <summary>Metres up to which a spatial sound keeps its full volume.</summary>
    [Saved, ScriptMember]
    public float NearDistance { get; set; } = 2f;

    /// <summary>Metres beyond which a spatial sound is silent.</summary>
    [Saved, ScriptMember]
    public float FarDistance { get; set; } = 80f;

    /// <summary>True from the call that plays on, also during its delay, until the end of the frame in which the sound ends.</summary>
    [ScriptMember]
    public bool IsPlaying => voice is not null;

    /// <summary>Seconds into the clip, 0 after its end. Set it after the clip; playing begins or goes on there.</summary>
    [ScriptMember]
    public float PlaybackPosition
    {
        get => position;
        set
        {
            position = Math.Clamp(value, 0f, clip != null ? clip.Length : 0f);
            hasSeeked = true;
        }
    }

    [ScriptMember]
    public void Play() => PlayDelayed(0f);

    /// <summary>Plays after seconds of real time.</summary>
    [ScriptMember]
    public void PlayDelayed(float delay)
    {
        if (!hasSeeked)
            position = 0f;
        if (clip == null || clip.FrameCount == 0)
            return;
        if (!IsActiveAndEnabled)
        {
            Log.Warning($"The sound {clip.Name} can't play on an inactive object or a disabled source.", this);
            return;
        }
        if (passedOn is { } next && ReferenceEquals(next.Clip, clip) && position == 0f && delay <= 0f)
        {
            voice = next;
            next.HasPassedOn = hasSeeked = false;
            return;
        }
        voice = new Voice(clip) { Source = this, Delay = (long)(MathF.Max(delay, 0f) * AudioClip.SampleRate) };
        hasSeeked = true;
        Audio.Mixer.Add(voice);
    }

    /// <summary>
    /// Lets another clip begin with the very sample at which the one that plays ends. It still has to be set and played in the frame
    /// after the end, or falls silent.
    /// </summary>
    /// <param name="next">Begins with its first frame.</param>
    /// <param name="gain">Its volume, where the volume of the clip before it is 1.</param>
    /// <param name="pitch">The same for the pitch.</param>
    public void PlayNext(AudioClip? next, float gain, float pitch)
    {
        if (voice is not null && next != null && next.FrameCount > 0)
            voice.Next = new NextClip(next, Sanitize(gain), Sanitize(pitch));
    }

    [ScriptMember]
    public void Stop()
    {
        voice = null;
        position = 0f;
        hasSeeked = false;
    }

    protected override void OnDisable()
    {
        Stop();
        heard = (1f, 1f);
    }

    /// <summary>Copies the current settings to a voice of this source and reads back its playback position.</summary>
    internal void UpdateVoice(Voice playing, AudioListener? listener)
    {
        if (ReferenceEquals(voice, playing) && playing.HasPassedOn)
        {
            Stop();
            passedOn = playing;
            return;
        }
        if (ReferenceEquals(passedOn, playing))
            passedOn = null;
        if (clip == null || (playing.HasEnded && ReferenceEquals(voice, playing)))
            Stop();
        if (!ReferenceEquals(voice, playing))
        {
            playing.Stop();
            return;
        }
        if (hasSeeked)
            playing.Position = position * AudioClip.SampleRate;
        else
            position = Follow((float)(playing.Position / AudioClip.SampleRate), (float)playing.Step);
        hasSeeked = false;
        playing.Loops = Loop;
        playing.Step = Sanitize(Pitch);
        var (left, right) = Spatialize(listener);
        var volume = Volume * (MixerGroup != null ? MixerGroup.Gain : 1f);
        playing.Left = Sanitize(left * volume);
        playing.Right = Sanitize(right * volume);
        playing.IsConfigured = true;
    }

    /// <summary>Advances evenly with the frames, as the mix runs ahead by a block at a time.</summary>
    private float Follow(float mixed, float step) =>
        Math.Clamp(position + Time.UnscaledDeltaTime * step, mixed - AudioDevice.BlockSeconds * step, mixed);

    /// <summary>Keeps a negative, infinite or NaN factor out of the mix, where it would spoil every sound.</summary>
    private static float Sanitize(float factor) => factor > 0f ? MathF.Min(factor, 100f) : 0f;

    /// <summary>The left and right gains from distance attenuation and equal-power panning.</summary>
    private (float Left, float Right) Spatialize(AudioListener? listener)
    {
        var blend = Maths.Clamp01(SpatialBlend);
        if (blend == 0f)
            return (1f, 1f);
        // A map that is still loading has no listener yet.
        if (listener == null)
            return heard;
        var offset = listener.ToLocal(Transform.Position);
        var distance = offset.Length();
        var near = MathF.Max(NearDistance, 0.01f);
        var loudness = distance <= near ? 1f : near / distance * (1f - Maths.InverseLerp(near, MathF.Max(FarDistance, near), distance));
        // A sound that passes through the head changes sides gently.
        var pan = offset.X / MathF.Max(distance, near) * MaxPan;
        heard = (Maths.Lerp(1f, MathF.Sqrt(1f - pan) * loudness, blend), Maths.Lerp(1f, MathF.Sqrt(1f + pan) * loudness, blend));
        return heard;
    }
}
