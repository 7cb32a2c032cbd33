using SrpEngine.Modules;

namespace Brennik;

/// <summary>
/// A plainer connection to a game server for C#: it hands out every message in the frame in which it arrives, and tells when each
/// one that it sends has left. The client itself doesn't use it, and scripts have <see cref="SrpEngine.Modules.NetClient"/>.
/// </summary>
public sealed class NetClient() : NetConnection(readLength: 32_768)
{
    private readonly Queue<WriteMessage> writeQueue = new();

    private byte[] messageBuffer = new byte[16_384];

    /// <summary>Being written; not in the queue any more.</summary>
    private WriteMessage? inFlight;

    public delegate void ConnectDelegate(bool isCompleted);

    public delegate void DisconnectDelegate();

    public delegate void SendDelegate();

    /// <param name="message">Holds the message at its start, until the call returns.</param>
    /// <param name="length">The message's length.</param>
    public delegate void ReceiveDelegate(byte[] message, uint length);

    /// <inheritdoc cref="SrpEngine.Modules.NetClient.DisconnectEvent"/>
    public event DisconnectDelegate? DisconnectEvent;

    public event ReceiveDelegate? ReceiveEvent;

    /// <inheritdoc cref="SrpEngine.Modules.NetClient.Connect"/>
    public void Connect(string host, int port, ConnectDelegate? callback) =>
        Connect(host, port, callback is null ? null : new Action<bool>(callback));

    /// <param name="data">The message.</param>
    /// <param name="sendDelegate">Called once the message has left, before the next one does.</param>
    public void SendMsg(byte[] data, SendDelegate? sendDelegate)
    {
        if (!IsConnected)
        {
            OnConnectionLost();
            return;
        }
        var message = WriteMessage.Alloc();
        message.SetData(data);
        message.Context = sendDelegate;
        writeQueue.Enqueue(message);
        if (inFlight is null)
            Flush();
    }

    public override void Clear()
    {
        GiveUpConnecting();
        DisconnectEvent = null;
        ReceiveEvent = null;
    }

    protected override void Post(Action task) => Scheduler.PostTask(task);

    protected override void CallDisconnectHandlers() => Events.CallEach(DisconnectEvent, 0, static (listener, _) => listener());

    protected override SrpEngine.Modules.NetBuffer CreateBuffer(int capacity) => new NetBuffer(capacity);

    protected override void TakeMessage(SrpEngine.Modules.NetBuffer buffer, int length)
    {
        if (length > messageBuffer.Length)
            messageBuffer = new byte[length];
        buffer.Buffer.AsSpan(buffer.DataStart, length).CopyTo(messageBuffer);
        buffer.Consume(length);
        Events.CallEach(ReceiveEvent, (messageBuffer, length), static (listener, message) => listener(message.messageBuffer, (uint)message.length), ReportReceive);
    }

    protected override SrpEngine.Modules.WriteMessage[] TakeUnsent()
    {
        var unsent = writeQueue.ToArray();
        writeQueue.Clear();
        return unsent;
    }

    protected override void OnSent()
    {
        var report = (SendDelegate?)inFlight!.Context;
        WriteMessage.Free(inFlight);
        try
        {
            Events.CallEach(report, 0, static (listener, _) => listener());
        }
        finally
        {
            Flush();
        }
    }

    protected override void OnSendRefused() => inFlight = null;

    private void Flush()
    {
        if (writeQueue.TryDequeue(out inFlight))
            AwaitWrite(Write(inFlight));
    }
}
