using System.Net.Sockets;
using Brennik;

namespace SrpEngine.Modules;

/// <summary>
/// The scripts' connection to the game server. Messages that have arrived are dispatched frame by frame within a budget, so
/// that a flood of them spreads over several frames; what is sent leaves one group a frame.
/// </summary>
[ScriptType]
public sealed class NetClient : NetConnection
{
    private const int WarningQueueLength = 10;
    private const int LongQueueLength = 100;
    private const int ShortestMessageBuffer = 16_384;

    private readonly List<WriteMessageGroup> writeQueue = [];

    private ReadMessage? readMessage;
    private byte[] messageBuffer = [];

    /// <summary>Registered from the connect until the last message of an ended connection.</summary>
    private CallbackChain<Action>.Link? handle;
    private bool isCleared;
    private bool hasReportedQueue;

    /// <summary>Being written; not in the queue any more.</summary>
    private WriteMessageGroup? inFlight;

    [ScriptMember]
    public NetClient()
        : base(readLength: 65_536)
    {
    }

    [ScriptType("SrpEngine.Modules.NetClient.ConnectDelegate")]
    public delegate void ConnectDelegate(bool isCompleted);

    [ScriptType("SrpEngine.Modules.NetClient.DisconnectDelegate")]
    public delegate void DisconnectDelegate();

    /// <param name="message">Holds the message at its start, until the call returns.</param>
    /// <param name="length">The message's length.</param>
    [ScriptType("SrpEngine.Modules.NetClient.ReceiveDelegate")]
    public delegate void ReceiveDelegate(byte[] message, int length);

    /// <summary>The connection was closed or lost; may come more than once.</summary>
    [ScriptMember]
    public event DisconnectDelegate? DisconnectEvent;

    [ScriptMember]
    public event ReceiveDelegate? ReceiveEvent;

    /// <summary>Receives how many messages wait to be sent when they pile up.</summary>
    [ScriptMember]
    public Action<int>? OnWriteCountWarningEvent { get; set; }

    /// <summary>Receives how many messages wait to be dispatched when they pile up.</summary>
    [ScriptMember]
    public Action<int>? OnReadCountWarningEvent { get; set; }

    /// <summary>Messages in a group, and so the most that leave in a frame; what is sent faster comes later and later.</summary>
    [ScriptMember]
    public int sendMsgCountPerFrame { get; set; } = 1;

    /// <summary>Messages that a frame delivers, or a fifth of those that wait if that is more.</summary>
    [ScriptMember]
    public int minReadMsgCountPerFrame { get; set; } = 10;

    /// <summary>Messages that a frame delivers at most.</summary>
    [ScriptMember]
    public int maxReadMsgCountPerFrame { get; set; } = 200;

    /// <summary>Messages that wait to be sent.</summary>
    [ScriptMember]
    public int WriteMessageCount { get; private set; }

    /// <summary>Messages that wait to be dispatched.</summary>
    [ScriptMember]
    public int ReadMessageCount => readMessage?.MessageCount ?? 0;

    /// <param name="host">A name or an address.</param>
    /// <param name="port">The server's port.</param>
    /// <param name="callback">Receives whether it connected; then call <see cref="NetConnection.StartReceive"/>.</param>
    [ScriptMember]
    public void Connect(string host, int port, ConnectDelegate? callback = null) =>
        Connect(host, port, callback is null ? null : new Action<bool>(callback));

    /// <summary>Wait for the callback of <c>Connect</c>: an earlier message ends the attempt. Without a connection it raises the disconnect event again.</summary>
    [ScriptMember]
    public void SendMsg(byte[] data)
    {
        if (!IsConnected)
        {
            OnConnectionLost();
            return;
        }
        ChooseGroup().SetData(data);
        WriteMessageCount++;
        if (inFlight is null)
            Flush();
    }

    /// <summary>
    /// Stops dispatching messages permanently and removes all handlers. The connection stays, but one that doesn't stand yet is given up.
    /// </summary>
    [ScriptMember]
    public override void Clear()
    {
        isCleared = true;
        GiveUpConnecting();
        DisconnectEvent = null;
        ReceiveEvent = null;
        OnWriteCountWarningEvent = null;
        OnReadCountWarningEvent = null;
        StopDelivering();
    }

    /// <summary>Logs which messages wait to be sent.</summary>
    [ScriptMember]
    public void PrintWriteQueueDebugLog()
    {
        var histogram = new MessageHistogram();
        foreach (var message in writeQueue.SelectMany(static group => group.Unsent))
            histogram.Add(message.Body);
        Log.Error(histogram.Report("total write buffer"));
    }

