using System.Net.Sockets;

namespace SrpEngine.Modules;

// Sending, and graceful shutdown.
public abstract partial class NetConnection
{
    /// <summary>How long a peer may take to read the last messages.</summary>
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(5);

    private readonly Action onWritten;
    private readonly Action onSent;
    private readonly Action onConnectionLost;

    private Task writing = Task.CompletedTask;

    /// <summary>
    /// Sends what is queued and then closes the connection, without waiting for either. One that doesn't stand yet is given up, and its
    /// callback never comes.
    /// </summary>
    [ScriptMember]
    public void Disconnect()
    {
        if (GiveUpConnecting() || isClosed || !IsConnected)
            return;
        Close();
        var rest = new MemoryStream();
        foreach (var message in TakeUnsent())
            rest.Write(message.Buffer, 0, message.BufferLength);
        _ = CloseGracefully(Socket, writing, rest.ToArray());
        RaiseDisconnect();
    }

    /// <summary>Empties the queue. What is being written isn't in it.</summary>
    protected abstract WriteMessage[] TakeUnsent();

    /// <summary>Runs on the main thread after what <see cref="AwaitWrite"/> was given has been written whole.</summary>
    protected abstract void OnSent();

    /// <summary>Called when the pending write has failed.</summary>
    protected abstract void OnSendRefused();

    /// <summary>Writes the rest of a message. Allocates nothing unless it has to wait for the socket.</summary>
    protected async Task Write(WriteMessage message)
    {
        while (message.ByteSended < message.BufferLength)
        {
            var rest = message.Buffer.AsMemory(message.ByteSended, message.BufferLength - message.ByteSended);
            message.ByteSended += await Socket.SendAsync(rest, SocketFlags.None).ConfigureAwait(false);
        }
    }

    /// <summary>Schedules the completion handler of the pending write.</summary>
    protected void AwaitWrite(Task writing)
    {
        this.writing = writing;
        if (writing.IsFaulted)
        {
            Log.Error($"[NetClient]Socket send error: {writing.Exception.InnerException!.Message}");
            OnSendRefused();
            OnConnectionLost();
        }
        else if (writing.IsCompleted)
        {
            Post(onSent);
        }
        else
        {
            writing.ConfigureAwait(false).GetAwaiter().UnsafeOnCompleted(onWritten);
        }
    }

    /// <summary>Runs on one of the socket's threads.</summary>
    private void OnWriteCompleted()
    {
        var problem = writing.Exception?.InnerException;
        if (problem is null)
        {
            Post(onSent);
        }
        else if (!isClosed && !IsLocalClose(problem))
        {
            Log.Error($"[NetClient]SendCallback, Socket send: {problem.Message}");
            Post(onConnectionLost);
        }
    }

    private static async Task CloseGracefully(Socket socket, Task writing, byte[] rest)
    {
        using var limit = new CancellationTokenSource(CloseTimeout);
        var isSent = false;
        try
        {
            // A partially sent message is finished first, or the peer would misread all that follows.
            await writing.WaitAsync(limit.Token).ConfigureAwait(false);
            for (var sent = 0; sent < rest.Length;)
                sent += await socket.SendAsync(rest.AsMemory(sent), SocketFlags.None, limit.Token).ConfigureAwait(false);
            socket.Shutdown(SocketShutdown.Send);
            isSent = true;
            // Closing a socket with unread data sends a reset, which discards what the peer hasn't read yet.
            var unread = new byte[4096];
            while (await socket.ReceiveAsync(unread, SocketFlags.None, limit.Token).ConfigureAwait(false) > 0)
            {
            }
        }
        catch (Exception e)
        {
            if (!isSent)
                Log.Error($"[NetClient]Socket disconnect: {e.Message}");
        }
        socket.Close();
    }
}
