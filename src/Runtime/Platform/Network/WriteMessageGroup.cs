namespace SrpEngine.Modules;

/// <summary>Outgoing messages that are sent back to back. Instances are pooled.</summary>
public sealed class WriteMessageGroup : IDisposable
{
    private const int PoolCount = 2;

    [OutlivesRestart] private static readonly Stack<WriteMessageGroup> Pool = new();

    private readonly List<WriteMessage> messagesList = [];
    private int curIndex;

    public int TotalMessageCount => messagesList.Count;

    /// <summary>Messages that haven't been sent whole.</summary>
    public int Payload => messagesList.Count - curIndex;

    public static WriteMessageGroup Alloc() => Pool.TryPop(out var group) ? group : new WriteMessageGroup();

    public static void Free(WriteMessageGroup group)
    {
        group.Dispose();
        if (Pool.Count < PoolCount)
            Pool.Push(group);
    }

    public void SetData(byte[] data)
    {
        var message = WriteMessage.Alloc();
        message.SetData(data);
        messagesList.Add(message);
    }

    /// <summary>The message that is being sent.</summary>
    public WriteMessage GetWriteMessage() => messagesList[curIndex];

    /// <summary>Goes on to the next message.</summary>
    public void Pop() => curIndex++;

    /// <summary>Returns the messages to their pool.</summary>
    public void Dispose()
    {
        messagesList.ForEach(WriteMessage.Free);
        messagesList.Clear();
        curIndex = 0;
    }

    /// <summary>The messages that haven't been sent whole, oldest first.</summary>
    internal IEnumerable<WriteMessage> Unsent => messagesList.Skip(curIndex);
}
