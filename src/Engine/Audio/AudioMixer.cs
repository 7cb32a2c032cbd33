namespace Engine;

/// <summary>Sums all voices. The audio thread mixes; the main thread starts and updates voices.</summary>
internal sealed class AudioMixer
{
    /// <summary>The lock is held for a block at a time, well below a millisecond of work.</summary>
    public const int BlockFrames = 256;

    private readonly Lock voicesLock = new();
    private readonly List<Voice> voices = [];

    public void Add(Voice voice)
    {
        lock (voicesLock)
            voices.Add(voice);
    }

    /// <summary>Updates each voice from its source, and drops those that have ended.</summary>
    public void UpdateVoices(AudioListener? listener)
    {
        lock (voicesLock)
        {
            foreach (var voice in voices)
                voice.Source.UpdateVoice(voice, listener);
            voices.RemoveAll(static voice => voice.HasEnded);
        }
    }

    /// <summary>Fills the span with the next frames: interleaved stereo, each sample from -1 to 1.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        while (output.Length > 0)
        {
            var block = output[..Math.Min(output.Length, BlockFrames * 2)];
            output = output[block.Length..];
            lock (voicesLock)
            {
                foreach (var voice in voices)
                    voice.Mix(block, block.Length / 2);
            }
            foreach (ref var sample in block)
                sample = Math.Clamp(sample, -1f, 1f);
        }
    }

    /// <summary>Lets the next frames pass unheard.</summary>
    public void Skip(int frames)
    {
        lock (voicesLock)
        {
            foreach (var voice in voices)
                voice.Mix([], frames);
        }
    }
}
