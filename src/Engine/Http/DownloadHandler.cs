namespace Engine;

/// <summary>
/// Receives the body of an <see cref="HttpRequest"/> in chunks while it arrives, instead of having it kept in memory.
/// Its methods are called on the main thread, between frames.
/// </summary>
/// <param name="buffer">The array in which every chunk is handed over; it belongs to the client again after each call.</param>
[ScriptType("Engine.Networking.DownloadHandler")]
public abstract class DownloadHandler(byte[] buffer)
{
    private const int DefaultChunkSize = 64 * 1024; // bytes

    protected DownloadHandler()
        : this([])
    {
    }

    internal byte[] Buffer { get; } = buffer.Length > 0 ? buffer : new byte[DefaultChunkSize];

    /// <summary>Called once ahead of the first chunk, if the server sends a Content-Length.</summary>
    public virtual void ReceiveContentLength(long contentLength)
    {
    }

    /// <summary>Takes the next chunk; false aborts the request, which then ends with a network error.</summary>
    public abstract bool ReceiveData(byte[] data, int dataLength);
}
