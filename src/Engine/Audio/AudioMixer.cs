namespace Engine;

/// <summary>Adds up all voices. The sound device's thread mixes; the main thread starts and steers voices.</summary>
internal sealed class AudioMixer
{
    /// <summary>The lock is held for a block at a time, well below a millisecond of work.</summary>
    public const int BlockFrames = 256;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];

    public void Add(Voice voice)
    {
        lock (gate)
            voices.Add(voice);
    }

    /// <summary>Lets all sources steer their voices, and drops those that have ended.</summary>
    public void Steer(AudioListener? listener)
    {
        lock (gate)
        {
            foreach (var voice in voices)
                voice.Source.Steer(voice, listener);
            voices.RemoveAll(static voice => voice.HasEnded);
        }
    }

    /// <summary>Fills the span with the next frames: left and right in turn, each from -1 to 1.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        while (output.Length > 0)
        {
            var block = output[..Math.Min(output.Length, BlockFrames * 2)];
            output = output[block.Length..];
            lock (gate)
            {
                foreach (var voice in voices)
                    voice.Mix(block);
            }
            foreach (ref var sample in block)
                sample = Math.Clamp(sample, -1f, 1f);
        }
    }
}
