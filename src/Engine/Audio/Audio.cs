namespace Engine;

/// <summary>Audio output. Without an audio device it mixes silently, by the game's clock.</summary>
public static class Audio
{
    private static AudioDevice? device;
    private static long discardedFrames;

    internal static AudioMixer Mixer { get; } = new();

    /// <summary>Plays on the computer's default device from now on; a missing device is logged.</summary>
    public static void Open()
    {
        if (device is not null)
            return;
        device = AudioDevice.Open(Mixer, out var problem);
        if (device is null)
            Log.Info($"There is no sound device ({problem}): the game runs silently.");
    }

    public static void Close()
    {
        device?.Dispose();
        device = null;
    }

    /// <summary>Synchronises the sources with the mixer once a frame, after all movement: voices start, update and end here.</summary>
    internal static void Update()
    {
        MixWithoutDevice();
        Mixer.UpdateVoices(AudioListener.Current);
    }

    /// <summary>Advances the voices when no audio device pulls samples.</summary>
    private static void MixWithoutDevice()
    {
        // After a stall they advance by one second at most.
        var now = (long)(Time.ExactRealNow * AudioClip.SampleRate);
        var due = Math.Clamp(now - discardedFrames, 0, AudioClip.SampleRate);
        discardedFrames = now;
        if (device is null)
            Mixer.Skip((int)due);
    }
}
