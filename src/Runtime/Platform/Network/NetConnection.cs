using System.Net;
using System.Net.Sockets;

namespace SrpEngine.Modules;

/// <summary>
/// A TCP connection that carries length-prefixed messages. Its sockets work on other threads; all buffers are
/// used, and all events are raised, on the main thread alone. One object makes one connection.
/// </summary>
public abstract partial class NetConnection
{
    /// <summary>The connections that stand or are being made; main thread only.</summary>
    private static readonly HashSet<NetConnection> Running = [];

    /// <summary>Linux's own number.</summary>
    internal const int UsualProbes = 9;

    private volatile Socket? socket;

    /// <summary>Ends the attempt to connect; null when none is under way.</summary>
    private CancellationTokenSource? connecting;

    /// <summary>The game has ended the connection, or it was lost or refused.</summary>
    private volatile bool isClosed;

    private bool isCallingDisconnectHandlers;

    protected NetConnection(int readLength)
    {
        ReadLength = readLength;
        onReceived = () => Post(takeReceived!);
        takeReceived = TakeReceived;
        onWritten = OnWriteCompleted;
        onSent = OnSent;
        onConnectionLost = OnConnectionLost;
    }

    /// <summary>Milliseconds; 0 waits without end.</summary>
    [ScriptMember]
    public int ReceiveTimeout
    {
        get => Socket.ReceiveTimeout;
        set => Socket.ReceiveTimeout = value;
    }

    /// <inheritdoc cref="ReceiveTimeout"/>
    [ScriptMember]
    public int SendTimeout
    {
        get => Socket.SendTimeout;
        set => Socket.SendTimeout = value;
    }

    protected bool IsConnected => !isClosed && socket is { Connected: true };

    /// <summary>The connection is over, and all that has been received is split into messages.</summary>
    protected bool HasEnded => isClosed && receivingBuffer is null;

    private Socket Socket => socket ?? throw new InvalidOperationException("The client has no connection yet.");

    /// <summary>Keep-alive probes without an answer that end a connection.</summary>
    internal static int Probes { get; set; } = UsualProbes;

    /// <summary>Ends all connections without telling their handlers.</summary>
    public static void EndAll()
    {
        foreach (var connection in Running.ToArray())
        {
            connection.Clear();
            connection.Disconnect();
        }
    }

    /// <summary>Forgets all handlers, and gives up a connection that doesn't stand yet.</summary>
    public abstract void Clear();

    /// <summary>Configures TCP keep-alive: a connection that has gone dead ends after the time and nine intervals, also while it sends.</summary>
    /// <param name="onOff">0 switches it off.</param>
    /// <param name="keepAliveTime">Milliseconds of silence before the first probe.</param>
    /// <param name="keepAliveInterval">Milliseconds between probes.</param>
    [ScriptMember]
    public void SetKeepAlive(uint onOff, uint keepAliveTime, uint keepAliveInterval)
    {
        Socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, onOff != 0);
        var (time, interval) = (ToSeconds(keepAliveTime), ToSeconds(keepAliveInterval));
        if (onOff != 0)
        {
            Socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, time);
            Socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, interval);
            Socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, Probes);
        }
        Socket.GiveUpUnconfirmedAfter(TimeSpan.FromSeconds(onOff == 0 ? 0 : time + Probes * interval));

        static int ToSeconds(uint milliseconds) => (int)Math.Clamp(milliseconds / 1000, 1, short.MaxValue);
    }

    /// <summary>Runs a task on the main thread, in a later frame.</summary>
    protected abstract void Post(Action task);

    protected abstract void CallDisconnectHandlers();

    protected abstract NetBuffer CreateBuffer(int capacity);

    /// <summary>Sets up a new socket before it connects.</summary>
    protected virtual void Configure(Socket newSocket)
    {
    }

    protected virtual void OnConnecting()
    {
    }

    protected virtual void OnConnectFailed()
    {
    }

    protected void Connect(string host, int port, Action<bool>? report)
    {
        if (connecting is not null || socket is not null || isClosed)
        {
            report.Raise(false);
            return;
        }
        connecting = new CancellationTokenSource();
        Running.Add(this);
        OnConnecting();
        _ = ConnectAsync(host, port, report, connecting.Token);
    }

    /// <summary>Ends an attempt to connect, about which nobody hears any more.</summary>
    /// <returns>False if none is under way.</returns>
    protected bool GiveUpConnecting()
    {
        if (connecting is null)
            return false;
        Close();
        connecting.Cancel();
        connecting = null;
        return true;
    }

    private async Task ConnectAsync(string host, int port, Action<bool>? report, CancellationToken givenUp)
    {
        var isConnected = await TryConnect(host, port, givenUp).ConfigureAwait(false);
        Post(() =>
        {
            if (isClosed)
            {
                socket?.Close();
                return;
            }
            connecting = null;
            if (!isConnected)
            {
                Close();
                // Without a socket it can be tried again.
                isClosed = socket is not null;
                OnConnectFailed();
            }
            report.Raise(isConnected);
        });
    }

    private void Close()
    {
        isClosed = true;
        Running.Remove(this);
    }

    private async Task<bool> TryConnect(string host, int port, CancellationToken givenUp)
    {
        var addresses = await Resolve(host, givenUp).ConfigureAwait(false);
        if (isClosed)
            return false;
        if (addresses.Length == 0)
        {
            Log.Error("[NetClient]Connect failed: can not resolve DNS.");
            return false;
        }
        try
        {
            socket = await ServerSocket.Connect(addresses, port, CreateSocket, givenUp).ConfigureAwait(false);
            return true;
        }
        catch (Exception e)
        {
            if (!isClosed)
                Log.Error($"[NetClient]{(socket is null ? "Connect failed" : "Socket receive")}: {e.Message}");
            return false;
        }

        Socket CreateSocket(AddressFamily family)
        {
            var newSocket = ServerSocket.Create(family);
            Configure(newSocket);
            // Scripts may set it up while it connects.
            socket ??= newSocket;
            return newSocket;
        }
    }

    private static async Task<IPAddress[]> Resolve(string host, CancellationToken givenUp)
    {
        try
        {
            return await HostNames.Resolve(host, givenUp).ConfigureAwait(false);
        }
        catch (Exception e) when (e is SocketException or ArgumentException or OperationCanceledException)
        {
            return [];
        }
    }

    /// <summary>Whether an operation failed only because this side has closed the socket.</summary>
    private static bool IsLocalClose(Exception e) =>
        e is ObjectDisposedException or SocketException { SocketErrorCode: SocketError.OperationAborted };

    /// <summary>Ends a connection that has failed, and raises the event. Data already received is kept.</summary>
    protected void OnConnectionLost()
    {
        DrainSocket();
        End();
    }

    private void End()
    {
        // A connection that the game has ended closes by itself, after its last message.
        if (!isClosed)
        {
            if (connecting is not null)
                Log.Warning("[NetClient]The connection was used before it stood, which has ended it.");
            Close();
            Socket.Close();
        }
        RaiseDisconnect();
    }

    private void RaiseDisconnect()
    {
        // A handler that tries to send reports the lost connection again, which would call it without end.
        if (isCallingDisconnectHandlers)
            return;
        isCallingDisconnectHandlers = true;
        CallDisconnectHandlers();
        isCallingDisconnectHandlers = false;
    }
}
