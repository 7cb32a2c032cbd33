using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Engine;

/// <summary>Makes TCP connections to servers, and sees to it that dead ones end.</summary>
public static class ServerSocket
{
    /// <summary>How long an address is tried alone.</summary>
    private static readonly TimeSpan HeadStart = TimeSpan.FromMilliseconds(250);

    // Linux's numbers of the protocol and its option TCP_USER_TIMEOUT.
    private const int Tcp = 6;
    private const int UserTimeout = 18;

    /// <summary>
    /// Connects to the first address that answers (Happy Eyeballs, RFC 8305): many players have an IPv6 network that leads nowhere, and what is
    /// sent there is lost without an error.
    /// </summary>
    /// <param name="addresses">At least one, the best first.</param>
    /// <param name="port">The server's port.</param>
    /// <param name="create">Makes the socket for each address, the first one before this method returns.</param>
    /// <param name="cancel">Ends the attempt.</param>
    public static async Task<Socket> Connect(IPAddress[] addresses, int port, Func<AddressFamily, Socket> create, CancellationToken cancel)
    {
        var waiting = new Queue<IPAddress>(TakeTurns(addresses));
        using var settled = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        var running = new List<Task<Socket>>();
        while (true)
        {
            if (waiting.TryDequeue(out var next))
                running.Add(Open(next, port, create, settled.Token));
            var ended = Task.WhenAny(running);
            if (waiting.Count > 0 && await Task.WhenAny(ended, Task.Delay(HeadStart, settled.Token)).ConfigureAwait(false) != ended)
                continue;
            var first = await ended.ConfigureAwait(false);
            running.Remove(first);
            if (!first.IsCompletedSuccessfully && running.Count + waiting.Count > 0)
                continue;
            await settled.CancelAsync().ConfigureAwait(false);
            foreach (var late in running)
                _ = late.ContinueWith(static late => late.Result.Dispose(), CancellationToken.None, TaskContinuationOptions.OnlyOnRanToCompletion, TaskScheduler.Default);
            return await first.ConfigureAwait(false);
        }
    }

    /// <summary>Makes a TCP socket. What games send is short and latency matters, so Nagle's algorithm is off.</summary>
    public static Socket Create(AddressFamily family) => new(family, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };

    /// <summary>
    /// Ends a connection on which sent data stays unconfirmed for so long; zero leaves it to the system. Keep-alive doesn't notice, as it only
    /// asks when nothing is under way, and Linux repeats lost data for a quarter of an hour.
    /// </summary>
    public static void GiveUpUnconfirmedAfter(this Socket socket, TimeSpan time)
    {
        Span<byte> milliseconds = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(milliseconds, (int)time.TotalMilliseconds);
        socket.SetRawSocketOption(Tcp, UserTimeout, milliseconds);
    }

    /// <summary>IPv6 and IPv4 by turns, in the system's order otherwise.</summary>
    private static IEnumerable<IPAddress> TakeTurns(IPAddress[] addresses) => addresses.GroupBy(static address => address.AddressFamily)
        .SelectMany(static family => family.Index()).OrderBy(static address => address.Index).Select(static address => address.Item);

    private static async Task<Socket> Open(IPAddress address, int port, Func<AddressFamily, Socket> create, CancellationToken cancel)
    {
        var socket = create(address.AddressFamily);
        try
        {
            await socket.ConnectAsync(new IPEndPoint(address, port), cancel).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
