using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Engine;

/// <summary>
/// The connections to web servers, which are kept for further requests. This is the one place that decides what is sent again when one
/// breaks, and how long anyone waits for a dead one.
/// </summary>
internal sealed class HttpConnections
{
    private static readonly HttpRequestOptionsKey<TimeSpan> ConnectTimeoutKey = new("ConnectTimeout");

    private static volatile HttpConnections current;

    /// <summary>GET and HEAD, which can be sent again.</summary>
    private readonly HttpClient reading = CreateClient(static stream => new HttpConnection(stream));

    /// <summary>All others, which can't.</summary>
    private readonly HttpClient writing = CreateClient(static stream => stream);

    static HttpConnections()
    {
        current = new HttpConnections();
        try
        {
            NetworkChange.NetworkAddressChanged += static (_, _) => Forget();
        }
        catch (NetworkInformationException)
        {
            // A sandbox may not allow it.
        }
    }

    /// <summary>How long a server may confirm nothing before its connection counts as dead, also for callers without a timeout.</summary>
    internal static TimeSpan Patience { get; set; } = TimeSpan.FromMinutes(1);

    /// <summary>Makes new connections from now on. What is under way stays.</summary>
    public static void Forget() => current = new HttpConnections();

    /// <param name="createMessage">Makes the request, perhaps twice.</param>
    /// <param name="connectTimeout">Zero leaves it to the client's own limit.</param>
    /// <param name="cancel">Ends the request.</param>
    /// <returns>The response, of which no more than the headers may have arrived.</returns>
    public static async Task<HttpResponseMessage> Send(Func<HttpRequestMessage> createMessage, TimeSpan connectTimeout, CancellationToken cancel)
    {
        for (var isRepeat = false; ; isRepeat = true)
        {
            using var message = createMessage();
            if (connectTimeout > TimeSpan.Zero)
                message.Options.Set(ConnectTimeoutKey, connectTimeout);
            var client = current.reading;
            if (message.Method != HttpMethod.Get && message.Method != HttpMethod.Head)
            {
                client = current.writing;
                // What has no content at all the client would send again by itself.
                message.Content ??= new ByteArrayContent([]);
            }
            try
            {
                return await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel);
            }
            catch (UnansweredException e) when (e.WasKept || e.WasLost)
            {
                // After a sleep or a change of network all the others are as dead, and each would cost another request.
                Forget();
                if (isRepeat)
                    throw;
            }
        }
    }

    private static HttpClient CreateClient(Func<Stream, Stream> wrap) => new(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(30),
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        // Only those that have just worked are used again: servers end idle ones after a few seconds, and a router or a sleep may have cut them.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(1),
        ConnectCallback = Connect,
        PlaintextStreamFilter = (context, _) => ValueTask.FromResult(wrap(context.PlaintextStream)),
        Proxy = new LoopbackBypassProxy(),
        AllowAutoRedirect = false,
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        if (context.InitialRequestMessage.Options.TryGetValue(ConnectTimeoutKey, out var timeout))
            limit.CancelAfter(timeout);
        try
        {
            var addresses = await HostNames.Resolve(context.DnsEndPoint.Host, limit.Token);
            var socket = await ServerSocket.Connect(addresses, context.DnsEndPoint.Port, ServerSocket.Create, limit.Token);
            // While a server prepares its answer it is probed, more than once before it is given up, since a packet may get lost.
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 30);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 10);
            socket.GiveUpUnconfirmedAfter(Patience);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch (OperationCanceledException)
        {
            throw new SocketException((int)SocketError.TimedOut);
        }
    }
}
