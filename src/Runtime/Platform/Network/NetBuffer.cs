namespace SrpEngine.Modules;

/// <summary>A growing byte buffer that is written at one end and read at the other.</summary>
public class NetBuffer(int capacity)
{
    // Never cleared, and its pages are only touched when data comes: a large buffer costs no frame.
    private byte[] buffer = GC.AllocateUninitializedArray<byte>(capacity);
    private int readPos;
    private int writePos;

    public byte[] Buffer => buffer;

    /// <summary>The first byte that wasn't consumed yet.</summary>
    public int DataStart => readPos;

    /// <summary>Bytes written and not yet consumed.</summary>
    public int Payload => writePos - readPos;

    /// <summary>Bytes that fit behind the last one.</summary>
    internal int FreeSpace => buffer.Length - writePos;

    /// <summary>Makes room for bytes to be written.</summary>
    /// <returns>Where they go.</returns>
    public int Prepare(int length)
    {
        if (FreeSpace < length)
            Reserve(checked(Payload + length));
        return writePos;
    }

    /// <summary>Moves the payload to the front of a buffer with at least this capacity.</summary>
    public void Reserve(int capacity)
    {
        var payload = Payload;
        var target = buffer.Length < capacity ? GC.AllocateUninitializedArray<byte>(Grow(buffer.Length, capacity)) : buffer;
        System.Buffer.BlockCopy(buffer, readPos, target, 0, payload);
        buffer = target;
        readPos = 0;
        writePos = payload;
    }

    /// <summary>Adds what was written behind the last byte.</summary>
    /// <returns>False if that is more than the buffer holds.</returns>
    public bool Submit(int length)
    {
        if (length <= FreeSpace)
        {
            writePos += length;
            return true;
        }
        writePos = buffer.Length;
        return false;
    }

    public void Consume(int length)
    {
        readPos += length;
        if (readPos == writePos)
            readPos = writePos = 0;
    }

    /// <summary>The capacity that replaces one that is too small.</summary>
    protected virtual int Grow(int current, int needed) => (int)Math.Clamp(2L * current, needed, Array.MaxLength);
}
