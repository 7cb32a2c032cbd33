using System.Collections.Concurrent;
using FFMpegCore;
using FFMpegCore.Enums;
using FFMpegCore.Exceptions;
using FFMpegCore.Pipes;

namespace Engine;

/// <summary>Runs ffprobe and ffmpeg as child processes, so that a malformed file can't crash the game.</summary>
internal static class Ffmpeg
{
    private const int MaxSide = 4096;
    private const double MaxFrameRate = 240.0;

    public static async Task<VideoInfo> Probe(VideoInput input, CancellationToken cancellation)
    {
        IMediaAnalysis media;
        try
        {
            media = input.Url is { } url
                ? await FFProbe.AnalyseAsync(url, null, input.Options, cancellation).ConfigureAwait(false)
                : await FFProbe.AnalyseAsync(input.Location, null, input.Options, cancellation).ConfigureAwait(false);
        }
        catch (FFProbeProcessException e)
        {
            throw new InvalidDataException(Summarize(e.StandardError, input), e);
        }
        if (media.PrimaryVideoStream is not { Width: { } width and > 0, Height: { } height and > 0 } video)
            throw new InvalidDataException("it has no video track");
        if (Math.Max(width, height) > MaxSide)
            throw new InvalidDataException($"its size of {width} × {height} exceeds {MaxSide} pixels");
        var frameRate = video.AverageFrameRate is > 0.0 and <= MaxFrameRate ? video.AverageFrameRate : video.RealFrameRate;
        if (frameRate is not (> 0.0 and <= MaxFrameRate))
            throw new InvalidDataException($"its frame rate of {frameRate} is not supported");
        if (video.Rotation % 180 != 0)
            (width, height) = (height, width);
        var duration = video.Duration > TimeSpan.Zero ? video.Duration : media.Duration;
        return new VideoInfo(width, height, frameRate, duration.TotalSeconds, media.PrimaryAudioStream is not null);
    }

    /// <summary>Streams RGBA frames, bottom row first, to a reader.</summary>
    /// <returns>The last error that ffmpeg recovered from, or null.</returns>
    public static Task<string?> DecodeFrames(
        VideoInput input, VideoInfo info, long firstFrame, Func<Stream, Task> read, CancellationToken cancellation)
    {
        // Seeking to just before the frame keeps a rounding error from skipping it.
        var seek = firstFrame == 0 ? "" : FormattableString.Invariant($"-ss {(firstFrame - 0.25) / info.FrameRate:F6}");
        var filters = FormattableString.Invariant($"fps={info.FrameRate:R},scale={info.Width}:{info.Height},vflip");
        return Run(input, seek, $"-map 0:v:0 -vf {filters} -pix_fmt rgba -f rawvideo", read, cancellation);
    }

    /// <summary>Streams the first audio track to a reader, as 16-bit stereo at the mixer's sample rate.</summary>
    public static Task DecodeSound(VideoInput input, double seconds, Func<Stream, Task> read, CancellationToken cancellation) => Run(
        input,
        "",
        FormattableString.Invariant($"-map 0:a:0 -t {seconds:F6} -af aresample={AudioClip.SampleRate}:first_pts=0 -ac 2 -f s16le"),
        read,
        cancellation);

    private static async Task<string?> Run(
        VideoInput input, string inputOptions, string outputOptions, Func<Stream, Task> read, CancellationToken cancellation)
    {
        var errors = new ConcurrentQueue<string>();
        var processor = FFMpegArguments
            .FromUrlInput(input.Location, options => options.WithCustomArgument($"{input.Options} {inputOptions}"))
            .OutputToPipe(new StreamPipeSink((stream, _) => read(stream)), options => options.WithCustomArgument(outputOptions))
            .WithLogLevel(FFMpegLogLevel.Error)
            .NotifyOnStandardError(errors.Enqueue);
        await input.DecoderSlots.WaitAsync(cancellation).ConfigureAwait(false);
        try
        {
            await processor.ProcessAsynchronously(throwOnError: true, null, cancellation).ConfigureAwait(false);
        }
        catch (FFMpegException e) when (!errors.IsEmpty)
        {
            throw new InvalidDataException(Summarize(errors, input), e);
        }
        finally
        {
            input.DecoderSlots.Release();
        }
        return errors.IsEmpty ? null : Summarize(errors, input);
    }

    // The location means nothing to the reader if it is a descriptor, and may hold an access token if it is a URL.
    private static string Summarize(IEnumerable<string> errors, VideoInput input) =>
        errors.LastOrDefault(line => line.Length > 0)?.Replace(input.Location + ": ", "") ?? "ffmpeg failed";
}
