using System.ComponentModel;

namespace Engine;

/// <summary>One open video: its input and its decoders. The main thread polls it and never waits for it.</summary>
internal sealed class VideoSession : IDisposable
{
    /// <summary>Containers round their duration, so a complete video may have this many frames fewer than it states.</summary>
    private const int FrameCountTolerance = 2;

    private readonly CancellationTokenSource cancellation = new();
    private readonly Task<VideoInfo> probing;
    private VideoInput? input;

    /// <summary>Decodes the beginning while the end still plays, so that a loop has no pause.</summary>
    private FrameStream? beginning;

    /// <summary>All decoders of frames so far.</summary>
    private Task decoding = Task.CompletedTask;

    /// <param name="open">Runs on a worker.</param>
    public VideoSession(Func<VideoInput> open) => probing = Task.Run(() => Ffmpeg.Probe(input = open(), cancellation.Token));

    /// <summary>Null until the video has been probed.</summary>
    public VideoInfo? Info => probing.IsCompletedSuccessfully ? probing.Result : null;

    /// <summary>Null until <see cref="DecodeFrom"/>.</summary>
    public FrameStream? Frames { get; private set; }

    /// <summary>Null until <see cref="DecodeFrom"/>, and for a silent video.</summary>
    public VideoSound? Sound { get; private set; }

    /// <summary>Why the video can't go on, or null. The frames before a damaged part are still played.</summary>
    public string? Error
    {
        get
        {
            if ((Describe(probing) ?? Describe(Sound?.Decoding)) is { } failure)
                return failure;
            if (Frames is not { IsExhausted: true } frames)
                return null;
            if (!frames.Decoding.IsCompletedSuccessfully)
                return Describe(frames.Decoding);
            if (frames.NextFrame == 0)
                return frames.Decoding.Result ?? "it has no frames";
            return frames.NextFrame < Info!.FrameCount - FrameCountTolerance ? frames.Decoding.Result : null;
        }
    }

    /// <summary>Starts or restarts decoding; the video must have been probed.</summary>
    public void DecodeFrom(long frame)
    {
        Frames?.Dispose();
        Frames = frame == 0 && beginning is not null ? beginning : Decode(frame);
        if (Frames != beginning)
            beginning?.Dispose();
        beginning = null;
        if (Info!.HasSound)
            Sound ??= new VideoSound(input!, Info);
    }

    /// <summary>Starts to decode the beginning again, for a <see cref="DecodeFrom"/> that comes soon.</summary>
    public void PrepareLoop() => beginning ??= Decode(0);

    public void Dispose()
    {
        _ = cancellation.CancelAsync();
        Frames?.Dispose();
        beginning?.Dispose();
        Sound?.Dispose();
        // A child process may still be about to open the descriptor, so its number must not be reused yet.
        Task.WhenAll(probing, decoding, Sound?.Decoding ?? Task.CompletedTask).ContinueWith(_ => input?.Dispose(), TaskScheduler.Default);
    }

    private FrameStream Decode(long frame)
    {
        var stream = new FrameStream(input!, Info!, frame);
        decoding = decoding.IsCompleted ? stream.Decoding : Task.WhenAll(decoding, stream.Decoding);
        return stream;
    }

    private static string? Describe(Task? task)
    {
        if (task is not { IsCompleted: true, IsCompletedSuccessfully: false })
            return null;
        var cause = task.Exception?.InnerException;
        return cause?.GetBaseException() is Win32Exception ? "ffmpeg is not installed" : cause?.Message ?? "decoding was interrupted";
    }
}
