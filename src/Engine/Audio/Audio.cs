namespace Engine;

/// <summary>Everything that sounds. Without a sound device it runs silently, by the game's clock.</summary>
public static class Audio
{
    private static readonly float[] Unheard = new float[AudioMixer.BlockFrames * 2];

    private static AudioDevice? device;
    private static long unheardFrames;

    internal static AudioMixer Mixer { get; } = new();

    /// <summary>Plays on the computer's default device from now on; if there is none, that is a line in the log.</summary>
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

    /// <summary>The frame's one meeting of sources and mixer, after everything has moved: sounds start, follow and end here.</summary>
    internal static void Update()
    {
        MixUnheard();
        Mixer.Steer(AudioListener.Current);
    }

    /// <summary>Lets sounds go on while nothing else asks for them.</summary>
    private static void MixUnheard()
    {
        // After a stop of more than a second they go on where they were.
        var now = (long)(Time.ExactRealNow * AudioClip.SampleRate);
        var due = Math.Clamp(now - unheardFrames, 0, AudioClip.SampleRate);
        unheardFrames = now;
        if (device is not null)
            return;
        for (; due > 0; due -= AudioMixer.BlockFrames)
            Mixer.Mix(Unheard.AsSpan(0, (int)Math.Min(due, AudioMixer.BlockFrames) * 2));
    }
}
