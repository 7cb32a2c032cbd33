namespace Engine;

/// <summary>A playing instance of a clip. All of its state is guarded by the mixer's lock.</summary>
internal sealed class Voice(AudioClip clip)
{
    private VoiceSamples section = new(clip);
    private double position;
    private double? jump;

    /// <summary>What it waits for before it goes on from a new position.</summary>
    private Task start = Task.CompletedTask;

    private float left;
    private float right;
    private bool hasBegun;
    private bool isFadingOut;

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

    /// <summary>The frame of the clip that comes next. A voice that is heard fades out before it jumps there.</summary>
    public double Position
    {
        get => jump ?? position;
        set
        {
            if (hasBegun)
                jump = value;
            else
                position = value;
            start = Task.CompletedTask;
            HasMoved = value > 0.0;
            section.Prepare((int)value);
        }
    }

    /// <summary>Whether it was set to a position inside the clip, and still has to be told what to wait for.</summary>
    public bool HasMoved { get; private set; }

    /// <inheritdoc cref="VoiceSamples.Decoding"/>
    public Task Decoding => section.Decoding;

    /// <summary>Begins with the very frame at which the clip ends, in the same voice.</summary>
    public NextClip? Next { get; set; }

    /// <summary>Whether the next clip has begun, and its source hasn't taken notice yet.</summary>
    public bool HasPassedOn { get; set; }

    public AudioClip Clip { get; private set; } = clip;

    public bool HasEnded { get; private set; }

    public void StartAfter(Task start) => (this.start, HasMoved) = (start, false);

    /// <summary>Fades out within a block and ends.</summary>
    public void Stop()
    {
        Next = null;
        HasPassedOn = false;
        isFadingOut = true;
        HasEnded |= !hasBegun;
    }

    /// <summary>Adds the next frames to a block of interleaved stereo samples.</summary>
    /// <param name="block">Empty if nobody hears them.</param>
    /// <param name="frames">Their number.</param>
    public void Mix(Span<float> block, int frames)
    {
        if (!IsConfigured || HasEnded)
            return;
        if (Delay >= frames)
        {
            Delay -= frames;
            return;
        }
        if (block.IsEmpty)
            Jump();
        else if (jump is null && !isFadingOut && !start.IsCompleted)
            return;
        if (!hasBegun)
        {
            hasBegun = true;
            Begin();
        }
        var first = (int)Delay;
        Delay = 0;
        var isLeaving = isFadingOut || jump is not null;
        var leftRamp = ((isLeaving ? 0f : Left) - left) / (frames - first);
        var rightRamp = ((isLeaving ? 0f : Right) - right) / (frames - first);
        var isMissing = false;
        if (block.IsEmpty || (left == 0f && right == 0f && leftRamp == 0f && rightRamp == 0f))
            Skip(frames - first);
        else
            isMissing = !Add(block[(first * 2)..], leftRamp, rightRamp);
        (left, right) = isLeaving || isMissing ? (0f, 0f) : (Left, Right);
        HasEnded |= isFadingOut;
        Jump();
    }

    private void Jump()
    {
        if (jump is not { } target)
            return;
        position = target;
        jump = null;
        HasEnded = isFadingOut;
        Begin();
    }

    /// <summary>Only the beginning of a clip, or what follows a silence, begins at its full volume, since anything else would click.</summary>
    private void Begin() => (left, right) = position <= 0.0 || FollowsSilence() ? (Left, Right) : (0f, 0f);

    private bool FollowsSilence()
    {
        const int length = 96;
        const short quiet = 100;
        if (!CanRead())
            return false;
        var end = ((int)position - section.Start + 1) * Clip.Channels;
        return !section.Samples.AsSpan(0, end)[Math.Max(end - length, 0)..].ContainsAnyExceptInRange((short)-quiet, quiet);
    }

    private void Skip(int frames)
    {
        position += frames * Step;
        if (!WrapOrEnd() && Next is { } next)
            PassOn(next);
    }

    /// <returns>False if some of it isn't decoded yet, or the clip has ended.</returns>
    private bool Add(Span<float> block, float leftRamp, float rightRamp)
    {
        var rest = block[(Clip.Channels == 1 ? AddMono(block, leftRamp, rightRamp) : AddStereo(block, leftRamp, rightRamp))..];
        if (!rest.IsEmpty && position >= Clip.FrameCount && Next is { } next)
        {
            PassOn(next);
            return Add(rest, leftRamp * next.Gain, rightRamp * next.Gain);
        }
        // What isn't decoded in time passes unheard, so that sounds that began together stay together.
        Skip(rest.Length / 2);
        return rest.IsEmpty;
    }

    private void PassOn(NextClip next)
    {
        position -= Clip.FrameCount;
        (Clip, section, Next, HasPassedOn) = (next.Clip, next.Samples, null, true);
        (left, right, Left, Right) = (left * next.Gain, right * next.Gain, Left * next.Gain, Right * next.Gain);
        Step *= next.Pitch;
    }

    /// <returns>How many samples of the block it could fill.</returns>
    private int AddMono(Span<float> block, float leftRamp, float rightRamp)
    {
        // Mono is spread over both channels with equal power (-3 dB each).
        const float scale = 0.70710677f / short.MaxValue;
        var i = 0;
        for (; i + 1 < block.Length && CanRead(); i += 2)
        {
            var samples = section.Samples;
            var (at, next, fraction) = Locate(samples.Length);
            var value = (samples[at] + (samples[next] - samples[at]) * fraction) * scale;
            block[i] += value * left;
            block[i + 1] += value * right;
            left += leftRamp;
            right += rightRamp;
            position += Step;
        }
        return i;
    }

    /// <inheritdoc cref="AddMono"/>
    private int AddStereo(Span<float> block, float leftRamp, float rightRamp)
    {
        const float scale = 1f / short.MaxValue;
        var i = 0;
        for (; i + 1 < block.Length && CanRead(); i += 2)
        {
            var samples = section.Samples;
            var (at, next, fraction) = Locate(samples.Length / 2);
            at *= 2;
            next *= 2;
            block[i] += (samples[at] + (samples[next] - samples[at]) * fraction) * scale * left;
            block[i + 1] += (samples[at + 1] + (samples[next + 1] - samples[at + 1]) * fraction) * scale * right;
            left += leftRamp;
            right += rightRamp;
            position += Step;
        }
        return i;
    }

    /// <summary>The two frames between which the position lies, and where between them.</summary>
    private (int At, int Next, float Fraction) Locate(int frameCount)
    {
        var frame = (int)position;
        var at = frame - section.Start;
        var next = at + 1 < frameCount ? at + 1 : Loops ? 0 : at;
        return (at, next, (float)(position - frame));
    }

    /// <summary>Makes the samples at the position available. False at the end, or while they are still being decoded.</summary>
    private bool CanRead() =>
        (position < section.End && position >= section.Start) || (WrapOrEnd() && section.Reach((int)position));

    /// <summary>Wraps the position of a looping sound; returns false at the end of any other.</summary>
    private bool WrapOrEnd()
    {
        if (position < Clip.FrameCount)
            return true;
        if (Loops)
        {
            position %= Clip.FrameCount;
            return true;
        }
        HasEnded = Next is null;
        return false;
    }
}
