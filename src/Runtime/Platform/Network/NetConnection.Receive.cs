using System.Buffers.Binary;
using System.Net.Sockets;

namespace SrpEngine.Modules;

// From the socket to whole messages. One block is under way at a time, and its successor is asked for once it has been cut.
public abstract partial class NetConnection
{
    private const int HeaderLength = sizeof(uint);

    private readonly Action onReceived;
    private readonly Action takeReceived;

    private NetBuffer readBuffer;

    /// <summary>The buffer that the block under way goes to; none between blocks.</summary>
    private NetBuffer? receivingBuffer;
    private ValueTask<int> receiving;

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
        ReadLength = length;
        readBuffer = CreateBuffer(checked(2 * length));
    }

    [ScriptMember]
    public void StartReceive()
    {
        var from = Socket;
        if (receivingBuffer is not null)
            return;
        try
        {
            var at = readBuffer.Prepare(ReadLength);
            receiving = from.ReceiveAsync(readBuffer.Buffer.AsMemory(at, ReadLength), SocketFlags.None);
            receivingBuffer = readBuffer;
        }
        catch (Exception e)
        {
            Log.Error($"[NetClient]Socket receive: {e.Message}");
            Lose();
            return;
        }
        var awaiter = receiving.ConfigureAwait(false).GetAwaiter();
        if (awaiter.IsCompleted)
            Post(takeReceived);
        else
            awaiter.UnsafeOnCompleted(onReceived);
    }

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
        catch (Exception e) when (isClosed || IsOwnEnd(e))
        {
        }
        catch (Exception e)
        {
            Log.Error($"Socket receive: {e.Message}");
        }
        if (isClosed)
            CutMessages();
        else if (isAtEnd)
            Lose();
        else if (!CutMessages())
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
        if (buffer != readBuffer)
        {
            // The read length was changed meanwhile.
            var at = readBuffer.Prepare(count);
            buffer.Buffer.AsSpan(buffer.Prepare(count), count).CopyTo(readBuffer.Buffer.AsSpan(at));
        }
        if (!readBuffer.Submit(count))
            Log.Error("[NetClient]ProcessReadBuffer, NetClient receive buffer submit out of range.");
        return count > 0;
    }

    /// <returns>False if a message is too long, so that nothing behind it can be read.</returns>
    private bool CutMessages()
    {
        while (readBuffer.Payload >= HeaderLength)
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(readBuffer.Buffer.AsSpan(readBuffer.DataStart));
            if (length > MaxMessageLength)
            {
                Log.Error($"[NetClient]The server announced a message of {length} bytes, more than the allowed {MaxMessageLength}: the connection ends.");
                return false;
            }
            if (readBuffer.Payload - HeaderLength < length)
                return true;
            readBuffer.Consume(HeaderLength);
            TakeMessage(readBuffer, (int)length);
        }
        return true;
    }

    /// <summary>Reads what still lies in the socket of a connection that was lost, such as the server's last words.</summary>
    private void TakeRemains()
    {
        if (isClosed)
            return;
        try
        {
            if (receivingBuffer is not null && (!receiving.IsCompleted || !StoreReceived()))
                return;
            for (var left = Socket.Available; left > 0;)
            {
                var at = readBuffer.Prepare(left);
                var count = Socket.Receive(readBuffer.Buffer, at, left, SocketFlags.None);
                if (count == 0)
                    break;
                readBuffer.Submit(count);
                left -= count;
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
        }
        CutMessages();
    }
}
