namespace Engine;

/// <summary>One sound on its way through the mix. Everything here is guarded by the mixer's gate.</summary>
internal sealed class Voice
{
    private float left;
    private float right;
    private bool hasBegun;

    public required AudioSource Source { get; init; }

    public required AudioClip Clip { get; init; }

    /// <summary>A voice waits until its source has placed it.</summary>
    public bool IsPlaced { get; set; }

    public bool Loops { get; set; }

    /// <summary>Frames of the clip for each one of the mix.</summary>
    public double Step { get; set; } = 1.0;

    /// <summary>The volume that each ear should hear; reached within a block, so that changes don't click.</summary>
    public float Left { get; set; }

    /// <inheritdoc cref="Left"/>
    public float Right { get; set; }

    /// <summary>Frames of silence before the clip begins.</summary>
    public long Delay { get; set; }

    /// <summary>The frame of the clip that comes next.</summary>
    public double Position { get; set; }

    /// <summary>Fades out within a block and ends.</summary>
    public bool IsLeaving { get; set; }

    public bool HasEnded { get; private set; }

    /// <summary>Adds the next frames to a block of left and right samples in turn.</summary>
    public void Mix(Span<float> block)
    {
        if (!IsPlaced || HasEnded)
            return;
        var frames = block.Length / 2;
        if (IsLeaving)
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
        var leftRise = (Left - left) / frames;
        var rightRise = (Right - right) / frames;
        if (left == 0f && right == 0f && leftRise == 0f && rightRise == 0f)
            Skip(frames - first);
        else if (Clip.Channels == 1)
            AddMono(block[(first * 2)..], leftRise, rightRise);
        else
            AddStereo(block[(first * 2)..], leftRise, rightRise);
        (left, right) = (Left, Right);
    }

    private void Skip(int frames)
    {
        Position += frames * Step;
        FollowEnd();
    }

    private void AddMono(Span<float> block, float leftRise, float rightRise)
    {
        // A single channel goes to two ears: equal power, not equal volume.
        const float share = 0.70710677f / short.MaxValue;
        var samples = Clip.Samples;
        for (var i = 0; i + 1 < block.Length && FollowEnd(); i += 2)
        {
            var (at, next, between) = Locate(samples.Length);
            var value = (samples[at] + (samples[next] - samples[at]) * between) * share;
            block[i] += value * left;
            block[i + 1] += value * right;
            left += leftRise;
            right += rightRise;
            Position += Step;
        }
        FollowEnd();
    }

    private void AddStereo(Span<float> block, float leftRise, float rightRise)
    {
        const float share = 1f / short.MaxValue;
        var samples = Clip.Samples;
        for (var i = 0; i + 1 < block.Length && FollowEnd(); i += 2)
        {
            var (at, next, between) = Locate(samples.Length / 2);
            at *= 2;
            next *= 2;
            block[i] += (samples[at] + (samples[next] - samples[at]) * between) * share * left;
            block[i + 1] += (samples[at + 1] + (samples[next + 1] - samples[at + 1]) * between) * share * right;
            left += leftRise;
            right += rightRise;
            Position += Step;
        }
        FollowEnd();
    }

    /// <summary>The two frames between which the position lies, and where between them.</summary>
    private (int At, int Next, float Between) Locate(int frameCount)
    {
        var at = (int)Position;
        var next = at + 1 < frameCount ? at + 1 : Loops ? 0 : at;
        return (at, next, (float)(Position - at));
    }

    /// <summary>Begins anew behind the last frame if the sound loops; else false there.</summary>
    private bool FollowEnd()
    {
        if (Position < Clip.FrameCount)
            return true;
        if (Loops)
        {
            Position %= Clip.FrameCount;
            return true;
        }
        HasEnded = true;
        return false;
    }
}
