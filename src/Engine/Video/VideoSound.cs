using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The sound of a video: an audio clip of its full length that is filled in the background, far faster than it plays, and
/// kept in step with the video's clock.
/// </summary>
internal sealed class VideoSound : IDisposable
{
    private const int Channels = 2;
    private const int BytesPerSecond = AudioClip.SampleRate * Channels * sizeof(short);

    /// <summary>The whole track is held in memory, 11 MB a minute; a longer video goes on silently.</summary>
    private const double MaxSeconds = 30 * 60;

    private const double MaxDriftSeconds = 0.15;

    private readonly CancellationTokenSource cancellation = new();
    private readonly AudioClip clip;
    private volatile int decodedBytes;
    private AudioSource? output;

    public VideoSound(VideoInput input, VideoInfo info)
    {
        var seconds = Math.Min(info.Seconds, MaxSeconds);
        clip = new AudioClip("Video", Channels, new short[(int)(seconds * AudioClip.SampleRate) * Channels]) { HideFlags = HideFlags.DontUnload };
        Decoding = Task.Run(() => Ffmpeg.DecodeSound(input, seconds, Read, cancellation.Token));
    }

    public Task Decoding { get; }

    /// <summary>True once playback can begin.</summary>
    public bool IsReady => decodedBytes >= BytesPerSecond || Decoding.IsCompleted;

    /// <summary>Starts the sound on a source at this position, or corrects its drift.</summary>
    public void PlayAt(AudioSource source, double seconds)
    {
        if (source != output)
            Stop();
        output = source;
        source.Clip = clip;
        if (!source.IsActiveAndEnabled || seconds > clip.Length - MaxDriftSeconds)
            return;
        if (!source.IsPlaying || Math.Abs(source.PlaybackPosition - seconds) > MaxDriftSeconds)
            source.PlaybackPosition = (float)seconds;
        if (!source.IsPlaying)
            source.Play();
    }

    public void Stop()
    {
        if (output != null && output.Clip == clip)
            output.Clip = null;
    }

    public void Dispose()
    {
        Stop();
        _ = cancellation.CancelAsync();
        EngineObject.DestroyNow(clip);
    }

    private async Task Read(Stream pipe)
    {
        var block = new byte[BytesPerSecond / 4];
        while (await pipe.ReadAsync(block, cancellation.Token).ConfigureAwait(false) is var count and > 0)
        {
            var room = MemoryMarshal.AsBytes(clip.Samples.AsSpan())[decodedBytes..];
            count = Math.Min(count, room.Length);
            block.AsSpan(0, count).CopyTo(room);
            decodedBytes += count;
        }
    }
}
