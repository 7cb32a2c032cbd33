namespace Engine;

/// <summary>A sound, resampled to the mixer's sample rate. A long one is decoded while it plays.</summary>
[ScriptType("Engine.AudioClip")]
public sealed class AudioClip : EngineObject
{
    /// <summary>Frames a second of every clip and of the mix; a frame is one sample for each channel.</summary>
    public const int SampleRate = 48_000;

    /// <param name="name">The clip's name.</param>
    /// <param name="channels">1, or 2 for interleaved stereo.</param>
    /// <param name="samples">Taken over, not copied.</param>
    public AudioClip(string name, int channels, short[] samples)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(channels, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(channels, 2);
        Name = name;
        Channels = channels;
        Samples = samples;
        FrameCount = samples.Length / channels;
    }

    private AudioClip(string name, Song song)
        : this(name, song.Channels, song.Beginning)
    {
        Song = song;
        FrameCount = song.FrameCount;
    }

    [ScriptMember]
    public int Channels { get; }

    /// <summary>Seconds.</summary>
    [ScriptMember]
    public float Length => (float)FrameCount / SampleRate;

    /// <summary>All samples, or the first section of a song.</summary>
    internal short[] Samples { get; }

    /// <summary>Decodes the other sections of a long sound; null for others.</summary>
    internal Song? Song { get; }

    internal int FrameCount { get; }

    /// <summary>Decodes an Ogg Vorbis or WAV file, on any thread. A corrupt one returns null and logs an error.</summary>
    public static AudioClip? Decode(string name, ReadOnlySpan<byte> file)
    {
        try
        {
            return Read(name, file);
        }
        catch (Exception e)
        {
            Log.Error($"The sound {name} can't be decoded: {e.Message}");
            return null;
        }
    }

    /// <summary>Like <see cref="Decode"/>, but a broken file throws whatever its decoder throws.</summary>
    internal static AudioClip Read(string name, ReadOnlySpan<byte> file)
    {
        if (Song.Open(file.ToArray()) is { } song)
            return new AudioClip(name, song);
        var samples = SoundFile.Decode(file, out var channels);
        return new AudioClip(name, channels, samples);
    }
}
