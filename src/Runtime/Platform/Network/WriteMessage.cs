/*
 * Frames outgoing data as a four-byte little-endian length followed by the bytes, ready for the
 * socket. Alloc takes an instance from the pool, SetData fills it, the sender raises ByteSended up
 * to BufferLength, and Free gives it back. The pool has no lock, so calls to Alloc and Free must
 * not overlap.
 */
using System.Buffers.Binary;

namespace SrpEngine.Modules;

/// <summary>One outgoing message with its header. Instances are pooled.</summary>
public class WriteMessage : IDisposable
{
    private const int PoolCount = 20;
    private const int HeaderLength = sizeof(uint);

    [OutlivesRestart] private static readonly Stack<WriteMessage> Pool = new();

    private MemoryStream? stream;
    private uint length;

    /// <summary>Holds the message at its start, and may be longer.</summary>
    public byte[] Buffer => stream?.GetBuffer() ?? [];

    public int BufferLength => (int)(stream?.Length ?? 0);

    /// <summary>Bytes that the socket has already taken.</summary>
    public int ByteSended { get; set; }

    /// <summary>
    /// Needs SetData first: without a stream, slicing the empty Buffer at 4 throws.
    /// </summary>
    internal ReadOnlySpan<byte> Body => Buffer.AsSpan(HeaderLength, (int)length);

    public static WriteMessage Alloc() => Pool.TryPop(out var message) ? message : new WriteMessage();

    public static void Free(WriteMessage message)
    {
        if (Pool.Count >= PoolCount)
        {
            message.Dispose();
            return;
        }
        // Leaves the stream in place, so the next SetData reuses its memory.
        message.Reset();
        Pool.Push(message);
    }

    public void SetData(byte[] data)
    {
        length = (uint)data.Length;
        stream ??= new MemoryStream(data.Length + HeaderLength);
        // Also pulls the position back to 0, so a reused stream is overwritten from its start; 10
        // data bytes give a BufferLength of 14.
        stream.SetLength(0);
        Span<byte> header = stackalloc byte[HeaderLength];
        BinaryPrimitives.WriteUInt32LittleEndian(header, length);
        stream.Write(header);
        stream.Write(data);
    }

    public void Dispose()
    {
        stream?.Dispose();
        stream = null;
        GC.SuppressFinalize(this);
    }

    protected virtual void Reset()
    {
        length = 0;
        ByteSended = 0;
    }
}
