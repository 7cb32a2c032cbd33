namespace Engine;

/// <summary>Sums all voices. The audio thread mixes; the main thread starts and updates voices.</summary>
internal sealed class AudioMixer
{
    /// <summary>The lock is held for a block at a time, well below a millisecond of work.</summary>
    public const int BlockFrames = 256;

    private readonly Lock voicesLock = new();
    private readonly List<Voice> voices = [];

    /// <summary>The limiter's gain: below 1 while the mix is too loud, and shortly after.</summary>
    private float gain = 1f;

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
            voices.RemoveAll(static voice => voice.HasEnded && !voice.HasPassedOn);
            StartTogether();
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
            Limit(block);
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

    /// <summary>Sounds that go on from some position in the same frame, such as the layers of a song after a pause, wait for one another.</summary>
    private void StartTogether()
    {
        if (!voices.Exists(static voice => voice.HasMoved))
            return;
        var all = Task.WhenAll(voices.Where(static voice => voice.HasMoved).Select(static voice => voice.Decoding));
        foreach (var voice in voices)
        {
            if (voice.HasMoved)
                voice.StartAfter(all);
        }
    }

    /// <summary>
    /// Turns a mix that is too loud down, within a millisecond, and up again within a tenth of a second, before the ear notices that the
    /// music did so, too. Any other mix stays as it is.
    /// </summary>
    private void Limit(Span<float> block)
    {
        const int attackSamples = 96;
        const float releasePerBlock = 0.04f;
        var peak = 1f;
        foreach (var sample in block)
        {
            if (MathF.Abs(sample) > peak)
                peak = MathF.Abs(sample);
        }
        var target = MathF.Min(1f / peak, gain + releasePerBlock);
        if (gain == 1f && target == 1f)
            return;
        var step = (target - gain) / (target < gain ? attackSamples : block.Length);
        for (var i = 0; i < block.Length; i++)
        {
            gain = step < 0f ? MathF.Max(gain + step, target) : MathF.Min(gain + step, target);
            block[i] = Math.Clamp(block[i] * gain, -1f, 1f);
        }
        gain = target;
    }
}
