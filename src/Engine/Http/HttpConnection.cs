namespace Engine;

/// <summary>
/// A connection to a web server, which carries one request after another. One that breaks before an answer has come ends the request with
/// an <see cref="UnansweredException"/>: after an <see cref="IOException"/> the HTTP client would send it again up to three times, whatever
/// its method.
/// </summary>
internal sealed class HttpConnection(Stream inner) : Stream
{
    private volatile Phase phase;

    /// <summary>There has been an answer, so the present request isn't the first one.</summary>
    private volatile bool isKept;

    private enum Phase
    {
        /// <summary>What is written next begins a request.</summary>
        Idle,

        /// <summary>A request is under way of which no answer has come.</summary>
        Waiting,

        /// <summary>The answer has begun, perhaps ahead of the request's end.</summary>
        Answered,
    }

    public override bool CanRead => true;

    public override bool CanSeek => false;

    public override bool CanWrite => true;

    public override long Length => throw new NotSupportedException();

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // The client reads ahead before it uses a connection again.
        if (phase == Phase.Answered)
            phase = Phase.Idle;
        try
        {
            var count = await inner.ReadAsync(buffer, cancellationToken).ConfigureAwait(false);
            if (count == 0 && !buffer.IsEmpty && phase == Phase.Waiting)
                throw new IOException("The server has closed the connection without an answer.");
            if (count > 0)
                (isKept, phase) = (true, Phase.Answered);
            return count;
        }
        catch (IOException e) when (phase == Phase.Waiting)
        {
            throw new UnansweredException(e, isKept);
        }
    }

    public override async ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default)
    {
        if (phase == Phase.Idle)
            phase = Phase.Waiting;
        try
        {
            await inner.WriteAsync(buffer, cancellationToken).ConfigureAwait(false);
        }
        catch (IOException e) when (phase == Phase.Waiting)
        {
            throw new UnansweredException(e, isKept);
        }
    }

    public override Task FlushAsync(CancellationToken cancellationToken) => inner.FlushAsync(cancellationToken);

    public override void Flush() => inner.Flush();

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            inner.Dispose();
        base.Dispose(disposing);
    }
}
