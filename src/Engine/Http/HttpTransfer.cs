using System.IO.Pipelines;
using System.Net.Http.Headers;
using System.Net.Sockets;

namespace Engine;

/// <summary>
/// Runs one request on the thread pool. Its state may be read from any thread; each change notifies the main thread,
/// which then reads the latest state.
/// </summary>
internal sealed class HttpTransfer
{
    private const int ReadSize = 64 * 1024; // bytes
    private const int MaxBacklog = 4 * 1024 * 1024; // bytes buffered for a handler before back-pressure applies
    private const int MaxPreallocation = 64 * 1024 * 1024; // bytes allocated up front on the strength of Content-Length
    private const int MaxTimeout = 4_000_000; // seconds: timers take no more

    private static readonly HttpRequestOptionsKey<TimeSpan> ConnectTimeoutKey = new("ConnectTimeout");

    private static readonly HttpClient Client = CreateClient(connectionLifetime: TimeSpan.FromMinutes(5));

    /// <summary>Makes a new connection for each request.</summary>
    private static readonly HttpClient UnpooledClient = CreateClient(connectionLifetime: TimeSpan.Zero);

    private readonly CancellationTokenSource cancel = new();
    private readonly CancellationTokenSource stall = new();
    private readonly Action publish;
    private TimeSpan stallTimeout = Timeout.InfiniteTimeSpan;
    private volatile HttpResponseHead? responseHead;
    private volatile bool hasEnded;
    private long received;
    private int isNotified;

    /// <param name="publish">Runs on the main thread after each change.</param>
    /// <param name="isStreamed">Whether the body goes out through <see cref="Chunks"/> instead of <see cref="Body"/>.</param>
    public HttpTransfer(Action publish, bool isStreamed)
    {
        this.publish = () =>
        {
            // A full fence: read ahead of a plain write, the state could miss its last change, which nothing announces again.
            Interlocked.Exchange(ref isNotified, 0);
            publish();
        };
        if (isStreamed)
            Chunks = new Pipe(new PipeOptions(pauseWriterThreshold: MaxBacklog, resumeWriterThreshold: MaxBacklog / 2, useSynchronizationContext: false));
    }

    public Pipe? Chunks { get; }

    /// <summary>Zero leaves it to the client's own limit.</summary>
    public TimeSpan ConnectTimeout { get; init; }

    public HttpResponseHead? ResponseHead => responseHead;

    public long Received => Volatile.Read(ref received);

    /// <summary>Once this is true, <see cref="Failure"/> and <see cref="Body"/> are final.</summary>
    public bool HasEnded => hasEnded;

    public string? Failure { get; private set; }

    /// <summary>No connection was made: the server isn't there, or there is no way to it.</summary>
    public bool IsUnreachable { get; private set; }

    public bool HasStalled { get; private set; }

    /// <summary>The body is longer than what may be kept in memory.</summary>
    public bool IsTooLong { get; private set; }

    /// <summary>If the request has failed, this is what had arrived until then.</summary>
    public byte[] Body { get; private set; } = [];

    public void Start(string url, string method, byte[]? content, List<KeyValuePair<string, string>> headers, int timeout, float stallSeconds)
    {
        if (stallSeconds > 0f)
            stallTimeout = TimeSpan.FromSeconds(stallSeconds);
        stall.Token.Register(cancel.Cancel);
        if (timeout > 0)
            cancel.CancelAfter(TimeSpan.FromSeconds(Math.Min(timeout, MaxTimeout)));
        Task.Run(async () =>
        {
            try
            {
                stall.CancelAfter(stallTimeout);
                await Run(url, method, content, headers);
            }
            catch (OperationCanceledException) when (cancel.IsCancellationRequested)
            {
                HasStalled = stall.IsCancellationRequested;
                Failure = HasStalled ? $"The server sent nothing for {stallSeconds} seconds." : $"There was no complete response within {timeout} seconds.";
            }
            catch (Exception e)
            {
                IsUnreachable = e is HttpRequestException { HttpRequestError: HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError };
                Failure = e.GetBaseException().Message;
            }
            stall.Dispose();
            cancel.CancelAfter(Timeout.InfiniteTimeSpan);
            Chunks?.Writer.Complete();
            hasEnded = true;
            NotifyMainThread();
        });
    }

    public void Stop() => cancel.Cancel();

