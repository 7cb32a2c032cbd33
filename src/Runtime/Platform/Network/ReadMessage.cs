namespace SrpEngine.Modules;

/// <summary>
/// The messages that have arrived whole and wait for their turn, oldest first. They lie in blocks, so that a flood never has
/// to be copied to a larger buffer within one frame.
/// </summary>
public sealed class ReadMessage
{
    /// <summary>Large enough for the large object heap, where blocks are not moved.</summary>
    private const int BlockLength = 131_072;

    private const int SpareBlocks = 16;

    private readonly Queue<NetBuffer> blocks = new();
    private readonly Stack<NetBuffer> spare = new();
    private readonly Queue<int> readQueue = new();
    private NetBuffer last = new(BlockLength);

    public ReadMessage() => blocks.Enqueue(last);

    public int MessageCount => readQueue.Count;

    public void PushBuffer(byte[] source, int index, int length)
    {
        if (last.Payload > 0 && last.FreeSpace < length)
        {
            last = spare.TryPop(out var block) ? block : new NetBuffer(BlockLength);
            blocks.Enqueue(last);
        }
        var at = last.Prepare(length);
        Buffer.BlockCopy(source, index, last.Buffer, at, length);
        last.Submit(length);
        readQueue.Enqueue(length);
    }

    /// <summary>The length of the oldest message.</summary>
    public int PeekBufferLength() => readQueue.Peek();

    /// <summary>Moves the oldest message to the front of an array.</summary>
    public void PopBuffer(byte[] target)
    {
        var length = readQueue.Dequeue();
        var first = blocks.Peek();
        Buffer.BlockCopy(first.Buffer, first.DataStart, target, 0, length);
        first.Consume(length);
        if (first.Payload > 0 || first == last)
            return;
        blocks.Dequeue();
        if (first.Buffer.Length == BlockLength && spare.Count < SpareBlocks)
            spare.Push(first);
    }

    /// <summary>Counts the waiting messages by type.</summary>
    internal void Count(MessageHistogram histogram)
    {
        using var block = blocks.GetEnumerator();
        block.MoveNext();
        var passed = 0;
        foreach (var length in readQueue)
        {
            if (passed + length > block.Current.Payload)
            {
                block.MoveNext();
                passed = 0;
            }
            histogram.Add(block.Current.Buffer.AsSpan(block.Current.DataStart + passed, length));
            passed += length;
        }
    }
}
