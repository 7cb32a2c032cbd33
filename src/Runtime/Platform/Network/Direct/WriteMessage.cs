namespace Brennik;

/// <summary>An outgoing message that remembers what is to happen once it has left.</summary>
public sealed class WriteMessage : SrpEngine.Modules.WriteMessage
{
    private const int PoolCount = 8;

    [OutlivesRestart] private static readonly Stack<WriteMessage> Pool = new();

    public object? Context { get; set; }

    public static new WriteMessage Alloc() => Pool.TryPop(out var message) ? message : new WriteMessage();

    public static void Free(WriteMessage message)
    {
        if (Pool.Count >= PoolCount)
            return;
        message.Reset();
        Pool.Push(message);
    }

    protected override void Reset()
    {
        base.Reset();
        Context = null;
    }
}
