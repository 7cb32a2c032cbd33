namespace Engine;

/// <summary>A playing instance of a clip. All of its state is guarded by the mixer's lock.</summary>
internal sealed class Voice(AudioClip clip)
{
    private readonly VoiceSamples section = new(clip);
    private float left;
    private float right;
    private bool hasBegun;

    public required AudioSource Source { get; init; }

    /// <summary>A voice is silent until its source has set its gains.</summary>
    public bool IsConfigured { get; set; }

    public bool Loops { get; set; }

    /// <summary>Frames of the clip for each one of the mix.</summary>
    public double Step { get; set; } = 1.0;

    /// <summary>The target gain of the channel; it is ramped over one block, so that changes don't click.</summary>
    public float Left { get; set; }

    /// <inheritdoc cref="Left"/>
    public float Right { get; set; }

    /// <summary>Frames of silence before the clip begins.</summary>
    public long Delay { get; set; }

    /// <summary>The frame of the clip that comes next.</summary>
    public double Position { get; set; }

    /// <summary>Fades out within a block and ends.</summary>
    public bool IsFadingOut { get; set; }

    public bool HasEnded { get; private set; }

    /// <summary>Adds the next frames to a block of interleaved stereo samples.</summary>
    /// <param name="block">Empty if nobody hears them.</param>
    /// <param name="frames">Their number.</param>
    public void Mix(Span<float> block, int frames)
    {
        if (!IsConfigured || HasEnded)
            return;
        if (IsFadingOut)
        {
            Left = Right = 0f;
            HasEnded = true;
        }
        if (Delay >= frames)
        {
            Delay -= frames;
            return;
        }
        if (!hasBegun)
        {
            hasBegun = true;
            (left, right) = (Left, Right);
        }
        var first = (int)Delay;
        Delay = 0;
        var leftRamp = (Left - left) / frames;
        var rightRamp = (Right - right) / frames;
        if (block.IsEmpty || (left == 0f && right == 0f && leftRamp == 0f && rightRamp == 0f))
            Skip(frames - first);
        else if (clip.Channels == 1)
            AddMono(block[(first * 2)..], leftRamp, rightRamp);
        else
            AddStereo(block[(first * 2)..], leftRamp, rightRamp);
        (left, right) = (Left, Right);
    }

    private void Skip(int frames)
    {
        Position += frames * Step;
        WrapOrEnd();
    }

    private void AddMono(Span<float> block, float leftRamp, float rightRamp)
    {
        // Mono is spread over both channels with equal power (-3 dB each).
        const float scale = 0.70710677f / short.MaxValue;
        for (var i = 0; i + 1 < block.Length && CanRead(); i += 2)
        {
            var samples = section.Samples;
            var (at, next, fraction) = Locate(samples.Length);
            var value = (samples[at] + (samples[next] - samples[at]) * fraction) * scale;
            block[i] += value * left;
            block[i + 1] += value * right;
            left += leftRamp;
            right += rightRamp;
            Position += Step;
        }
        WrapOrEnd();
    }

    private void AddStereo(Span<float> block, float leftRamp, float rightRamp)
    {
        const float scale = 1f / short.MaxValue;
        for (var i = 0; i + 1 < block.Length && CanRead(); i += 2)
        {
            var samples = section.Samples;
            var (at, next, fraction) = Locate(samples.Length / 2);
            at *= 2;
            next *= 2;
            block[i] += (samples[at] + (samples[next] - samples[at]) * fraction) * scale * left;
            block[i + 1] += (samples[at + 1] + (samples[next + 1] - samples[at + 1]) * fraction) * scale * right;
            left += leftRamp;
            right += rightRamp;
            Position += Step;
        }
        WrapOrEnd();
    }

    /// <summary>The two frames between which the position lies, and where between them.</summary>
    private (int At, int Next, float Fraction) Locate(int frameCount)
    {
        var frame = (int)Position;
        var at = frame - section.Start;
        var next = at + 1 < frameCount ? at + 1 : Loops ? 0 : at;
        return (at, next, (float)(Position - frame));
    }

    /// <summary>Makes the samples at the position available. False at the end, or while they are still being decoded.</summary>
    private bool CanRead() =>
        (Position < section.End && Position >= section.Start) || (WrapOrEnd() && section.Reach((int)Position));

    /// <summary>Wraps the position of a looping sound; returns false at the end of any other.</summary>
    private bool WrapOrEnd()
    {
        if (Position < clip.FrameCount)
            return true;
        if (Loops)
        {
            Position %= clip.FrameCount;
            return true;
        }
        HasEnded = true;
        return false;
    }
}