    /// <summary>Logs which messages wait to be dispatched.</summary>
    [ScriptMember]
    public void PrintReadQueueDebugLog()
    {
        var histogram = new MessageHistogram();
        readMessage?.Count(histogram);
        Log.Error(histogram.Report("total read buffer"));
    }

    protected override void Post(Action task) => SRPScheduler.Instance.PostTask(task);

    protected override void CallDisconnectHandlers() => Events.CallEach(DisconnectEvent, 0, static (listener, _) => listener());

    protected override NetBuffer CreateBuffer(int capacity) => new(capacity);

    protected override void Configure(Socket newSocket) => newSocket.ReceiveBufferSize = ReadLength;

    protected override void OnConnecting()
    {
        if (!isCleared)
            handle ??= SRPScheduler.Instance.AddFrameListener(Deliver, Lifetime.Game);
    }

    protected override void OnConnectFailed()
    {
        if (HasEnded)
            Retire();
        else
            StopDelivering();
    }

    protected override void TakeMessage(NetBuffer buffer, int length)
    {
        (readMessage ??= new ReadMessage()).PushBuffer(buffer.Buffer, buffer.DataStart, length);
        buffer.Consume(length);
    }

    protected override WriteMessage[] TakeUnsent()
    {
        var unsent = writeQueue.SelectMany(static group => group.Unsent).ToArray();
        writeQueue.Clear();
        WriteMessageCount = 0;
        return unsent;
    }

    protected override void OnSent()
    {
        WriteMessageGroup.Free(inFlight!);
        Flush();
    }

    protected override void OnSendRefused() => inFlight = null;

    /// <summary>How many of the waiting messages this frame dispatches.</summary>
    private int Budget(int waiting)
    {
        var fifth = waiting / 5;
        return fifth < minReadMsgCountPerFrame ? Math.Min(minReadMsgCountPerFrame, waiting) : Math.Min(maxReadMsgCountPerFrame, fifth);
    }

    private void Deliver()
    {
        var waiting = ReadMessageCount;
        if (waiting == 0)
        {
            if (HasEnded)
                Retire();
            return;
        }
        for (var count = Budget(waiting); count > 0; count--)
        {
            var length = readMessage!.PeekBufferLength();
            if (length > messageBuffer.Length || messageBuffer.Length == 0)
                messageBuffer = new byte[Math.Max(length, ShortestMessageBuffer)];
            readMessage.PopBuffer(messageBuffer);
            Events.CallEach(ReceiveEvent, (messageBuffer, length), static (listener, message) => listener(message.messageBuffer, message.length), ReportReceive);
        }
        if (waiting > 10 * maxReadMsgCountPerFrame)
            OnReadCountWarningEvent.Raise(ReadMessageCount);
    }

    /// <summary>
    /// Frees what an ended connection no longer needs. Only the handlers of the disconnection stay, which a vain attempt to send calls again.
    /// </summary>
    private void Retire()
    {
        ReceiveEvent = null;
        OnWriteCountWarningEvent = null;
        OnReadCountWarningEvent = null;
        readMessage = null;
        messageBuffer = [];
        ReleaseReadBuffer();
        StopDelivering();
    }

    private void StopDelivering()
    {
        SRPScheduler.Instance.RemoveFrameListener(handle);
        handle = null;
    }

    /// <summary>The last group of the queue, or a new one if that is full.</summary>
    private WriteMessageGroup ChooseGroup()
    {
        if (writeQueue.Count > 0 && writeQueue[^1].TotalMessageCount < sendMsgCountPerFrame)
            return writeQueue[^1];
        if (writeQueue.Count >= WarningQueueLength)
            OnWriteCountWarningEvent.Raise(WriteMessageCount);
        if (writeQueue.Count >= LongQueueLength && !hasReportedQueue)
        {
            hasReportedQueue = true;
            Log.Warning($"[NetClient]{WriteMessageCount} messages wait to be sent. More of them leave in a frame with a sendMsgCountPerFrame above {sendMsgCountPerFrame}.");
        }
        var group = WriteMessageGroup.Alloc();
        writeQueue.Add(group);
        return group;
    }

    private void Flush()
    {
        inFlight = null;
        if (writeQueue.Count == 0)
            return;
        inFlight = writeQueue[0];
        writeQueue.RemoveAt(0);
        WriteMessageCount -= inFlight.Payload;
        AwaitWrite(Write(inFlight));
    }

    private async Task Write(WriteMessageGroup group)
    {
        for (; group.Payload > 0; group.Pop())
            await Write(group.GetWriteMessage()).ConfigureAwait(false);
    }
}
