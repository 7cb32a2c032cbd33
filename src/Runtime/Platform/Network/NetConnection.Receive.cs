using System.Buffers.Binary;
using System.Net.Sockets;

namespace SrpEngine.Modules;

// Receiving and message framing. One read is pending at a time; the next starts once its data has been split into messages.
public abstract partial class NetConnection
{
    private const int HeaderLength = sizeof(uint);

    private readonly Action onReceived;
    private readonly Action takeReceived;

    /// <summary>Made for the first read, since most of a client's memory is in it.</summary>
    private NetBuffer? readBuffer;

    /// <summary>The buffer of the pending read; null between reads.</summary>
    private NetBuffer? receivingBuffer;
    private ValueTask<int> receiving;

    private NetBuffer ReadBuffer => readBuffer ??= CreateBuffer(2 * ReadLength);

    /// <summary>Bytes that are taken from the socket at a time, at most one such block a frame.</summary>
    public int ReadLength { get; private set; }

    /// <summary>The longest message that a peer may announce; a longer one ends the connection before it is stored.</summary>
    [ScriptMember]
    public int MaxMessageLength { get; set; } = 16 * 1024 * 1024;

    /// <summary>Drops the beginning of a message that hasn't arrived whole, so set it before connecting.</summary>
    [ScriptMember]
    public void SetReadLength(int length)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(length, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, Array.MaxLength / 2);
        ReadLength = length;
        readBuffer = null;
    }

    [ScriptMember]
    public void StartReceive()
    {
        var from = Socket;
        if (receivingBuffer is not null)
            return;
        try
        {
            var buffer = ReadBuffer;
            var at = buffer.Prepare(ReadLength);
            receiving = from.ReceiveAsync(buffer.Buffer.AsMemory(at, ReadLength), SocketFlags.None);
            receivingBuffer = buffer;
        }
        catch (Exception e)
        {
            Log.Error($"[NetClient]Socket receive: {e.Message}");
            OnConnectionLost();
            return;
        }
        var awaiter = receiving.ConfigureAwait(false).GetAwaiter();
        if (awaiter.IsCompleted)
            Post(takeReceived);
        else
            awaiter.UnsafeOnCompleted(onReceived);
    }

    /// <summary>Frees the memory of a connection that has ended.</summary>
    protected void ReleaseReadBuffer() => readBuffer = null;

    /// <summary>Takes over a whole message, which begins at the buffer's start, and consumes it.</summary>
    protected abstract void TakeMessage(NetBuffer buffer, int length);

    private void TakeReceived()
    {
        if (receivingBuffer is null)
            return;
        var isAtEnd = true;
        try
        {
            isAtEnd = !StoreReceived();
        }
        catch (Exception e) when (isClosed || IsLocalClose(e))
        {
        }
        catch (Exception e)
        {
            Log.Error($"Socket receive: {e.Message}");
        }
        if (isClosed)
            SplitMessages();
        else if (isAtEnd)
            OnConnectionLost();
        else if (!SplitMessages())
            End();
        else if (IsConnected)
            StartReceive();
    }

    /// <summary>Adds the received block to the buffer.</summary>
    /// <returns>False at the end of the stream.</returns>
    private bool StoreReceived()
    {
        var buffer = receivingBuffer!;
        receivingBuffer = null;
        var count = receiving.GetAwaiter().GetResult();
        if (buffer != ReadBuffer)
        {
            // The read length was changed meanwhile.
            var at = ReadBuffer.Prepare(count);
            buffer.Buffer.AsSpan(buffer.Prepare(count), count).CopyTo(ReadBuffer.Buffer.AsSpan(at));
        }
        if (!ReadBuffer.Submit(count))
            Log.Error("[NetClient]ProcessReadBuffer, NetClient receive buffer submit out of range.");
        return count > 0;
    }

    /// <returns>False if a message is too long, so that nothing behind it can be read.</returns>
    private bool SplitMessages()
    {
        while (readBuffer is { Payload: >= HeaderLength } buffer)
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(buffer.Buffer.AsSpan(buffer.DataStart));
            if (length > MaxMessageLength)
            {
                Log.Error($"[NetClient]The server announced a message of {length} bytes, more than the allowed {MaxMessageLength}: the connection ends.");
                return false;
            }
            if (buffer.Payload - HeaderLength < length)
                return true;
            buffer.Consume(HeaderLength);
            TakeMessage(buffer, (int)length);
        }
        return true;
    }

    /// <summary>Reads the data still buffered in the socket of a lost connection, such as the server's final message.</summary>
    private void DrainSocket()
    {
        if (isClosed)
            return;
        try
        {
            if (receivingBuffer is not null && (!receiving.IsCompleted || !StoreReceived()))
                return;
            for (var left = Socket.Available; left > 0;)
            {
                var at = ReadBuffer.Prepare(left);
                var count = Socket.Receive(ReadBuffer.Buffer, at, left, SocketFlags.None);
                if (count == 0)
                    break;
                ReadBuffer.Submit(count);
                left -= count;
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
        }
        SplitMessages();
    }

    /// <summary>Logs the exception of a handler, which loses no more than its own message.</summary>
    private protected static void ReportReceive(Exception e) => Log.Error($"[NetClient]ProcessReadBuffer, Exception, {e}");
}