    private async Task Run(string url, string method, byte[]? content, List<KeyValuePair<string, string>> headers)
    {
        // Without the scheme a path would count as the URL of a file.
        if (!url.Contains("://") || !Uri.TryCreate(url, UriKind.Absolute, out var address))
            throw new UriFormatException($"'{url}' is not a URL.");
        if (address.IsFile)
        {
            await using var file = SafePath.HasContent(address.LocalPath)
                ? new FileStream(address.LocalPath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0, useAsync: true)
                : Stream.Null;
            responseHead = new HttpResponseHead(200, "200 OK", file.Length, []);
            await Receive(file, file.Length);
            return;
        }
        using var response = await Send(Client, CreateMessage, canRetry: method == "GET");
        var code = (int)response.StatusCode;
        if (code is >= 300 and < 400 && response.Headers.Location is not null)
            throw new HttpRequestException("The server redirects in a loop or to an insecure URL.");
        var length = response.Content.Headers.ContentLength ?? -1;
        responseHead = new HttpResponseHead(code, $"{code} {response.ReasonPhrase}", length, Flatten(response.Headers, response.Content.Headers));
        await using var body = await response.Content.ReadAsStreamAsync(cancel.Token);
        await Receive(body, length);

        HttpRequestMessage CreateMessage()
        {
            var message = new HttpRequestMessage(new HttpMethod(method), address);
            if (ConnectTimeout > TimeSpan.Zero)
                message.Options.Set(ConnectTimeoutKey, ConnectTimeout);
            if (content is not null)
                message.Content = new ByteArrayContent(content);
            foreach (var (name, value) in headers)
                Add(message, name, value);
            return message;
        }
    }

    private async Task<HttpResponseMessage> Send(HttpClient client, Func<HttpRequestMessage> createMessage, bool canRetry)
    {
        try
        {
            using var message = createMessage();
            return await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel.Token);
        }
        catch (HttpRequestException e) when (canRetry && e.InnerException is IOException)
        {
            // The server has dropped the connections that were kept from earlier requests. The client tries only a few of them.
            return await Send(UnpooledClient, createMessage, canRetry: false);
        }
    }

    private async Task Receive(Stream body, long length)
    {
        NotifyMainThread();
        CheckLength(length);
        var memory = Chunks is null ? new MemoryStream((int)Math.Clamp(length, 0, MaxPreallocation)) : null;
        var target = memory ?? Chunks!.Writer.AsStream(leaveOpen: true);
        var buffer = new byte[ReadSize];
        stall.CancelAfter(stallTimeout);
        try
        {
            while (await body.ReadAsync(buffer, cancel.Token) is > 0 and var count)
            {
                // Waiting for the main thread is not the server's fault.
                stall.CancelAfter(Timeout.InfiniteTimeSpan);
                CheckLength(received + count);
                Volatile.Write(ref received, received + count);
                // A full pipe holds up the write until the main thread, notified here, has drained it.
                var write = target.WriteAsync(buffer.AsMemory(0, count), cancel.Token);
                NotifyMainThread();
                await write;
                stall.CancelAfter(stallTimeout);
            }
        }
        finally
        {
            if (memory is not null)
                Body = memory.Length == memory.Capacity ? memory.GetBuffer() : memory.ToArray();
        }
    }

    private void CheckLength(long length)
    {
        if (Chunks is not null || length <= 0 || UnpackLimit.Allows(length))
            return;
        IsTooLong = true;
        throw new InvalidDataException($"The response is longer than the limit of {UnpackLimit.Megabytes} MB.");
    }

    private void NotifyMainThread()
    {
        if (Interlocked.Exchange(ref isNotified, 1) == 0)
            MainThread.Post(publish);
    }

    private static HttpClient CreateClient(TimeSpan connectionLifetime) => new(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(30),
        PooledConnectionLifetime = connectionLifetime,
        ConnectCallback = Connect,
        Proxy = new LoopbackBypassProxy(),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private static void Add(HttpRequestMessage message, string name, string value)
    {
        // HttpClient would send a line break unescaped, which allows header injection.
        var isValid = value.AsSpan().IndexOfAny('\r', '\n', '\0') < 0;
        if (isValid && message.Headers.TryAddWithoutValidation(name, value))
            return;
        message.Content ??= new ByteArrayContent([]);
        if (!isValid || !message.Content.Headers.TryAddWithoutValidation(name, value))
            throw new FormatException($"The header '{name}' can't be sent.");
    }

    private static Dictionary<string, string> Flatten(params ReadOnlySpan<HttpHeaders> parts)
    {
        var all = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var part in parts)
        {
            foreach (var (name, values) in part.NonValidated)
                all[name] = values.ToString();
        }
        return all;
    }

    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        if (context.InitialRequestMessage.Options.TryGetValue(ConnectTimeoutKey, out var timeout))
            limit.CancelAfter(timeout);
        try
        {
            // TCP keep-alive detects a dead peer after a minute, even for callers without a timeout.
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 30);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 10);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 3);
            await socket.ConnectAsync(context.DnsEndPoint, limit.Token);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch (Exception e)
        {
            socket.Dispose();
            if (e is OperationCanceledException && !cancel.IsCancellationRequested)
                throw new SocketException((int)SocketError.TimedOut);
            throw;
        }
    }
}
