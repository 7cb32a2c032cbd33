using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Packer;

/// <summary>
/// A game server in its smallest form, on this machine only: every message, four bytes of length and then its content, goes
/// to all who are connected, its sender included.
/// </summary>
public sealed class ChatServer : IDisposable
{
    private const int HeaderLength = sizeof(int);
    private const int LongestMessage = 64 * 1024;

    /// <summary>Milliseconds after which a guest who doesn't read is sent away.</summary>
    private const int Patience = 2000;

    private readonly TcpListener listener;
    private readonly List<TcpClient> guests = [];

    /// <param name="port">0 picks a free one.</param>
    public ChatServer(int port = 0)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        _ = AcceptAll();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>Raised on other threads for each message.</summary>
    public event Action<byte[]>? Heard;

    public void Dispose()
    {
        listener.Dispose();
        lock (guests)
            guests.ForEach(static guest => guest.Close());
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

    private async Task Listen(TcpClient guest)
    {
        guest.SendTimeout = Patience;
        guest.NoDelay = true;
        lock (guests)
            guests.Add(guest);
        try
        {
            var stream = guest.GetStream();
            var header = new byte[HeaderLength];
            while (true)
            {
                await stream.ReadExactlyAsync(header);
                var length = BinaryPrimitives.ReadUInt32LittleEndian(header);
                if (length > LongestMessage)
                    return;
                var message = new byte[HeaderLength + length];
                header.CopyTo(message, 0);
                await stream.ReadExactlyAsync(message.AsMemory(HeaderLength));
                Heard?.Invoke(message[HeaderLength..]);
                SendToAll(message);
            }
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException)
        {
            // The guest has gone.
        }
        finally
        {
            lock (guests)
                guests.Remove(guest);
            guest.Close();
        }
    }

    private void SendToAll(byte[] message)
    {
        lock (guests)
        {
            foreach (var guest in guests)
            {
                try
                {
                    guest.Client.Send(message);
                }
                catch (Exception e) when (e is SocketException or ObjectDisposedException)
                {
                    // Its own reader notices and takes it off the list.
                    guest.Close();
                }
            }
        }
    }
}
