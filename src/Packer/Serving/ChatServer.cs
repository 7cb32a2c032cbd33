using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Packer;

/// <summary>
/// A minimal loopback game server: every message (a four-byte length, then the payload) is broadcast
/// to all who are connected, its sender included.
/// </summary>
public sealed class ChatServer : IDisposable
{
    private const int HeaderLength = sizeof(int);
    private const int MaxMessageLength = 64 * 1024;

    /// <summary>A client that does not read for this long is disconnected.</summary>
    private const int SendTimeoutMilliseconds = 2000;

    private readonly TcpListener listener;
    private readonly List<TcpClient> clients = [];

    /// <param name="port">0 picks a free one.</param>
    public ChatServer(int port = 0)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        _ = AcceptAll();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>Raised on other threads for each message.</summary>
    public event Action<byte[]>? Received;

    public void Dispose()
    {
        listener.Dispose();
        lock (clients)
            clients.ForEach(static client => client.Close());
    }

    private async Task AcceptAll()
    {
        try
        {
            while (true)
                _ = Listen(await listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The server was closed.
        }
    }

    private async Task Listen(TcpClient client)
    {
        client.SendTimeout = SendTimeoutMilliseconds;
        client.NoDelay = true;
        lock (clients)
            clients.Add(client);
        try
        {
            var stream = client.GetStream();
            var header = new byte[HeaderLength];
            while (true)
            {
                await stream.ReadExactlyAsync(header);
                var length = BinaryPrimitives.ReadUInt32LittleEndian(header);
                if (length > MaxMessageLength)
                    return;
                var message = new byte[HeaderLength + length];
                header.CopyTo(message, 0);
                await stream.ReadExactlyAsync(message.AsMemory(HeaderLength));
                Received?.Invoke(message[HeaderLength..]);
                SendToAll(message);
            }
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException)
        {
            // The client has disconnected.
        }
        finally
        {
            lock (clients)
                clients.Remove(client);
            client.Close();
        }
    }

    private void SendToAll(byte[] message)
    {
        lock (clients)
        {
            foreach (var client in clients)
            {
                try
                {
                    client.Client.Send(message);
                }
                catch (Exception e) when (e is SocketException or ObjectDisposedException)
                {
                    // Its own reader notices and takes it off the list.
                    client.Close();
                }
            }
        }
    }
}
