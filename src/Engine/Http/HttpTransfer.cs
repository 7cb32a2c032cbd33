using System.IO.Compression;
using System.IO.Pipelines;
using System.Net;
using System.Net.Http.Headers;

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

    private readonly CancellationTokenSource cancel = new();
    private readonly CancellationTokenSource stall = new();
    private readonly Action publish;
    private TimeSpan stallTimeout = Timeout.InfiniteTimeSpan;
    private volatile HttpResponseHead? responseHead;
    private volatile bool hasEnded;
    private volatile bool isStopped;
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
                // A kept connection that has gone dead may be the cause, and the next requests would take those like it.
                if (responseHead is null && !isStopped)
                    HttpConnections.Forget();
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

    public void Stop()
    {
        isStopped = true;
        cancel.Cancel();
    }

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
        using var response = await new HttpExchange(new HttpMethod(method), address, content, headers) { ConnectTimeout = ConnectTimeout }.Run(cancel.Token);
        var code = (int)response.StatusCode;
        await using var encoded = await response.Content.ReadAsStreamAsync(cancel.Token);
        // A part can't be decoded by itself, and who asks for an encoding decodes it himself.
        var isRaw = response.StatusCode == HttpStatusCode.PartialContent
            || headers.Exists(static header => header.Key.Equals("Accept-Encoding", StringComparison.OrdinalIgnoreCase));
        await using var body = isRaw ? encoded : Decode(encoded, response.Content.Headers.ContentEncoding);
        var length = body == encoded ? response.Content.Headers.ContentLength ?? -1 : -1;
        responseHead = new HttpResponseHead(code, $"{code} {response.ReasonPhrase}", length, Flatten(response.Headers, response.Content.Headers));
        await Receive(body, length);
    }

    /// <summary>Some servers have compressed files only, whatever they are asked for.</summary>
    private static Stream Decode(Stream body, ICollection<string> encodings) => encodings.LastOrDefault()?.ToLowerInvariant() switch
    {
        "gzip" or "x-gzip" => new GZipStream(body, CompressionMode.Decompress),
        "deflate" => new ZLibStream(body, CompressionMode.Decompress),
        "br" => new BrotliStream(body, CompressionMode.Decompress),
        _ => body,
    };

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
}
