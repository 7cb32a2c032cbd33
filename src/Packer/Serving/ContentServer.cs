using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Packer;

/// <summary>
/// Serves a folder over HTTP on loopback, with fault injection: latency, throttling, missing files, truncated transfers. The
/// framework's own server can neither pick a free port nor break off a transfer.
/// </summary>
public sealed class ContentServer : IDisposable
{
    private const int ChunkSize = 16 * 1024;

    private readonly string folder;
    private readonly TcpListener listener;
    private readonly CancellationTokenSource end = new();
    private readonly ConcurrentDictionary<string, byte[]> answers = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<string, Fault> faults = new(StringComparer.Ordinal);

    /// <param name="folder">The folder; nothing outside it is ever sent.</param>
    /// <param name="port">0 picks a free one.</param>
    public ContentServer(string folder, int port = 0)
    {
        this.folder = folder;
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        Url = $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}";
        _ = AcceptAll();
    }

    /// <summary>Raised on other threads for each request: the path with its query, and the status code.</summary>
    public event Action<string, int>? Responded;

    /// <summary>Without a "/" at its end.</summary>
    public string Url { get; }

    /// <summary>The latency added to each response.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>The bandwidth limit per transfer; 0 is unlimited.</summary>
    public int BytesPerSecond { get; set; }

    /// <summary>Serves this content under a name, as if it were a file.</summary>
    public void Offer(string name, byte[] content) => answers[name] = content;

    /// <summary>Injects a fault for a file, or for all files if the name is "*".</summary>
    public void Break(string name, Fault fault) => faults[name] = fault;

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
    }

    private async Task AcceptAll()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync(end.Token));
        }
        catch (Exception e) when (e is OperationCanceledException or SocketException or ObjectDisposedException)
        {
            // The server was closed.
        }
    }

    private async Task Serve(TcpClient client)
    {
        using (client)
        {
            try
            {
                await Answer(client.GetStream());
            }
            catch (Exception e) when (e is OperationCanceledException or IOException or SocketException)
            {
                // The client has gone, or the server was closed.
            }
        }
    }

    private async Task Answer(NetworkStream stream)
    {
        using var reader = new StreamReader(stream, Encoding.ASCII, leaveOpen: true);
        var request = (await reader.ReadLineAsync(end.Token) ?? "").Split(' ');
        while (await reader.ReadLineAsync(end.Token) is { Length: > 0 })
        {
            // Headers don't matter.
        }
        if (request.Length < 2)
            return;
        await Task.Delay(Delay, end.Token);
        var name = Uri.UnescapeDataString(request[1].Split('?')[0]).TrimStart('/');
        var fault = FaultOf(name);
        string? path = null;
        var answer = answers.GetValueOrDefault(name);
        var exists = answer is not null || (SafePath.TryJoin(folder, name, out path) && File.Exists(path));
        var status = fault is { Status: > 0 } ? fault.Status : request[0] is not ("GET" or "HEAD") ? 405 : exists ? 200 : 404;
        var content = status == 200 ? answer ?? await File.ReadAllBytesAsync(path!, end.Token) : [];
        var head = $"HTTP/1.1 {status} {(HttpStatusCode)status}\r\nContent-Length: {content.Length}\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head), end.Token);
        if (request[0] != "HEAD")
            await Send(stream, content.AsMemory(0, Math.Min(fault?.CutAfter ?? content.Length, content.Length)));
        Responded?.Invoke(request[1], status);
    }

    private async Task Send(NetworkStream stream, ReadOnlyMemory<byte> content)
    {
        for (var at = 0; at < content.Length; at += ChunkSize)
        {
            var chunk = content[at..Math.Min(at + ChunkSize, content.Length)];
            await stream.WriteAsync(chunk, end.Token);
            if (BytesPerSecond > 0)
                await Task.Delay(TimeSpan.FromSeconds((double)chunk.Length / BytesPerSecond), end.Token);
        }
    }

    private Fault? FaultOf(string name)
    {
        if (!faults.TryGetValue(name, out var fault) && !faults.TryGetValue("*", out fault))
            return null;
        lock (fault)
            return fault.Times-- > 0 ? fault : null;
    }
}
