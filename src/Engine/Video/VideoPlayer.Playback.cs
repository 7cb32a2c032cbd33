using System.Diagnostics.CodeAnalysis;

namespace Engine;

// The frame callback: opening the video, its clock, and showing its frames.
public sealed partial class VideoPlayer
{
    /// <summary>If the decoder falls further behind than this, the clock and the sound wait for it.</summary>
    private const double MaxLagSeconds = 0.25;

    /// <summary>How long before the end a loop begins to decode the beginning.</summary>
    private const double LoopLeadSeconds = 2.0;

    /// <summary>Keeps a rounding error from making a frame late at its exact time.</summary>
    private const double FrameEpsilon = 1e-6;

    private Texture2D? texture;
    private double seconds;
    private double previousRealTime;
    private long? seekTarget = 0;
    private bool hasEnded;

    /// <summary>True from a seek until its first frame has been shown; the clock doesn't run meanwhile.</summary>
    private bool isBuffering;

    protected override void OnFrame()
    {
        var elapsed = Time.ExactRealNow - previousRealTime;
        previousRealTime = Time.ExactRealNow;
        if (session is null && wantsPrepared)
            Open();
        if (session is not { Info: var info } current)
            return;
        if (current.Error is { } error)
        {
            Fail(error);
            return;
        }
        if (info is null)
            return;
        // A seek that has begun shows its frame before the next one, or a dragged slider would show none.
        if (seekTarget is { } target && (!isBuffering || current.Frames!.IsExhausted))
            Seek(current, info, target);
        if (!IsPrepared)
            FinishPreparing(current, info);
        if (IsPrepared && session == current && (isBuffering || seekTarget is null))
            Advance(current, info, elapsed);
    }

    private void Open()
    {
        var location = url;
        var content = clip.OrNull()?.File;
        if (content is not null || location.Length > 0)
            session = new VideoSession(() => content is not null ? VideoInput.Open(content) : VideoInput.Open(location));
        else if (IsPlaying)
            Fail("the player has no clip and no URL");
    }

    private void Seek(VideoSession current, VideoInfo info, long target)
    {
        frame = info.FrameCount > 0 ? Math.Min(target, info.FrameCount - 1) : target;
        current.DecodeFrom(frame);
        current.Sound?.Stop();
        seconds = frame / info.FrameRate;
        seekTarget = null;
        isBuffering = true;
    }

    private void FinishPreparing(VideoSession current, VideoInfo info)
    {
        if (current.Frames is { Available: 0, IsExhausted: false } || current.Sound is { IsReady: false } || current.Error is not null)
            return;
        MakeTexture(info);
        IsPrepared = true;
        Prepared.Raise(this);
    }

    /// <summary>Listeners to <see cref="Prepared"/> show it already.</summary>
    [MemberNotNull(nameof(texture))]
    private void MakeTexture(VideoInfo info)
    {
        if (texture != null && texture.Width == info.Width && texture.Height == info.Height)
            return;
        Destroy(texture);
        texture = new Texture2D(info.Width, info.Height) { Name = "Video", WrapMode = TextureWrapMode.Clamp, HideFlags = HideFlags.DontUnload };
        texture.Apply(keepReadable: false);
    }

    private void Advance(VideoSession current, VideoInfo info, double elapsed)
    {
        var frames = current.Frames!;
        var nextSeek = seekTarget;
        var isRunning = IsPlaying && !isBuffering;
        if (isRunning)
        {
            var limit = (frames.NextFrame + frames.Available) / info.FrameRate + MaxLagSeconds;
            isRunning = seconds + elapsed <= limit || frames.Available > 0;
            seconds = Math.Min(seconds + elapsed, limit);
        }
        var firstShown = frames.NextFrame;
        var due = (long)(seconds * info.FrameRate + FrameEpsilon);
        Show(frames, info, (int)Math.Min(due + 1 - firstShown, frames.Available));

        if (isRunning && current.Sound is { } sound)
            sound.PlayAt(AudioSource = AudioSource.OrNull() ?? GameObject.AddComponent<AudioSource>(), seconds);
        else
            current.Sound?.Stop();
        for (var index = firstShown; SendFrameReadyEvents && index < frames.NextFrame && IsUndisturbed(); index++)
            FrameReady.Raise(this, index);
        if (!IsPlaying || nextSeek is not null || !IsUndisturbed())
            return;
        if (Loop && seconds >= info.Seconds - LoopLeadSeconds)
            current.PrepareLoop();
        if (frames.IsExhausted && (isBuffering || due >= frames.NextFrame) && current.Error is null)
            ReachEnd(current, info);

        // False once an event handler has stopped the player, changed its source or sought.
        bool IsUndisturbed() => session == current && seekTarget == nextSeek;
    }

    /// <summary>Takes the frames that are due and uploads the last of them.</summary>
    private void Show(FrameStream frames, VideoInfo info, int count)
    {
        if (count <= 0)
            return;
        for (var skipped = 1; skipped < count; skipped++)
            frames.Recycle(frames.Take());
        MakeTexture(info);
        frame = frames.NextFrame;
        var pixels = frames.Take();
        texture.Upload(0, 0, info.Width, info.Height, pixels);
        frames.Recycle(pixels);
        if (TargetTexture != null)
            DrawCalls.Blit(texture, TargetTexture, null);
        isBuffering = false;
    }

    private void ReachEnd(VideoSession current, VideoInfo info)
    {
        if (Loop)
        {
            // The clock goes on, and the sound with it, unless the beginning isn't there yet.
            seconds = Math.Max(seconds - current.Frames!.NextFrame / info.FrameRate, 0.0);
            current.DecodeFrom(0);
            frame = 0;
            isBuffering = current.Frames.Available == 0;
        }
        else
        {
            Pause();
            hasEnded = true;
        }
        EndReached.Raise(this);
    }

    private void Fail(string reason)
    {
        Stop();
        var message = $"The video of '{Name}' can't be played: {reason}";
        Log.Error(message, this);
        ErrorReceived.Raise(this, message);
    }
}
