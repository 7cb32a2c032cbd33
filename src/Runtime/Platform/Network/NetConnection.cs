using System.Net;
using System.Net.Sockets;

namespace SrpEngine.Modules;

/// <summary>
/// A TCP connection that carries length-prefixed messages. Its sockets work on other threads; all buffers are
/// used, and all events are raised, on the main thread alone. One object makes one connection.
/// </summary>
public abstract partial class NetConnection
{
    private volatile Socket? socket;
    private volatile bool isResolving;

    /// <summary>The game has ended the connection, or it was lost.</summary>
    private volatile bool isClosed;

    protected NetConnection(int readLength)
    {
        ReadLength = readLength;
        readBuffer = CreateBuffer(2 * readLength);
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

    protected bool IsConnected => Socket.Connected && !isClosed;

    private Socket Socket => socket ?? throw new InvalidOperationException("The client has no connection yet.");

    /// <summary>Configures TCP keep-alive.</summary>
    /// <param name="onOff">0 switches it off.</param>
    /// <param name="keepAliveTime">Milliseconds of silence before the first probe.</param>
    /// <param name="keepAliveInterval">Milliseconds between probes.</param>
    [ScriptMember]
    public void SetKeepAlive(uint onOff, uint keepAliveTime, uint keepAliveInterval)
    {
        Socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, onOff != 0);
        if (onOff == 0)
            return;
        Socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, ToSeconds(keepAliveTime));
        Socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, ToSeconds(keepAliveInterval));

        static int ToSeconds(uint milliseconds) => (int)Math.Clamp(milliseconds / 1000, 1, short.MaxValue);
    }

    /// <summary>Runs a task on the main thread, in a later frame.</summary>
    protected abstract void Post(Action task);

    protected abstract void RaiseDisconnect();

    protected abstract NetBuffer CreateBuffer(int capacity);

    /// <summary>Sets up a new socket before it connects.</summary>
    protected virtual void Configure(Socket newSocket)
    {
    }

    protected void Connect(string host, int port, Action<bool>? report)
    {
        if (isResolving || socket is not null)
        {
            report?.Invoke(false);
            return;
        }
        isResolving = true;
        _ = ConnectAsync(host, port, report);
    }

    private async Task ConnectAsync(string host, int port, Action<bool>? report)
    {
        var address = await Resolve(host).ConfigureAwait(false);
        if (address is null)
        {
            Log.Error("[NetClient]Connect failed: can not resolve DNS.");
            isResolving = false;
            Report(false);
            return;
        }
        try
        {
            var target = new IPEndPoint(address, port);
            // Game messages are short and latency matters, so Nagle's algorithm is off.
            var newSocket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            Configure(newSocket);
            socket = newSocket;
            await ConnectSocket(newSocket, target).ConfigureAwait(false);
        }
        catch (Exception e)
        {
            Log.Error($"[NetClient]Connect failed: {e.Message}");
            isResolving = false;
            Report(false);
        }

        async Task ConnectSocket(Socket newSocket, IPEndPoint target)
        {
            try
            {
                await newSocket.ConnectAsync(target).ConfigureAwait(false);
                Report(true);
            }
            catch (Exception e) when (!IsLocalClose(e))
            {
                Log.Error($"[NetClient]Socket receive: {e.Message}");
                Report(false);
            }
            catch (Exception)
            {
            }
        }

        void Report(bool isCompleted)
        {
            if (report is not null)
                Post(() => report(isCompleted));
        }
    }

    private static async Task<IPAddress?> Resolve(string host)
    {
        try
        {
            return (await Dns.GetHostAddressesAsync(host).ConfigureAwait(false)).FirstOrDefault();
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            return null;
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
            isClosed = true;
            Socket.Close();
        }
        RaiseDisconnect();
    }
}
