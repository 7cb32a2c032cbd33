namespace Engine;

/// <summary>
/// A connection to a web server, which carries one GET or HEAD after another. One that breaks before an answer has come ends the request
/// with an <see cref="UnansweredException"/>: after an <see cref="IOException"/> the HTTP client would send it again up to three times.
/// </summary>
internal sealed class HttpConnection(Stream inner) : Stream
{
    /// <summary>A request is under way of which no answer has come.</summary>
    private volatile bool isWaiting;

    /// <summary>There has been an answer, so the present request isn't the first one.</summary>
    private volatile bool isKept;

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
        try
        {
            var count = await inner.ReadAsync(buffer, cancellationToken).ConfigureAwait(false);
            if (count == 0 && !buffer.IsEmpty && isWaiting)
                throw new IOException("The server has closed the connection without an answer.");
            if (count > 0)
                (isKept, isWaiting) = (true, false);
            return count;
        }
        catch (IOException e) when (isWaiting)
        {
            throw new UnansweredException(e, isKept);
        }
    }

    public override async ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default)
    {
        isWaiting = true;
        try
        {
            await inner.WriteAsync(buffer, cancellationToken).ConfigureAwait(false);
        }
        catch (IOException e)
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
