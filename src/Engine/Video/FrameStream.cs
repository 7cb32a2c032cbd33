using System.Collections.Concurrent;

namespace Engine;

/// <summary>Decodes the frames of a video from one position on, a few ahead of their display. A seek starts a new stream.</summary>
internal sealed class FrameStream : IDisposable
{
    /// <summary>Also the most frames that playback can catch up by in one frame of the game.</summary>
    private const int BufferedFrames = 8;

    private readonly CancellationTokenSource cancellation = new();
    private readonly SemaphoreSlim vacancies = new(BufferedFrames);
    private readonly ConcurrentQueue<byte[]> free = new();
    private readonly ConcurrentQueue<byte[]> decoded = new();
    private readonly VideoInfo info;

    public FrameStream(VideoInput input, VideoInfo info, long firstFrame)
    {
        this.info = info;
        NextFrame = firstFrame;
        Decoding = Task.Run(() => Ffmpeg.DecodeFrames(input, info, firstFrame, Read, cancellation.Token));
    }

    /// <summary>The index of the frame that <see cref="Take"/> returns next.</summary>
    public long NextFrame { get; private set; }

    public int Available => decoded.Count;

    /// <summary>Ends with the decoder; its result is the last error that the decoder recovered from, or null.</summary>
    public Task<string?> Decoding { get; }

    /// <summary>True once the decoder has ended and all its frames were taken.</summary>
    public bool IsExhausted => Decoding.IsCompleted && decoded.IsEmpty;

    /// <summary>Returns the pixels of the next frame, which must be available and be given to <see cref="Recycle"/> after use.</summary>
    public byte[] Take()
    {
        decoded.TryDequeue(out var pixels);
        NextFrame++;
        return pixels!;
    }

    public void Recycle(byte[] pixels)
    {
        free.Enqueue(pixels);
        vacancies.Release();
    }

    // Cancelling synchronously would wait for the child process on the main thread.
    public void Dispose() => _ = cancellation.CancelAsync();

    private async Task Read(Stream pipe)
    {
        while (true)
        {
            await vacancies.WaitAsync(cancellation.Token).ConfigureAwait(false);
            if (!free.TryDequeue(out var pixels))
                pixels = new byte[info.BytesPerFrame];
            if (await pipe.ReadAtLeastAsync(pixels, pixels.Length, throwOnEndOfStream: false, cancellation.Token).ConfigureAwait(false) < pixels.Length)
                return;
            decoded.Enqueue(pixels);
        }
    }
}
